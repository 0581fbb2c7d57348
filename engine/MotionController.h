// Moves pieces on the board, each move in full or not at all.
#pragma once

#include "engine/Matrix.h"

#include <functional>

namespace Quarrow::Vexa::Engine {

/// Every operation reports through the given callback before it returns.
class MotionController {
public:
    using OnHorizontalMove = std::function<void(bool success, Tetromino&, HorizontalDirection, HitType)>;
    using OnSuperRotationMove = std::function<void(bool success, Tetromino&, RotationDirection)>;
    using OnHardDropMove =
        std::function<void(Tetromino&, Point2Int startPoint, Point2Int dropPoint, std::int32_t linesCleared)>;
    using OnMoveDown = std::function<void(bool success, Tetromino&)>;

    explicit MotionController(MatrixController& matrixController) : matrixController(matrixController) {}

    /// The hit type has no meaning if the move succeeds.
    void TryDoHorizontalMovement(Tetromino& tetromino, HorizontalDirection direction,
                                 const OnHorizontalMove& onFinish) const;
    /// Turns the piece and takes the first of its rotation tests that fits.
    void TryDoSuperRotationSystem(Tetromino& tetromino, RotationDirection direction,
                                  const OnSuperRotationMove& onFinish) const;
    /// Counts the rows that the piece completes where it lands; it is not locked yet.
    void TryDoHardDrop(Tetromino& tetromino, const OnHardDropMove& onFinish) const;
    void TryDoDownMovement(Tetromino& tetromino, const OnMoveDown& onFinish) const;

private:
    const Matrix& Board() const { return matrixController.Matrix(); }
    bool TryShift(Tetromino& tetromino, Point2Int shift) const;

    MatrixController& matrixController;
};

} // namespace Quarrow::Vexa::Engine
