// The phases that a piece runs through, from its spawn to the next one's.
#pragma once

#include "engine/DravixEngineState.h"
#include "engine/StateMachine.h"

#include <vector>

namespace Quarrow::Vexa::Engine {

class DravixPhase {
public:
    explicit DravixPhase(DravixEngineState& engineState) : engineState(engineState) {}
    virtual ~DravixPhase() = default;
    DravixPhase(const DravixPhase&) = delete;

    virtual DravixPhaseLabel Label() const { return DravixPhaseLabel::None; }
    virtual void StartPhase() {}
    virtual void UpdatePhase() {}
    virtual void EndPhase() {}

protected:
    DravixEngineState& State() const { return engineState; }
    Matrix& Board() const { return engineState.matrixController.Matrix(); }
    void CallChangePhase(DravixPhaseLabel label) { engineState.CallChangePhase(label); }
    void CallGameOver(GameOverReason reason) {
        engineState.CallGameOver(reason);
        CallChangePhase(DravixPhaseLabel::Empty);
    }

private:
    DravixEngineState& engineState;
};

/// Registers a phase under its label. The phase must outlive the machine's use.
inline void AddState(StateMachine<DravixPhaseLabel>& machine, DravixPhase& phase) {
    machine.AddState(
        phase.Label(), [&phase] { phase.StartPhase(); }, [&phase] { phase.UpdatePhase(); },
        [&phase] { phase.EndPhase(); });
}

/// Nothing falls: before the first piece, between two gates, after the game.
class EmptyPhase : public DravixPhase {
public:
    using DravixPhase::DravixPhase;
    DravixPhaseLabel Label() const override { return DravixPhaseLabel::Empty; }
};

/// Gravity moves the piece down until it rests.
class FallingPhase : public DravixPhase {
public:
    /// Raised when the piece has moved down one row. The bool tells whether soft drop is held.
    Event<Tetromino&, bool> OnTetrominoFallStep;

    explicit FallingPhase(DravixEngineState& engineState);
    DravixPhaseLabel Label() const override { return DravixPhaseLabel::Falling; }
    void StartPhase() override { isFalling = true; }
    void UpdatePhase() override { State().fallController.AdvanceStep(); }
    void EndPhase() override { isFalling = false; }

private:
    void FallOneRow(bool softDrop);

    // A piece may come to rest in the middle of a step. Rows that are due after that are counted, but it doesn't fall.
    bool isFalling = false;
};

/// The piece rests: it locks after the lock delay, which moves restart a limited number of times.
class LockPhase : public DravixPhase {
public:
    Event<> OnLockPhaseStart;
    Event<> OnLockPhaseEnd;

    using DravixPhase::DravixPhase;
    DravixPhaseLabel Label() const override { return DravixPhaseLabel::Lock; }
    void StartPhase() override;
    void UpdatePhase() override;
    void EndPhase() override;

    /// While off, the delay stands still and moves are not counted; a hard drop still locks.
    void SetLockEnabled(bool enabled) { lockEnabled = enabled; }

private:
    void Save();
    void LockNow();

    // These are from the last save, which may have been the previous piece's.
    Point2Int tetrominoPoint;
    Facing tetrominoFacing = Facing::North;
    bool lockEnabled = true;
};

/// Finds and removes the full rows.
class PatternPhase : public DravixPhase {
public:
    using DravixPhase::DravixPhase;
    DravixPhaseLabel Label() const override { return DravixPhaseLabel::Pattern; }
    void StartPhase() override;
};

/// Reports the removed cells, and those that moved down in their place.
class EliminatePhase : public DravixPhase {
public:
    Event<Monominos> OnClearLines;
    Event<Monominos> OnMoveDownMonominos;

    using DravixPhase::DravixPhase;
    DravixPhaseLabel Label() const override { return DravixPhaseLabel::Eliminate; }
    void StartPhase() override;
};

/// The entry delay before the next piece.
class CompletionPhase : public DravixPhase {
public:
    using DravixPhase::DravixPhase;
    DravixPhaseLabel Label() const override { return DravixPhaseLabel::Completion; }
    void StartPhase() override { steps = 0; }
    void UpdatePhase() override;
    void EndPhase() override { State().ResetFlowCycle(); }

private:
    std::int32_t steps = 0;
};

} // namespace Quarrow::Vexa::Engine
