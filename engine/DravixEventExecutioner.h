// Turns input values into what the falling piece does.
#pragma once

#include "engine/DravixEngineState.h"
#include "engine/DravixEvent.h"
#include "engine/HolderController.h"
#include "engine/MotionController.h"

namespace Quarrow::Vexa::Engine {

class DravixEventExecutioner {
public:
    /// Raised with the piece, where it started, where it landed, and whether it completes rows there.
    Event<Tetromino&, Point2Int, Point2Int, bool> OnHardDrop;
    Event<Tetromino&> OnRotateClockwise;
    Event<Tetromino&> OnRotateCounterClockwise;
    Event<Tetromino&> OnMoveLeft;
    Event<Tetromino&> OnMoveRight;
    Event<Tetromino&> OnMoveDown;
    Event<Tetromino&> OnHold;
    Event<Tetromino&, HorizontalDirection, HitType> OnCantMoveHorizontally;
    Event<Tetromino&, RotationDirection> OnCantRotate;

    DravixEventExecutioner(DravixEngineState& state, MatrixController& matrixController, HolderController& holder)
        : state(state), holder(holder), motionController(matrixController) {}

    /// Does what the input means in this phase: soft drop in every phase, the rest only to a falling or resting piece.
    void Execute(DravixPhaseLabel phase, const DravixEvent& dravixEvent);
    void Execute(const DravixEvent& dravixEvent);

private:
    void DoHold(Tetromino& tetromino);
    void OnHorizontalMovePerformed(bool success, Tetromino& tetromino, HorizontalDirection direction, HitType hitType);
    void OnSuperRotationPerformed(bool success, Tetromino& tetromino, RotationDirection direction);
    void OnHardDropPerformed(Tetromino& tetromino, Point2Int startPoint, Point2Int dropPoint,
                             std::int32_t linesCleared);
    void OnMoveDownPerformed(bool success, Tetromino& tetromino);

    DravixEngineState& state;
    HolderController& holder;
    MotionController motionController;
};

} // namespace Quarrow::Vexa::Engine
