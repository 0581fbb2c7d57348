/*
 * Plans when a piece spawns, then steers it with one input per call. The engine's events set the
 * piece and start Plan, which rebuilds the board as row bits, tries the turns and columns within
 * reach, and keeps the pose with the lowest CostOfDrop as the goal. NextInput compares the piece
 * with that goal, and Act passes the answer on. A refused move or turn starts a new plan from
 * where the piece then is.
 */
#include "engine/ScriptedPlayer.h"

#include <algorithm>
#include <bit>
#include <limits>

namespace Quarrow::Vexa::Engine {

namespace {

/// Which cells are taken, one bit for each column. Row 0 is the lowest.
using Rows = std::array<unsigned, GridHeight>;

constexpr int lastColumn = GridWidth - 1, safeHeight = 8;
constexpr unsigned fullRow = (1u << GridWidth) - 1;

bool Fits(const Rows& rows, const TetrominoState& pose) {
    for (const Point2Int offset : pose.monominosPoints)
        if (const Point2Int cell = pose.tetrominoPoint + offset; !IsInsideGrid(cell) || rows[cell.y] >> cell.x & 1)
            return false;
    return true;
}

/// Edges between cells and gaps, holes, and deep shafts, in the columns left of `width`.
int Roughness(const Rows& rows, int width) {
    constexpr int top = GridHeight - BufferHeight + 3;
    const unsigned all = (1u << width) - 1;
    int cost = 0;
    unsigned covered = 0;
    std::array<unsigned, top + 2> shafts{}; // the gaps with a cell or a wall on both sides
    for (int y = top; y >= 0; --y) {
        const unsigned row = rows[y] & all, below = y > 0 ? rows[y - 1] & all : all;
        // Both walls count as cells. The XOR with left covers the left wall, and the test of the
        // last column adds the edge at the right one.
        const unsigned left = (row << 1 | 1) & all, right = row >> 1 | 1u << (width - 1);
        covered |= row;
        cost += 3 * std::popcount(row ^ left) + 3 * (row >> (width - 1) == 0) + 9 * std::popcount(row ^ below)
                + 8 * std::popcount(covered & ~row);
        shafts[y] = ~row & left & right;
        // Walks up from each shaft gap, so deep shafts cost more than their length: three gaps
        // give 3 * (3 + 2 + 1) = 18.
        for (unsigned shaft = shafts[y], above = y; shaft != 0; shaft &= shafts[++above])
            cost += 3 * std::popcount(shaft);
    }
    return cost;
}

/// How bad the board is after the piece has dropped from there.
int CostOfDrop(Rows rows, TetrominoState pose) {
    // Read before the piece lands: once row 8 holds a cell, the last column is no longer kept
    // free.
    const bool waitsForFour = rows[safeHeight] == 0;
    // The pose must fit at the start. The loop goes one row too far, which is then taken back.
    while (Fits(rows, pose))
        --pose.tetrominoPoint.y;
    ++pose.tetrominoPoint.y;
    int heights = 0;
    bool blocksLastColumn = false;
    for (const Point2Int offset : pose.monominosPoints) {
        const Point2Int cell = pose.tetrominoPoint + offset;
        rows[cell.y] |= 1u << cell.x;
        heights += cell.y;
        blocksLastColumn |= cell.x == lastColumn;
    }
    // The rows above full ones move down. The freed rows at the top still hold old values, so they
    // must be emptied.
    const auto emptied = std::ranges::remove(rows, fullRow);
    const auto cleared = int(emptied.size());
    std::ranges::fill(emptied, 0);

    if (!waitsForFour)
        return heights + Roughness(rows, GridWidth) - 3 * cleared;
    return heights + Roughness(rows, lastColumn) + (cleared == 4 ? -100 : blocksLastColumn ? 25 : 0);
}

} // namespace

ScriptedPlayer::ScriptedPlayer(DravixEngine& engine) : engine(engine) {
    DravixEngineObservables& bus = engine.Observables();
    bus.OnSpawnTetromino.Add(this, [this](const Tetromino& spawned) {
        piece = &spawned;
        Plan();
    });
    bus.OnLockTetromino.Add(this, [this](auto&&...) { piece = nullptr; });
    bus.OnCantMoveHorizontally.Add(this, [this](auto&&...) { Plan(); });
    // With no turns allowed, the goal keeps the present facing, so the refused turn isn't asked
    // for again.
    bus.OnCantRotate.Add(this, [this](auto&&...) { Plan(/*mostTurns*/ 0); });
    bus.OnClearLines.Add(this, [this](float, Monominos, auto rows) { ++clears.at(rows.size()); });
}

/// Looks for the best place that the piece can reach from where it is by turning there, and then moving sideways.
void ScriptedPlayer::Plan(int mostTurns) {
    if (!piece)
        return;
    Rows rows{};
    for (const Monomino* cell : engine.GetBoardMonominos())
        rows[cell->Point().y] |= 1u << cell->Point().x;

    int least = std::numeric_limits<int>::max();
    // The present pose is the fallback: if no place is chosen, the piece drops where it is.
    TetrominoState turned = goal = piece->State();
    for (int turns = 0; turns <= mostTurns && Fits(rows, turned); ++turns, turned.RotateClockwise()) {
        TetrominoState pose = turned;
        while (Fits(rows, pose))
            --pose.tetrominoPoint.x;
        // Ties keep the earlier find: fewer turns first, then the column further left.
        for (++pose.tetrominoPoint.x; Fits(rows, pose); ++pose.tetrominoPoint.x)
            if (const int cost = CostOfDrop(rows, pose); cost < least && !(overlooks && overlooks())) {
                least = cost;
                goal = pose;
            }
    }
}

std::optional<DravixEventType> ScriptedPlayer::NextInput() const {
    if (!piece || engine.IsGameOver())
        return std::nullopt;
    if (givesUp)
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
