/*
 * Picks for each spawned piece the drop that leaves the cheapest board, then steers the piece
 * there one input at a time. The engine's spawn event runs Plan, which simulates straight drops
 * for each turn and column and stores the best pose as the goal. NextInput compares the live piece
 * with that goal, and Act applies the answer. The lock event clears the piece, so nothing is
 * steered between two pieces.
 */
#include "tests/support/game/ScriptedPlayer.h"

#include <algorithm>
#include <bitset>
#include <limits>

namespace Quarrow::Testing {

using namespace Vexa::Engine;

namespace {

using Rows = std::vector<std::bitset<GridWidth>>;

constexpr int lastColumn = GridWidth - 1, safeHeight = 8;

bool Fits(const Rows& rows, const TetrominoState& pose) {
    return std::ranges::all_of(pose.monominosPoints, [&](Point2Int offset) {
        const Point2Int cell = pose.tetrominoPoint + offset;
        return IsInsideGrid(cell) && !rows[cell.y][cell.x];
    });
}

/// How bad the board is after the piece has dropped from there.
int CostOfDrop(Rows rows, TetrominoState pose) {
    // The pose must fit at the start. The loop ends one row too low, so the piece is raised by one
    // afterwards.
    while (Fits(rows, pose))
        --pose.tetrominoPoint.y;
    ++pose.tetrominoPoint.y;
    for (const Point2Int offset : pose.monominosPoints)
        rows[pose.tetrominoPoint.y + offset.y][pose.tetrominoPoint.x + offset.x] = true;
    // Erasing full rows lets those above sink, so fewer than GridHeight rows may be left to
    // measure.
    const auto cleared = int(std::erase_if(rows, [](const auto& row) { return row.all(); }));

    std::array<int, GridWidth> heights{};
    int holes = 0, steps = 0;
    // Each filled cell adds the gap below it. Cells at heights 0 and 3 add 0 and 3 - 1 = 2 holes,
    // and leave a height of 4.
    for (int x = 0; x < GridWidth; ++x)
        for (int y = 0; y < std::ssize(rows); ++y)
            if (rows[y][x])
                holes += y - std::exchange(heights[x], y + 1);
    const bool waitsForFour = holes == 0 && std::ranges::max(heights) <= safeHeight;
    for (int x = 1; x < (waitsForFour ? lastColumn : GridWidth); ++x)
        steps += std::abs(heights[x] - heights[x - 1]);

    // A lower cost is better. Clearing two rows costs 16 while the right column is kept free, but
    // earns 24 otherwise.
    const int forClear = cleared == 4 ? -200 : cleared * (waitsForFour ? 8 : -12);
    return holes * 40 + steps * 2 + pose.tetrominoPoint.y * 4 + forClear
           + (waitsForFour ? heights[lastColumn] * 10 : 0);
}

} // namespace

ScriptedPlayer::ScriptedPlayer(DravixEngine& engine) : engine(engine) {
    DravixEngineObservables& bus = engine.Observables();
    bus.OnSpawnTetromino.Add(this, &ScriptedPlayer::Plan);
    bus.OnLockTetromino.Add(this, [this](auto&&...) { piece = nullptr; });
    bus.OnCantMoveHorizontally.Add(this, [this](auto&&...) { isBlocked = true; });
    bus.OnClearLines.Add(this, [this](float, Monominos, auto rows) { ++clears.at(rows.size()); });
}

void ScriptedPlayer::Plan(const Tetromino& spawned) {
    piece = &spawned;
    isBlocked = false;
    Rows rows(GridHeight);
    for (const Monomino* cell : engine.GetBoardMonominos())
        rows[cell->Point().y][cell->Point().x] = true;

    int least = std::numeric_limits<int>::max();
    TetrominoState pose = goal = spawned.State();
    // Only a strictly lower cost replaces the goal, so a tie goes to fewer turns, then to the
    // column further left.
    for (int turns = 0; turns < 4; ++turns, pose.RotateClockwise())
        for (pose.tetrominoPoint.x = 0; pose.tetrominoPoint.x < GridWidth; ++pose.tetrominoPoint.x)
            if (const int cost = Fits(rows, pose) ? CostOfDrop(rows, pose) : least; cost < least) {
                least = cost;
                goal = pose;
            }
}

std::optional<DravixEventType> ScriptedPlayer::NextInput() const {
    if (!piece || engine.IsGameOver())
        return std::nullopt;
    // A blocked piece drops where it is, as the same move would otherwise be asked for again and
    // again.
    if (givesUp || isBlocked)
        return DravixEventType::HardDrop;
    if (piece->Facing() != goal.facing)
        return DravixEventType::RotateClockwise;
    if (const int way = goal.tetrominoPoint.x - piece->Point().x)
        return way < 0 ? DravixEventType::MoveLeft : DravixEventType::MoveRight;
    return DravixEventType::HardDrop;
}

void ScriptedPlayer::Act() {
    if (const std::optional<DravixEventType> input = NextInput())
        engine.ApplyEvent(*input);
}

} // namespace Quarrow::Testing
