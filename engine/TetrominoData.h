// The definition of one piece, and the set of pieces that a game deals.
#pragma once

#include "engine/Enumerations.h"
#include "engine/Point.h"

#include <span>
#include <vector>

namespace Quarrow::Vexa::Engine {

/// One rotation test: the offset of the pivot for each facing.
struct SuperRotationPoints {
    Point2Int north, east, south, west;

    friend bool operator==(const SuperRotationPoints&, const SuperRotationPoints&) = default;
};

/// All offsets are relative to the pivot, in the North facing.
struct TetrominoData {
    TetrominoLetter letter{};
    Point2 minosCenteringOffset;                          // from the pivot to the visual centre
    std::vector<Point2Int> monominosPoints;               // the four cells; their order is the piece's cell order
    std::vector<Point2Int> tspinPoints;                   // the four corners of a T, front corners first
    std::vector<SuperRotationPoints> superRotationPoints; // in order of trial
};

struct TetrominoSetData {
    std::vector<TetrominoData> tetrominoDatas;
};

/// Reads consecutive (x, y) pairs.
std::vector<Point2Int> CreateVector2IntList(std::span<const std::int16_t> numbers);

/// Reads groups of eight numbers: north x, north y, east x, east y, south x, south y, west x, west y.
std::vector<SuperRotationPoints> CreateSuperRotationPointsList(std::span<const std::int16_t> numbers);

/// The seven pieces with the usual rotation tests.
TetrominoSetData CreateDefaultTetrominoSet();

} // namespace Quarrow::Vexa::Engine
