/*
 * Plays a game without a person. When a piece spawns, Plan tries its four facings in each column
 * on a copy of the board and keeps the cheapest landing as the goal. NextInput then compares the
 * piece with that goal and gives one input at a time: turns first, then moves, then the hard drop.
 * Events of the engine keep piece and isBlocked current between calls of Act.
 */
#include "engine/driver/ScriptedPlayer.h"

#include <algorithm>
#include <bitset>
#include <limits>

namespace Quarrow::Vexa::Engine {

namespace {

using Rows = std::vector<std::bitset<GridWidth>>;

constexpr int lastColumn = GridWidth - 1, safeHeight = 8;

// The grid test must come first, since it guards the lookup in rows.
bool Fits(const Rows& rows, const TetrominoState& pose) {
    return std::ranges::all_of(pose.monominosPoints, [&](Point2Int offset) {
        const Point2Int cell = pose.tetrominoPoint + offset;
        return IsInsideGrid(cell) && !rows[cell.y][cell.x];
    });
}

/// Edges between cells and gaps, holes, and deep shafts, in the columns left of `width`.
int Roughness(const Rows& rows, int width) {
    // Walls and floor count as taken. With width set to lastColumn, the last column acts as a wall
    // too and its cells cost nothing.
    const auto isTaken = [&](int x, int y) { return x < 0 || x >= width || y < 0 || rows[y][x]; };
    int cost = 0;
    for (int x = 0; x < width; ++x) {
        bool isCovered = false;
        for (int y = GridHeight - BufferHeight + 3, shaft = 0; y >= 0; --y) {
            const bool taken = isTaken(x, y), left = isTaken(x - 1, y), right = isTaken(x + 1, y);
            isCovered |= taken;
            // Grows with each cell further down between two taken neighbours, so depth weighs more
            // and more: three cells cost 3 * (1 + 2 + 3) = 18.
            shaft = !taken && left && right ? shaft + 1 : 0;
            // Each cell is compared with its left neighbour, so the edge at the right wall needs
            // the second term.
            cost += 3 * (taken != left) + 3 * (x == width - 1 && !taken) + 9 * (taken != isTaken(x, y - 1))
                    + 8 * (isCovered && !taken) + 3 * shaft;
        }
    }
    return cost;
}

/// How bad the board is after the piece has dropped from there.
int CostOfDrop(Rows rows, TetrominoState pose) {
    // While the row at safeHeight is empty, the last column is kept open for clearing four rows at
    // once.
    const bool waitsForFour = rows[safeHeight].none();
    while (Fits(rows, pose))
        --pose.tetrominoPoint.y;
    // The loop ends one row too low, so this goes back up. The pose must fit at the start.
    ++pose.tetrominoPoint.y;
    int heights = 0;
    bool blocksLastColumn = false;
    for (const Point2Int offset : pose.monominosPoints) {
        const Point2Int cell = pose.tetrominoPoint + offset;
        rows[cell.y][cell.x] = true;
        heights += cell.y;
        blocksLastColumn |= cell.x == lastColumn;
    }
    const auto cleared = int(std::erase_if(rows, [](const auto& row) { return row.all(); }));
    // Erasing has moved the upper rows down; this puts empty ones on top, so that all heights can
    // be indexed again.
    rows.resize(GridHeight);

    if (!waitsForFour)
        return heights + Roughness(rows, GridWidth) - 3 * cleared;
    return heights + Roughness(rows, lastColumn) + (cleared == 4 ? -100 : blocksLastColumn ? 25 : 0);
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
    // A pose that doesn't fit costs as much as the least so far and is passed over. Among equals
    // the first wins, the one with fewer turns and then the smaller column.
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
    // A blocked piece might never reach its goal, so it is dropped where it is.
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

} // namespace Quarrow::Vexa::Engine
