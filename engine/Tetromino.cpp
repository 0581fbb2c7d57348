/*
 * Keeps a piece's pose as offsets about a pivot and turns, resets or replaces it. Turns change a
 * TetrominoState alone, so a caller can try one on a copy and hand it to ApplyTetrominoState if it
 * is good. Board cells are worked out on request by adding the pivot to the offsets.
 */
#include "engine/Tetromino.h"

#include "engine/DravixEngineException.h"

#include <algorithm>

namespace Quarrow::Vexa::Engine {

// The size is checked before the copy, which would otherwise write past the four places.
PointList::PointList(std::span<const Point2Int> source) : count(static_cast<std::uint32_t>(source.size())) {
    if (source.size() > points.size())
        throw DravixEngineException("A piece has at most four cells and four corners.");
    std::copy(source.begin(), source.end(), points.begin());
}

namespace {

// Cells and corners turn together, so that the corners stay in line with the facing. A turn back
// is given as 3 quarter turns, which keeps the sum from going negative: 0 + 3 gives 3, where 0 - 1
// would give -1.
template <class Turn>
void Rotate(TetrominoState& state, int quarterTurns, Turn turn) {
    std::transform(state.monominosPoints.begin(), state.monominosPoints.end(), state.monominosPoints.begin(), turn);
    std::transform(state.tspinPoints.begin(), state.tspinPoints.end(), state.tspinPoints.begin(), turn);
    state.facing = static_cast<Facing>((static_cast<int>(state.facing) + quarterTurns) % 4);
}

} // namespace

void TetrominoState::RotateClockwise() {
    // With y pointing up, the cell above the pivot (0, 1) goes to (1, 0), on its right.
    Rotate(*this, 1, [](Point2Int point) { return Point2Int{point.y, -point.x}; });
}

void TetrominoState::RotateCounterClockwise() {
    Rotate(*this, 3, [](Point2Int point) { return Point2Int{-point.y, point.x}; });
}

// Only a pointer to the definition is kept, so the definition must outlive the piece.
Tetromino::Tetromino(const TetrominoData& data) : data(&data) {
    ResetRotation();
}

PointList Tetromino::GetMatrixPoints() const {
    PointList points = state.monominosPoints;
    for (Point2Int& point : points)
        point = state.tetrominoPoint + point;
    return points;
}

// Without cells this is the pivot's own row.
std::int32_t Tetromino::CalculateLowestPointOnGrid() const {
    const auto lowest = std::min_element(state.monominosPoints.begin(), state.monominosPoints.end(),
                                         [](Point2Int a, Point2Int b) { return a.y < b.y; });
    return state.tetrominoPoint.y + (lowest == state.monominosPoints.end() ? 0 : lowest->y);
}

Point2Int Tetromino::GetSuperRotationPoint(Engine::Facing facing, std::size_t pointIndex) const {
    const SuperRotationPoints& test = data->superRotationPoints.at(pointIndex);
    switch (facing) {
    case Facing::North:
        return test.north;
    case Facing::East:
        return test.east;
    case Facing::South:
        return test.south;
    case Facing::West:
        return test.west;
    }
    throw DravixEngineException("The facing '" + NameOf(facing) + "' is invalid.");
}

// Replaces the pivot, the offsets and the facing at once. The stored T-spin kind is left as it
// was.
void Tetromino::ApplyTetrominoState(const TetrominoState& trial) {
    if (trial.monominosPoints.size() != state.monominosPoints.size()
        || trial.tspinPoints.size() != state.tspinPoints.size())
        throw DravixEngineException(
            "Cant Apply Tetromino State. Point counts doesnt match the original Tetromino Data");
    state = trial;
}

// The pivot stays where it is; only the offsets and the facing go back to the definition.
void Tetromino::ResetRotation() {
    state.monominosPoints = PointList(data->monominosPoints);
    state.tspinPoints = PointList(data->tspinPoints);
    state.facing = Facing::North;
}

void Tetromino::SetRotationFromTetromino(const Tetromino& other) {
    state.monominosPoints = other.state.monominosPoints;
    state.facing = other.state.facing;
}

} // namespace Quarrow::Vexa::Engine
