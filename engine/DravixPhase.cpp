/*
 * Takes a piece from falling through locking and row clearing to the pause before the next one.
 * The phases share DravixEngineState and hand over through CallChangePhase. Pattern and Eliminate
 * finish inside StartPhase, so a lock runs on to Completion within one call, while Falling, Lock
 * and Completion wait for steps.
 */
#include "engine/DravixPhase.h"

namespace Quarrow::Vexa::Engine {

FallingPhase::FallingPhase(DravixEngineState& engineState) : DravixPhase(engineState) {
    engineState.fallController.OnStep.Add([this](bool softDrop) { FallOneRow(softDrop); });
}

void FallingPhase::FallOneRow(bool softDrop) {
    // The subscription outlives the phase, so rows that fall due in other phases end here, before
    // a possibly null piece is touched.
    if (!isFalling)
        return;
    Tetromino& tetromino = *State().currentTetromino;
    tetromino.SetPoint(tetromino.Point() + Point2Int::down); // a falling piece never rests, so the row is free
    tetromino.SetTSpin(TSpinType::NoTSpin);
    OnTetrominoFallStep(tetromino, softDrop);
    // Leaving as soon as the piece rests keeps the row below free for the next fall.
    if (Board().IsAboveSurface(tetromino))
        CallChangePhase(DravixPhaseLabel::Lock);
}

void LockPhase::StartPhase() {
    State().lockSteps = 0;
    OnLockPhaseStart();
    Save();
}

void LockPhase::UpdatePhase() {
    if (lockEnabled)
        ++State().lockSteps;
    // Checked before movement, so a move made in the step when the delay runs out no longer
    // restarts it.
    if (State().lockSteps >= State().dravixData.lockSteps) {
        LockNow();
        return;
    }
    const Tetromino& tetromino = *State().currentTetromino;
    if (tetromino.Point() == tetrominoPoint && tetromino.Facing() == tetrominoFacing)
        return;
    if (lockEnabled) {
        ++State().lockMoveCounter;
        State().lockSteps = 0;
    }
    Save();
}

void LockPhase::EndPhase() {
    ++State().lockMoveCounter;
    OnLockPhaseEnd();
}

void LockPhase::Save() {
    constexpr std::int32_t moveLimit = 14;
    const Tetromino& tetromino = *State().currentTetromino;
    if (tetromino.Point().y < State().lockLowestPoint) {
        State().lockLowestPoint = tetrominoPoint.y; // the row of the save before this one: replays rely on it
        State().lockMoveCounter = 0;
    }
    // Fourteen counted moves are allowed; the one that brings the counter to 15 locks the piece at
    // once.
    if (State().hardDropLock || State().lockMoveCounter > moveLimit) {
        LockNow();
        return;
    }
    tetrominoPoint = tetromino.Point();
    tetrominoFacing = tetromino.Facing();
}

void LockPhase::LockNow() {
    Tetromino& tetromino = *State().currentTetromino;
    const std::int32_t lowest = tetromino.CalculateLowestPointOnGrid();
    Board().ApplyTetromino(tetromino);
    // Cleared before the phase change, which runs on at once. OnHardDropPerformed also reads it to
    // tell that the piece has locked.
    State().currentTetromino = nullptr;
    // A lowest cell in row GridHeight - 1 still plays on; one in row GridHeight ends the game.
    if (lowest < GridHeight)
        CallChangePhase(DravixPhaseLabel::Pattern);
    else
        CallGameOver(GameOverReason::LockOut);
}

void PatternPhase::StartPhase() {
    State().currentTetromino = nullptr;
    const std::vector<std::int32_t> lines = Board().CalculateFullLines();
    Board().RemoveLines(lines);
    State().linesCleared = static_cast<std::int32_t>(lines.size());
    // Locks that clear, clear, miss and clear give 1, 2, 0, 1.
    State().consecutiveClears = lines.empty() ? 0 : State().consecutiveClears + 1;
    CallChangePhase(DravixPhaseLabel::Eliminate);
}

void EliminatePhase::StartPhase() {
    if (Board().HasMinosDestructed()) {
        OnClearLines(Board().ExtractDestructedMinos());
        OnMoveDownMonominos(Board().GetAndUnmarkMovedMinos());
    }
    Board().CheckBoardChanged();
    CallChangePhase(DravixPhaseLabel::Completion);
}

// Counting from 0 with nextTetrominoSteps at 3, the third update asks for the next piece.
void CompletionPhase::UpdatePhase() {
    if (++steps == State().dravixData.nextTetrominoSteps)
        CallChangePhase(DravixPhaseLabel::Generation);
}

} // namespace Quarrow::Vexa::Engine
