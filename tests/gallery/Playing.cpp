/*
 * Plays a small scene on the board, in one of two modes that SetFull chooses. In one, a routine
 * repeats the same move for ever: the piece falls, the rows clear, the score climbs, and the board
 * is reset. In the other, the board is full, the storm is on and Update raises the score each
 * frame. Both write the score through ShowScore, so a change of mode has to stop the routine and
 * the running score tween first.
 */
#include "tests/gallery/Playing.h"

#include "runtime/format/Format.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Gallery {

using namespace Runtime;

namespace {

const Registered<Playing> registeredPlaying;

constexpr int columns = 10, rows = 20;
constexpr int firstScore = 48250, pointsOfMove = 5600, scoreLimit = 1'000'000;
/// The falling piece is an upright I in the last column, and clears as many rows as it is high.
constexpr int pieceHeight = 4, startRow = 14, dropRow = 11;
constexpr float clearSeconds = 0.25f;
/// The upper edge of the screen, in cells above the lowest row.
constexpr float screenTop = 580 / Sprite::unitsPerWorldUnit;

// Writes the rows as letters, each row ended by a space. Halving x and y gives blocks of two by
// two cells with one letter: at x 4 and y 2 the index is 2 + 3, a J.
std::string FullBoard() {
    constexpr std::string_view letters = "IOSZLJT";
    std::string picture;
    for (int y = 0; y < rows; ++y, picture += ' ')
        for (int x = 0; x < columns; ++x)
            picture += letters[std::size_t(x / 2 + y / 2 * 3) % letters.size()];
    return picture;
}

/// Turns white and closes to a line.
void Vanish(SceneObject& cell) {
    Tween::Progress(clearSeconds, [&cell](float share) {
        // The cell is fully white after a third of the time, while its height shrinks slowly at
        // first: halfway it is still 0.75.
        cell.GetComponent<SpriteRenderer>()->color = Lerp(Color::Black(), Color::White(), std::min(3 * share, 1.0f));
        cell.SetLocalScale({1, 1 - share * share, 1});
    }).OwnedBy(cell);
}

void Sink(SceneObject& cell) {
    const Vector2 from = cell.AnchoredPosition();
    // Starts only when the cleared rows have vanished, and then moves down by as many rows as were
    // cleared.
    Tween::Value(from, from - Vector2(0, pieceHeight), 0.15f, [&cell](Vector2 at) { cell.SetAnchoredPosition(at); })
        .Eased(Ease::CubicOut)
        .After(clearSeconds)
        .OwnedBy(cell);
}

} // namespace

void Playing::Fields(FieldList& f) {
    f("camera", &Playing::camera)("board", &Playing::board)("move", &Playing::move)("piece", &Playing::piece);
    f("lane", &Playing::lane)("burst", &Playing::burst)("storm", &Playing::storm)("scoreLabel", &Playing::scoreLabel);
    f.Operation("SetFull", &Playing::SetFull);
}

void Playing::SetFull(bool value) {
    full = value;
    StopRoutines();
    // The tween of the score is not part of the routine, so it is cancelled by its key. Otherwise
    // it would go on writing the score in the new mode.
    Tween::CancelKey("score");
    storm->SetActive(full);
    move->SetActive(false);
    if (full)
        board->Show(FullBoard());
    else
        StartRoutine(PlayMoves());
}

void Playing::Update() {
    if (full)
        ShowScore((score + 7) % scoreLimit);
}

void Playing::LateUpdate() {
    SceneObject& eye = camera->Object();
    // Keeps the upper edge of the view at screenTop whatever the camera's size, apart from the
    // short jolt that `dip` adds.
    eye.SetAnchoredPosition({eye.AnchoredPosition().x, screenTop - camera->orthographicSize + dip});
}

Routine Playing::PlayMoves() {
    while (true) {
        board->Reset();
        ShowScore(firstScore);
        co_await Fall();
        co_await ClearRows();
    }
}

Routine Playing::Fall() {
    move->SetActive(true);
    PlacePiece(startRow);
    co_await Seconds(1);
    // Rests at rows 14, 13, 12 and 11 for half a second each. With the second before, the fall
    // takes three seconds.
    for (int row = startRow; row >= dropRow; --row) {
        PlacePiece(float(row));
        co_await Seconds(0.5);
    }
    move->SetActive(false);
}

Routine Playing::ClearRows() {
    // The piece becomes four cells of the board in the last column, before the loop below, so that
    // they vanish with their rows.
    for (int y = 0; y < pieceHeight; ++y)
        board->Add('I', {columns - 1, y});
    for (const Ref<SceneObject>& cell : board->Object().Children())
        (cell->AnchoredPosition().y < pieceHeight ? Vanish : Sink)(*cell);
    burst->Play();
    Tween::Value(5 / Sprite::unitsPerWorldUnit, 0.0f, 0.38f, [this](float value) { dip = value; })
        .Eased(Ease::BackOut)
        .OwnedBy(*this);
    // Adds the points gradually: at a share of 0.5 the score is 51,050, and it ends at 53,850.
    Tween::Progress(0.7f, [this](float share) { ShowScore(firstScore + int(share * pointsOfMove)); })
        .Eased(Ease::CubicOut)
        .OwnedBy(*this)
        .Keyed("score");
    // Outlasts the tweens above, the longest of which takes 0.7 seconds, because the board is
    // reset right afterwards.
    co_await Seconds(2);
}

void Playing::PlacePiece(float row) {
    piece->SetAnchoredPosition({0, row});
    lane->Object().SetAnchoredPosition({0, row});
    // The lane gets shorter as the piece falls: 10.5 at row 14, and 7.5 at row 11.
    lane->size.y = row - pieceHeight + 0.5f;
}

void Playing::ShowScore(int value) {
    // Kept as a number as well, because Update counts on from it.
    score = value;
    scoreLabel->SetContent(Format(Culture::Invariant(), "{0:N0}", score));
}

} // namespace Quarrow::Gallery
