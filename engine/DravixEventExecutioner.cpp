/*
 * Carries out one input on the current piece and reports the outcome through events. The phase
 * decides first whether the input counts; then the motion controller tries the move, rotation or
 * hard drop and answers through a callback, which raises the matching event. Soft drop bypasses
 * the piece and only changes the factor of the shared fall controller. A hard drop also asks for
 * the lock phase, so a single call can take the piece all the way onto the board.
 */
#include "engine/DravixEventExecutioner.h"

namespace Quarrow::Vexa::Engine {

namespace {

using enum DravixEventType;

// These count without a piece too: a SoftDropEnd ignored between two pieces would leave the soft
// drop factor set.
constexpr DravixEventType globalEventsFilter = SoftDropStart | SoftDropEnd;
constexpr DravixEventType pieceEventsFilter =
    MoveLeft | MoveRight | RotateClockwise | RotateCounterClockwise | HardDrop | Hold;

} // namespace

void DravixEventExecutioner::Execute(DravixPhaseLabel phase, const DravixEvent& dravixEvent) {
    const bool hasPiece = phase == DravixPhaseLabel::Falling || phase == DravixPhaseLabel::Lock;
    if (HasAny(dravixEvent.type, globalEventsFilter) || (hasPiece && HasAny(dravixEvent.type, pieceEventsFilter)))
        Execute(dravixEvent);
}

void DravixEventExecutioner::Execute(const DravixEvent& dravixEvent) {
    Tetromino* tetromino = state.currentTetromino;
    // Past this check, a null piece can only come with a soft drop bit. Such a value matches a
    // soft drop case or, mixed with other bits, none, so the null is not dereferenced.
    if (!tetromino && !HasAny(dravixEvent.type, globalEventsFilter))
        return;
    const auto move = [this, tetromino](HorizontalDirection direction) {
        motionController.TryDoHorizontalMovement(*tetromino, direction,
                                                 [this](auto&&... result) { OnHorizontalMovePerformed(result...); });
    };
    const auto rotate = [this, tetromino](RotationDirection direction) {
        motionController.TryDoSuperRotationSystem(*tetromino, direction,
                                                  [this](auto&&... result) { OnSuperRotationPerformed(result...); });
    };
    switch (dravixEvent.type) {
    case MoveLeft:
        return move(HorizontalDirection::Left);
    case MoveRight:
        return move(HorizontalDirection::Right);
    case RotateClockwise:
        return rotate(RotationDirection::Clockwise);
    case RotateCounterClockwise:
        return rotate(RotationDirection::CounterClockwise);
    case HardDrop:
        return motionController.TryDoHardDrop(*tetromino, [this](auto&&... result) { OnHardDropPerformed(result...); });
    case Hold:
        return DoHold(*tetromino);
    case SoftDropStart:
        return state.fallController.SetSoftDropFactor(state.dravixData.softDropSpeedFactor);
    case SoftDropEnd:
        return state.fallController.SetNormalFactor(state.dravixData.normalSpeedFactor);
    default:
        return; // several bits at once do nothing
    }
}

// Only announces the hold and leaves the exchange to the handlers of OnHold. A refused hold raises
// nothing.
void DravixEventExecutioner::DoHold(Tetromino& tetromino) {
    if (holder.CanHold())
        OnHold(tetromino);
}

void DravixEventExecutioner::OnHorizontalMovePerformed(bool success, Tetromino& tetromino,
                                                       HorizontalDirection direction, HitType hitType) {
    if (!success) {
        OnCantMoveHorizontally(tetromino, direction, hitType);
        return;
    }
    // Reset before the event, so that handlers see the new state. The rotation callback leaves the
    // mark as it finds it.
    tetromino.SetTSpin(TSpinType::NoTSpin);
    (direction == HorizontalDirection::Right ? OnMoveRight : OnMoveLeft)(tetromino);
}

void DravixEventExecutioner::OnSuperRotationPerformed(bool success, Tetromino& tetromino, RotationDirection direction) {
    if (success)
        (direction == RotationDirection::Clockwise ? OnRotateClockwise : OnRotateCounterClockwise)(tetromino);
    else
        OnCantRotate(tetromino, direction);
}

void DravixEventExecutioner::OnHardDropPerformed(Tetromino& tetromino, Point2Int startPoint, Point2Int dropPoint,
                                                 std::int32_t linesCleared) {
    OnHardDrop(tetromino, startPoint, dropPoint, linesCleared != 0);
    // A piece that had used up its moves has locked on landing.
    if (state.currentTetromino != &tetromino)
        return;
    // Must be set before the phase change, which takes effect at once: LockPhase::Save reads it on
    // entry and locks immediately. Set later, the piece would wait out the lock delay.
    state.hardDropLock = true;
    state.CallChangePhase(DravixPhaseLabel::Lock);
}

void DravixEventExecutioner::OnMoveDownPerformed(bool success, Tetromino& tetromino) {
    if (!success)
        return;
    tetromino.SetTSpin(TSpinType::NoTSpin);
    OnMoveDown(tetromino);
}

} // namespace Quarrow::Vexa::Engine
