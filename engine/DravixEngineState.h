// The state that the phases of one engine share.
#pragma once

#include "engine/DravixData.h"
#include "engine/FallController.h"
#include "engine/Matrix.h"

namespace Quarrow::Vexa::Engine {

class DravixEngineState {
public:
    /// Raised by a phase that asks for another one. The engine changes at once.
    Event<DravixPhaseLabel> OnChangePhase;
    Event<GameOverReason> OnGameOver;
    Event<> OnRestartFlow;

    DravixEngineState(const DravixData& dravixData, MatrixController& matrixController, std::int32_t initialFallSteps)
        : matrixController(matrixController),
          fallController(initialFallSteps, dravixData.normalSpeedFactor),
          dravixData(dravixData) {}

    MatrixController& matrixController;
    FallController fallController;
    const DravixData& dravixData;

    Tetromino* currentTetromino = nullptr; // the falling piece
    std::int32_t comboSequence = 0;        // consecutive locks that cleared rows
    std::int32_t consecutiveClears = 0;
    bool generateSwapWithHolder = false; // the next piece comes from the hold box
    bool isBackToBack = false;

    // These last for one cycle, from spawn to spawn.
    bool hardDropLock = false; // the lock phase locks at once
    std::int32_t hardDropDistance = 0;
    std::int32_t linesCleared = 0;
    std::int32_t lockSteps = 0;
    std::int32_t lockMoveCounter = 0;
    std::int32_t lockLowestPoint = GridHeight; // stands for the lowest row that the piece has reached

    void ResetFlowCycle() {
        hardDropLock = false;
        hardDropDistance = 0;
        linesCleared = 0;
        lockSteps = 0;
        lockMoveCounter = 0;
        lockLowestPoint = GridHeight;
    }

    void CallChangePhase(DravixPhaseLabel label) { OnChangePhase(label); }
    void CallGameOver(GameOverReason reason) { OnGameOver(reason); }
    void CallRestartFlow() { OnRestartFlow(); }
};

} // namespace Quarrow::Vexa::Engine
