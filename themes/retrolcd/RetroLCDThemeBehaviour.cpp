/*
 * Describes locking, clearing, collapsing and wiping as recipes for the base class to play, and
 * adds a flash for four rows. The flash is one tween that writes only the alpha of the board's
 * word. The cells take their own alpha from there, so the word is the state that both share. While
 * the tween runs, LateUpdate passes the value on to the cells, and the end of the tween does so a
 * last time.
 */
#include "themes/retrolcd/RetroLCDThemeBehaviour.h"

#include "engine/DravixEngine.h"
#include "game/board/ViewSlots.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "themes/retrolcd/RetroLCDBoardObject.h"

namespace Quarrow::Vexa::Theme::RetroLCD {

namespace {

constexpr Shade flashed{Shade::Source::Flash}, lit{.color = Color::White()}, unlit{.color = {1, 1, 1, 0}};
// share and rest add up to whole. If D is 0.5 and FD is 0.2, share is 0.2 and rest is 0.3, so a
// step that waits for share and lasts for rest ends together with whole.
constexpr Span whole{.timesD = 1}, share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};

} // namespace

const Registered<RetroLCDThemeBehaviour> registeredRetroLCDThemeBehaviour;

RetroLCDThemeBehaviour::RetroLCDThemeBehaviour() {
    const Change<Vector3> shrink{Vector3(1), Vector3(0)};
    wipeEnd = {.seconds = 0.3f}; // not the event's own duration, which reaches far into the next phase of a battle

    lock = {{.length = whole, .ease = Ease::CubicIn, .color = {{flashed, lit}}}};
    clear = {{.length = share, .scale = shrink}};
    // The jump comes at the moment when the cells have gone out, and before they light up again,
    // so nobody sees them move.
    collapse = {{.length = share, .ease = Ease::CubicOut, .color = {{lit, unlit}}},
                {.wait = share, .moves = true},
                {.wait = share, .length = rest, .ease = Ease::CubicIn, .color = {{unlit, lit}}}};
    wipe = {{.length = wipeEnd, .scale = shrink}};
}

void RetroLCDThemeBehaviour::Fields(FieldList& f) {
    using Self = RetroLCDThemeBehaviour;
    RecipeThemeBehaviour::Fields(f);
    f("dravixFlashDuration", &Self::dravixFlashDuration)("dravixFlashCurve", &Self::dravixFlashCurve);
}

void RetroLCDThemeBehaviour::ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines,
                                               Action finishCallback) {
    RecipeThemeBehaviour::ClearLinesHandler(duration, monominos, lines, std::move(finishCallback));
    if (lines.size() > 3)
        DoBoardFlash();
}

void RetroLCDThemeBehaviour::DoBoardFlash() {
    // A second set of four rows during a flash lets the first one run on, rather than start the
    // word again from the beginning.
    if (flash.IsRunning())
        return;
    const auto show = [this](float value) { Board()->DravixText()->color.a = value; };
    // Puts the word out even if the curve ends above 0. The cells need one more update here,
    // because LateUpdate leaves them alone once the tween has stopped, and they would stay at
    // their last faint value.
    const auto finish = [this, show] {
        show(0);
        UpdateMinoAlpha();
    };
    flash = Tween(0.0f, 1.0f, dravixFlashDuration, dravixFlashCurve, show, finish);
}

/// The cells have tweens of their own, which the flash overrules.
void RetroLCDThemeBehaviour::LateUpdate() {
    if (flash.IsRunning())
        UpdateMinoAlpha();
}

void RetroLCDThemeBehaviour::UpdateMinoAlpha() const {
    for (const Engine::Monomino* cell : Engine().GetBoardMonominos())
        UpdateAlpha(ViewOf(*cell));
    for (const Ref<MonominoObject>& view : tetrominoMonominos)
        UpdateAlpha(view);
}

void RetroLCDThemeBehaviour::UpdateAlpha(const Ref<MonominoObject>& view) const {
    // A word at 0.3 leaves the cells at 0.7. Cells without a view are skipped.
    if (view)
        SpriteOf(view)->color = Color::White().WithAlpha(1 - Board()->DravixText()->color.a);
}

void RetroLCDThemeBehaviour::UpdateTetrominoHandler(Engine::Tetromino& tetromino) {
    tetrominoMonominos = ViewOf(tetromino)->MonominoObjects();
    for (const Ref<MonominoObject>& view : tetrominoMonominos)
        UpdateAlpha(view); // it may have gone to the hold box during a flash
}

void RetroLCDThemeBehaviour::HardDropTetrominoHandler(float duration, Engine::Tetromino& tetromino,
                                                      Point2Int startPoint, Point2Int dropPoint,
                                                      bool createsFullLines) {
    if (HasEnded())
        return;
    RecipeThemeBehaviour::HardDropTetrominoHandler(duration, tetromino, startPoint, dropPoint, createsFullLines);
    // A set, so that cells above each other count once: a square piece dropped at x = 4 with cells
    // at 0 and 1 gives the columns 4 and 5, not four entries.
    std::set<int> columns;
    for (const Point2Int& cell : tetromino.MonominosPoints())
        columns.insert(dropPoint.x + cell.x);
    Board()->OnHardDrop(columns);
}

} // namespace Quarrow::Vexa::Theme::RetroLCD
