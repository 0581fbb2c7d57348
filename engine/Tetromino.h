// A piece in play, and its pose.
#pragma once

#include "engine/TetrominoData.h"

#include <any>
#include <array>
#include <span>

namespace Quarrow::Vexa::Engine {

/// The offsets of a pose, kept in place: a piece has four cells, and four corners or none.
class PointList {
public:
    PointList() = default;
    explicit PointList(std::span<const Point2Int> points);

    std::size_t size() const { return count; }
    Point2Int* begin() { return points.data(); }
    Point2Int* end() { return points.data() + count; }
    const Point2Int* begin() const { return points.data(); }
    const Point2Int* end() const { return points.data() + count; }
    Point2Int operator[](std::size_t index) const { return points[index]; }

    friend bool operator==(const PointList&, const PointList&) = default;

private:
    std::array<Point2Int, 4> points{};
    std::uint32_t count = 0;
};

struct TetrominoState {
    Point2Int tetrominoPoint; // the pivot's cell
    PointList monominosPoints;
    PointList tspinPoints;
    Facing facing = Facing::North;

    /// A quarter turn of the offsets about the pivot, which stays where it is.
    void RotateClockwise();
    void RotateCounterClockwise();
};

class Tetromino {
public:
    explicit Tetromino(const TetrominoData& data);

    // The piece's view objects on the board and in the next queue or hold box: set and read by the views alone.
    std::any tetrominoObject;
    std::any previewObject;

    const TetrominoData& Data() const { return *data; }
    TetrominoLetter Letter() const { return data->letter; }
    const TetrominoState& State() const { return state; }
    Engine::Facing Facing() const { return state.facing; }
    Point2Int Point() const { return state.tetrominoPoint; }
    void SetPoint(Point2Int point) { state.tetrominoPoint = point; }
    /// The kind of T-spin that the last rotation made.
    TSpinType TSpin() const { return tspin; }
    void SetTSpin(TSpinType value) { tspin = value; }

    const PointList& MonominosPoints() const { return state.monominosPoints; }
    const PointList& TSpinPoints() const { return state.tspinPoints; }
    /// The cells that the piece covers on the board, in its cell order.
    PointList GetMatrixPoints() const;
    std::int32_t CalculateLowestPointOnGrid() const;

    std::size_t SuperRotationPointsCount() const { return data->superRotationPoints.size(); }
    Point2Int GetSuperRotationPoint(Engine::Facing facing, std::size_t pointIndex) const;

    /// Takes over a pose that was tried out, which must come from the same definition.
    void ApplyTetrominoState(const TetrominoState& trial);
    void ResetRotation();
    /// Copies the cells and the facing, but not the T-spin corners. That is all that a ghost shows of its piece.
    void SetRotationFromTetromino(const Tetromino& other);

private:
    const TetrominoData* data;
    TetrominoState state;
    TSpinType tspin = TSpinType::NoTSpin;
};

} // namespace Quarrow::Vexa::Engine
