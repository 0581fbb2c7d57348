/*
 * Runs one player's game by connecting its parts, which report through events and leave the
 * reactions to this class. The constructor makes these connections before it enters the first
 * phase. After that, AdvanceStep moves time on and ApplyEvent passes inputs to the current phase,
 * both under one processing lock that turns away calls made from within their own events. The
 * handlers update the shared state, the score and the phase, and raise what happened on the
 * observables for subscribers outside. GoVantor continues a game, even a finished one, on a board
 * that is about to be cleared.
 */
#include "engine/DravixEngine.h"

#include <algorithm>

namespace Quarrow::Vexa::Engine {

namespace {
constexpr float holdDuration = 0.2f; // seconds, of the swap's animation
} // namespace

// Each draw from the randomizer changes the next, so the number and order of draws settle which
// seed the gates and the pieces get. Another draw in between would give different pieces for the
// same seed.
DravixEngine::DravixEngine(std::shared_ptr<const DravixData> rules, std::int32_t seed, DravixEngineOptions options)
    : data(std::move(rules)),
      randomizer(seed),
      trialGatesRandomizer(randomizer.Next()),
      observables(observablesKey, options),
      levelController(CreateLevelController()),
      sharedState(*data, matrixController, levelController->GetFallStepsForCurrentLevel()),
      scoreController(data->score),
      trialsController(*data),
      vantorController(*data),
      generationPhase(sharedState, randomizer.Next(), data->tetrominoSet, *levelController),
      fallingPhase(sharedState),
      lockPhase(sharedState),
      patternPhase(sharedState),
      eliminatePhase(sharedState),
      completionPhase(sharedState),
      emptyPhase(sharedState),
      eventExecutioner(sharedState, matrixController, generationPhase.Holder()) {
    SubscribeToBoardAndScore();
    SubscribeToTransitions();
    SubscribeToPhases();
    SubscribeToInputs();
    // This comes last because the phases are registered in SubscribeToPhases and can't be entered
    // before that.
    ChangePhase(DravixPhaseLabel::Empty);
}

// When this returns true, the caller holds the lock and has to release it. When it returns false,
// the caller must leave without touching the lock, which may belong to a call further up the
// stack.
bool DravixEngine::BeginProcessing() {
    if (isProcessingLock) {
        Raise(observables.OnProcessingLockNotification);
        return false;
    }
    // Taken even if the game is over, so that a handler of the notification below that calls in
    // again is turned away instead of causing the same notification without end.
    isProcessingLock = true;
    if (isGameOver) {
        Raise(observables.OnGameOverStateNotification);
        isProcessingLock = false;
    }
    return isProcessingLock;
}

// The lock is released before the event, so a handler may start the next step or input at once.
void DravixEngine::EndProcessing() {
    isProcessingLock = false;
    Raise(observables.OnEndProcessing);
}

void DravixEngine::AdvanceStep() {
    if (!BeginProcessing())
        return;
    // Tested before the step is counted, so the starting level is checked in the first step only.
    if (step == 0)
        levelController->CheckStartingLevel();
    ++step;
    trialsController.CheckFirstGate();
    // After a piece is done or a gate has ended, the engine waits in the empty phase. A new piece
    // comes only when no transition is running.
    if (CurrentPhase() == DravixPhaseLabel::Empty && !IsTransitioning())
        ChangePhase(DravixPhaseLabel::Generation);
    engine.Update();
    // The phase that has just run may have ended the game, and then gates and transitions stand
    // still. The step itself still counts for the level and is still announced.
    if (!isGameOver) {
        trialsController.Advance();
        vantorController.Advance();
    }
    CountForLevel(LevelMode::StepsPerLevel, 1);
    Raise(observables.OnAdvanceStep, step);
    EndProcessing();
}

void DravixEngine::ApplyEvent(DravixEventType dravixEventType) {
    // A handler may drop the last shared pointer to this engine. This one keeps it alive until the
    // method returns.
    const auto self = weak_from_this().lock();
    // Inputs before the first step are dropped without a notification.
    if (step == 0)
        return;
    if (!BeginProcessing())
        return;
    if (IsTransitioning()) {
        // Released directly and not through EndProcessing, so an input that is ignored during a
        // transition raises no event.
        isProcessingLock = false;
        return;
    }
    const DravixEvent dravixEvent{step, dravixEventType};
    eventExecutioner.Execute(CurrentPhase(), dravixEvent);
    // Raised whatever the phase made of the input, with the number of the step in which it came.
    Raise(observables.OnApplyDravixEvent, dravixEvent);
    EndProcessing();
}

bool DravixEngine::CanMove(HorizontalDirection direction) const {
    if (!TakesInputs() || !HasFallingPiece())
        return false;
    // The test moves a copy of the state, so the piece itself stays where it is and no event is
    // raised.
    TetrominoState moved = sharedState.currentTetromino->State();
    moved.tetrominoPoint.x += direction == HorizontalDirection::Left ? -1 : 1;
    return matrixController.Matrix().IsValidPosition(moved);
}

void DravixEngine::GoVantor() {
    const auto self = weak_from_this().lock();
    if (!HasVantor() || vantorController.IsVantor())
        return;
    // A handler of OnGameOver runs while the lock is still held, and it may call this to go on
    // with the game. Any other call from within a step or input is refused.
    if (isProcessingLock && !isGameOver) {
        Raise(observables.OnProcessingLockNotification);
        return;
    }
    const DravixEvent dravixEvent{step, DravixEventType::GoVantor};
    Matrix& board = matrixController.Matrix();
    ChangePhase(DravixPhaseLabel::Empty);
    sharedState.ResetFlowCycle();
    // The cells of the falling piece are put on the board, so they are listed in the event below
    // and removed with the rest. After a game over there is no such piece.
    if (sharedState.currentTetromino) {
        board.ApplyTetromino(*sharedState.currentTetromino);
        sharedState.currentTetromino = nullptr;
    }
    // The cells are still on the board here. They are removed when the transition ends, in the
    // handler of OnEndTransition.
    Raise(observables.OnClearAllMonominos, 10.0f, board.GetAllMonominos());
    isGameOver = false;
    isVantor = true;
    board.CheckBoardChanged();
    vantorController.GoVantor();
    // This call doesn't pass through ApplyEvent, so it raises the event itself. Subscribers then
    // hear of it as they do of other inputs.
    Raise(observables.OnApplyDravixEvent, dravixEvent);
}

// Falling and locking are switched together, so with gravity off a piece neither sinks nor gets
// locked by waiting on a surface.
void DravixEngine::SetGravity(bool enabled) {
    gravityEnabled = enabled;
    sharedState.fallController.SetGravity(enabled);
    lockPhase.SetLockEnabled(enabled);
}

std::string DravixEngine::GetBoardAsString() const {
    return matrixController.Matrix().ToString(sharedState.currentTetromino, CurrentPhase());
}

// How the parts of an engine hear of each other

/// Raises a part's event again on the bus.
template <class... Args>
void DravixEngine::Relay(Event<Args...>& event, const DravixEngineObservables::Observable<Args...>& target) {
    // The target is captured by reference, so it must live as long as the subscription, as a
    // member of the engine does. Both events need the same argument types. Where units or
    // arguments differ, a handler of its own does the conversion.
    event.Add(this, [this, &target](Args... args) { Raise(target, args...); });
}

std::unique_ptr<ILevelController> DravixEngine::CreateLevelController() {
    std::unique_ptr<ILevelController> controller;
    switch (data->levelMode) {
    case LevelMode::StepsPerLevel:
        controller =
            std::make_unique<StepsLevelController>(data->maxLevel, data->stepsPerLevel, data->fallSpeedPerLevel);
        break;
    case LevelMode::LinesPerLevel:
        controller =
            std::make_unique<LinesLevelController>(data->maxLevel, data->linesPerLevel, data->fallSpeedPerLevel);
        break;
    default:
        // FindFault rejects such a mode too, but the engine doesn't call it.
        throw DravixEngineException("The level mode '" + NameOf(data->levelMode) + "' is invalid.");
    }
    // The handler uses levelController, which is set only after this method has returned. Nothing
    // may raise the event before then. The score gets the new level first, so subscribers that
    // react to the change find it in place.
    controller->OnChangeLevel.Add(this, [this](std::int32_t level) {
        scoreController.SetLevel(level);
        Raise(observables.OnChangeLevel, level, levelController->GetFallSpeedForLevel(level));
    });
    return controller;
}

void DravixEngine::SubscribeToBoardAndScore() {
    Matrix& board = matrixController.Matrix();
    board.OnLockTetromino.Add(this, &DravixEngine::HandleLock);
    Relay(board.OnChangeBoard, observables.OnChangeBoard);

    Relay(scoreController.OnAchieveTSpin, observables.OnAchieveTSpin);
    Relay(scoreController.OnCalculateBaseScore, observables.OnCalculateBaseScore);
    Relay(scoreController.OnCalculateBackToBackBonus, observables.OnCalculateBackToBackBonus);
    Relay(scoreController.OnCalculateAllClearBackToBackBonus, observables.OnCalculateAllClearBackToBackBonus);
    Relay(scoreController.OnCalculateAllClearBonus, observables.OnCalculateAllClearBonus);
    Relay(scoreController.OnUpdateScore, observables.OnUpdateScore);
    // The calculation is passed by reference, and the gates see it before the score is updated.
    scoreController.OnPreUpdateScore.Add(
        this, [this](ScoreCalculation& calculation) { trialsController.AddScore(calculation); });
    Relay(scoreController.OnMissingScore, OnRuleFault);
}

void DravixEngine::SubscribeToTransitions() {
    if (HasTrials()) {
        trialsController.OnStartGate.Add(this, [this](std::int32_t gateIndex, std::int32_t totalGates,
                                                      std::int32_t level, std::int32_t scoreGoal,
                                                      std::int32_t duration) {
            // The level of the gate is set before the gate is announced. Gates count from 0 inside
            // and from 1 for subscribers, and their durations go out in seconds: 1800 steps at 60
            // a second become 30.
            levelController->ChangeToLevel(level);
            Raise(observables.OnStartGate, gateIndex + 1, totalGates, level, scoreGoal, data->ToSeconds(duration));
        });
        Relay(trialsController.OnUpdateScore, observables.OnUpdateGateScore);
        trialsController.OnUpdateProgress.Add(this, [this](std::int32_t gateStep, std::int32_t duration) {
            Raise(observables.OnUpdateGateProgress, data->ToSeconds(gateStep), data->ToSeconds(duration));
        });
        Relay(trialsController.OnUpdatePenaltyMilestone, observables.OnUpdateGatePenaltyMilestone);
        trialsController.OnFinishGate.Add(this, &DravixEngine::HandleFinishGate);
        trialsController.OnStartTransition.Add(this, [this](std::int32_t duration) {
            // The flag changes before the event is raised, so a subscriber that asks the engine
            // already gets the new state. The other transition handlers keep the same order.
            isGateTransitioning = true;
            Raise(observables.OnStartGateTransition, data->ToSeconds(duration));
        });
        trialsController.OnEndTransition.Add(this, [this] {
            isGateTransitioning = false;
            Raise(observables.OnEndGateTransition);
        });
    }
    if (HasVantor()) {
        vantorController.OnStartTransition.Add(this, [this](std::int32_t duration) {
            isVantorTransitioning = true;
            Raise(observables.OnStartVantorTransition, data->ToSeconds(duration));
        });
        vantorController.OnEndTransition.Add(this, [this] {
            // The board is cleared before the transition counts as over, so no new piece is
            // generated on the old cells.
            matrixController.Matrix().DoVantorClear();
            isVantorTransitioning = false;
            Raise(observables.OnEndVantorTransition);
        });
    }
}

void DravixEngine::SubscribeToPhases() {
    sharedState.OnChangePhase.Add(this, &DravixEngine::ChangePhase);
    sharedState.OnGameOver.Add(this, &DravixEngine::EndGame);

    generationPhase.OnTetrominoSpawn.Add(this, &DravixEngine::HandleSpawn);
    NextQueueController& nextQueue = generationPhase.NextQueue();
    Relay(nextQueue.OnQueue, observables.OnQueue);
    Relay(nextQueue.OnDequeue, observables.OnDequeue);
    Relay(nextQueue.OnQueueUpdate, observables.OnQueueUpdate);
    // The size is set after the relays are in place, so events raised while the queue is resized
    // reach the bus.
    nextQueue.SetSize(3);
    HolderController& holder = generationPhase.Holder();
    holder.OnHold.Add(this, [this](Tetromino& tetromino) { Raise(observables.OnHold, holdDuration, tetromino); });
    holder.OnReturn.Add(this,
                        [this](Tetromino& tetromino) { Raise(observables.OnReturnHeld, holdDuration, tetromino); });

    fallingPhase.OnTetrominoFallStep.Add(this, &DravixEngine::HandleFallStep);
    Relay(lockPhase.OnLockPhaseStart, observables.OnStartLockPhase);
    Relay(lockPhase.OnLockPhaseEnd, observables.OnEndLockPhase);
    eliminatePhase.OnClearLines.Add(this, &DravixEngine::HandleClearLines);
    eliminatePhase.OnMoveDownMonominos.Add(this, [this](Monominos monominos) {
        Raise(observables.OnMoveDownMonominos, data->NextTetrominoDelay(), monominos);
    });

    for (DravixPhase* phase :
         std::initializer_list<DravixPhase*>{&generationPhase, &fallingPhase, &lockPhase, &patternPhase,
                                             &eliminatePhase, &completionPhase, &emptyPhase})
        AddState(engine, *phase);
}

void DravixEngine::SubscribeToInputs() {
    const auto onMove = [this](Event<Tetromino&>& event,
                               const DravixEngineObservables::Observable<Tetromino&>& target) {
        // The reference leads to a member of the observables, so it stays valid after this local
        // function is gone. The phase is checked last: subscribers hear of the move before they
        // hear of what it leads to.
        event.Add(this, [this, &target](Tetromino& tetromino) {
            Raise(observables.OnUpdateTetromino, tetromino);
            Raise(target, tetromino);
            CheckPhaseChange(tetromino);
        });
    };
    onMove(eventExecutioner.OnMoveLeft, observables.OnMoveLeftTetromino);
    onMove(eventExecutioner.OnMoveRight, observables.OnMoveRightTetromino);
    onMove(eventExecutioner.OnRotateClockwise, observables.OnRotateClockwiseTetromino);
    onMove(eventExecutioner.OnRotateCounterClockwise, observables.OnRotateCounterClockwiseTetromino);
    eventExecutioner.OnHardDrop.Add(this, &DravixEngine::HandleHardDrop);
    eventExecutioner.OnHold.Add(this, &DravixEngine::HandleHold);
    Relay(eventExecutioner.OnCantMoveHorizontally, observables.OnCantMoveHorizontally);
    Relay(eventExecutioner.OnCantRotate, observables.OnCantRotate);
}

// What the engine does when its parts report

void DravixEngine::CheckPhaseChange(Tetromino& tetromino) {
    // A piece that slides off a ledge while it waits to lock falls again, and a falling piece that
    // is turned or moved onto a surface starts to lock. In other phases nothing changes.
    const bool rests = matrixController.Matrix().IsAboveSurface(tetromino);
    if (CurrentPhase() == DravixPhaseLabel::Lock && !rests)
        ChangePhase(DravixPhaseLabel::Falling);
    else if (CurrentPhase() == DravixPhaseLabel::Falling && rests)
        ChangePhase(DravixPhaseLabel::Lock);
}

/// Subscribers hear of a new level before they hear of the step or the rows that brought it.
void DravixEngine::CountForLevel(LevelMode unit, std::size_t count) {
    // Callers report steps and rows alike, and only the unit that the rules level by is counted.
    if (data->levelMode != unit)
        return;
    // Advancing one unit at a time lets a level change in the middle: with four rows, the third
    // may complete a level and the fourth counts for the next.
    for (std::size_t i = 0; i < count; ++i)
        levelController->Advance();
}

// Both fields are set before the event is raised, because a handler may call GoVantor, which
// depends on them.
void DravixEngine::EndGame(GameOverReason reason) {
    sharedState.currentTetromino = nullptr;
    isGameOver = true;
    Raise(observables.OnGameOver, reason);
}

void DravixEngine::HandleLock(Tetromino& tetromino, Monominos monominos, std::int32_t fullLinesCount) {
    constexpr std::int32_t bestClear = 4;
    generationPhase.Holder().ResetHold();

    const Matrix& board = matrixController.Matrix();
    const bool clears = fullLinesCount > 0;
    const bool isTSpin = tetromino.TSpin() != TSpinType::NoTSpin;
    // The first lock that clears rows makes this 1, the next one in a row makes it 2, and a lock
    // without rows sets it back to 0.
    sharedState.comboSequence = clears ? sharedState.comboSequence + 1 : 0;
    // This reads the flag left by earlier locks, so it must come before the flag is updated below.
    // The first clear of four rows gets no bonus, but a second one does.
    const bool useBackToBackBonus = sharedState.isBackToBack && (fullLinesCount == bestClear || (clears && isTSpin));
    // The full rows are still on the board. If they hold all of its cells, nothing will remain:
    // with two full rows, the total must be 2 * GridWidth.
    const bool useAllClear = fullLinesCount * GridWidth == board.TotalMinos();
    // Garbage rows are scored apart from the others. Three full rows with one of garbage are
    // passed on as 2 and 1, while the test for four rows above uses the full count.
    const std::int32_t garbageLines = clears ? board.CalculateFullGarbageLinesCount() : 0;
    scoreController.SumEventScore(tetromino.TSpin(), sharedState.comboSequence, useBackToBackBonus, useAllClear,
                                  fullLinesCount - garbageLines, garbageLines);
    // Four rows, or a T-spin that clears rows, start or keep the chain. A lock without rows leaves
    // it as it was. One to three rows without a T-spin end it, so four rows, no rows, then two
    // rows give true, true, false.
    sharedState.isBackToBack = fullLinesCount == bestClear || (!clears && sharedState.isBackToBack)
                               || (isTSpin && (clears || sharedState.isBackToBack));

    Raise(observables.OnLockTetromino, data->NextTetrominoDelay(), tetromino, monominos, clears);
}

void DravixEngine::HandleSpawn(Tetromino& tetromino) {
    Raise(observables.OnSpawnTetromino, tetromino);
    Raise(observables.OnUpdateTetromino, tetromino);
    // The fall count starts afresh, so the new piece doesn't take over what the last one had built
    // up.
    sharedState.fallController.ResetFall();
}

void DravixEngine::HandleFallStep(Tetromino& tetromino, bool softDrop) {
    // Only a row passed by soft drop earns points. An ordinary fall step is just announced.
    if (softDrop) {
        Raise(observables.OnMoveDownTetromino, tetromino);
        scoreController.SumSoftDrop();
    } else {
        Raise(observables.OnFallStep, tetromino);
    }
    Raise(observables.OnUpdateTetromino, tetromino);
}

void DravixEngine::HandleClearLines(Monominos monominos) {
    std::vector<std::int32_t> clearedLines; // in the order in which the cells first name them
    // Cells of one row share their y, so each row is listed once: cells at 3, 3, 5 and 3 give the
    // list 3, 5. Its length is the number of rows that count for the level.
    for (const Monomino* mino : monominos)
        if (std::find(clearedLines.begin(), clearedLines.end(), mino->Point().y) == clearedLines.end())
            clearedLines.push_back(mino->Point().y);
    CountForLevel(LevelMode::LinesPerLevel, clearedLines.size());
    Raise(observables.OnClearLines, data->NextTetrominoDelay(), monominos, clearedLines);
}

void DravixEngine::HandleHardDrop(Tetromino& tetromino, Point2Int startPoint, Point2Int dropPoint,
                                  bool createsFullLines) {
    // A drop from row 18 to row 2 gives 16, and a piece that already rests gives 0. The distance
    // is stored before the phase can change, so it is in the shared state when locking starts.
    sharedState.hardDropDistance = startPoint.y - dropPoint.y;
    scoreController.SumHardDrop(sharedState.hardDropDistance);
    Raise(observables.OnUpdateTetromino, tetromino);
    Raise(observables.OnHardDropTetromino, data->NextTetrominoDelay(), tetromino, startPoint, dropPoint,
          createsFullLines);
    CheckPhaseChange(tetromino);
}

void DravixEngine::HandleHold(Tetromino& tetromino) {
    // A T-spin found before the swap would otherwise stay with the piece and could be scored when
    // it is locked later.
    tetromino.SetTSpin(TSpinType::NoTSpin);
    // Set before the phase changes, so the generation phase finds it in the shared state and swaps
    // with the held piece.
    sharedState.generateSwapWithHolder = true;
    ChangePhase(DravixPhaseLabel::Generation);
}

void DravixEngine::HandleFinishGate(std::int32_t gateIndex, std::int32_t totalGates, GatePenaltyType penaltyType,
                                    std::int32_t penaltyAmount, FallingTetrominoAction fallingTetrominoAction) {
    // A soft drop that is under way when the gate ends doesn't carry over into the next gate.
    sharedState.fallController.SetNormalFactor(data->normalSpeedFactor);
    const SeededRandom penaltyRandomizer(trialGatesRandomizer.Next()); // drawn for every gate, penalty or not
    // Drawing above without regard to the penalty keeps later gates independent: their holes are
    // the same whether or not this goal was reached.
    if (penaltyAmount > 0)
        AddPenalty(penaltyType, penaltyAmount, penaltyRandomizer);
    // The engine leaves the running phase before the piece is taken away, so no phase is left
    // working on a piece that is gone.
    ChangePhase(DravixPhaseLabel::Empty);
    if (sharedState.currentTetromino)
        TakeAwayFallingPiece(fallingTetrominoAction);
    // Asked last, because penalty rows may have raised the board and the piece may have gone back
    // to the queue.
    const bool willBlockOut = !generationPhase.CanPlaceNextTetromino();
    Raise(observables.OnFinishGate, gateIndex + 1, totalGates, penaltyType, penaltyAmount, willBlockOut);
}

void DravixEngine::AddPenalty(GatePenaltyType penaltyType, std::int32_t penaltyAmount, SeededRandom penaltyRandomizer) {
    Matrix& board = matrixController.Matrix();
    const auto drawHole = [&] { return penaltyRandomizer.Next(0, GridWidth); };
    switch (penaltyType) {
    case GatePenaltyType::NoPenalty:
        break;
    case GatePenaltyType::GarbageRandom:
        // The function is called to place holes row by row, so each can land in a different
        // column. For a well, the hole is drawn once and copied, and all rows share it.
        board.AddGarbageLines(penaltyAmount, drawHole);
        break;
    case GatePenaltyType::GarbageWell:
        board.AddGarbageLines(penaltyAmount, [hole = drawHole()] { return hole; });
        break;
    case GatePenaltyType::GarbageUnremovable:
        board.AddUnremovableLine(penaltyAmount);
        break;
    }
    // Penalties come only from gates, so the rules have trials here. The animations last as long
    // as the break after the gate.
    const float duration = data->ToSeconds(data->trials->transitionDuration);
    // Reading the marks also removes them, so the next penalty reports only its own cells. Old
    // cells that moved up are announced before the new ones, and an empty list raises no event.
    const std::vector<Monomino*> moved = board.GetAndUnmarkMovedMinos();
    if (!moved.empty())
        Raise(observables.OnMoveUpMonominos, duration, moved);
    const std::vector<Monomino*> constructed = board.GetAndUnmarkConstructedMinos();
    if (!constructed.empty())
        Raise(observables.OnCreateMonominos, duration, CreateMonominoReason::AddGarbage, constructed);
    board.CheckBoardChanged();
}

// The caller makes sure that there is a falling piece. The reference is taken through the shared
// state, so the event and the return to the queue come before the pointer is cleared.
void DravixEngine::TakeAwayFallingPiece(FallingTetrominoAction action) {
    Tetromino& tetromino = *sharedState.currentTetromino;
    Raise(observables.OnDestroyTetromino, tetromino);
    if (action == FallingTetrominoAction::MoveToQueue)
        generationPhase.PushTetrominoToNextQueue(tetromino);
    sharedState.currentTetromino = nullptr;
}

} // namespace Quarrow::Vexa::Engine
