// One player's complete game: steps and inputs in, events out.
#pragma once

#include "engine/DravixEngineObservables.h"
#include "engine/DravixEventExecutioner.h"
#include "engine/GenerationPhase.h"
#include "engine/ScoreController.h"
#include "engine/TrialsController.h"
#include "engine/VantorController.h"

#include <memory>
#include <string_view>

namespace Quarrow::Vexa::Engine {

/// Two engines with the same rules and seed, given the same steps and inputs in the same order, raise the same events
/// and end alike. That is how a game is replayed elsewhere, so the order of construction, of random draws and of work
/// inside a step must stay as it is.
///
/// Everything happens on one thread. A handler may drop its references to the engine: an input keeps it alive until it
/// is done, and the battle container does so for a step.
class DravixEngine : public Trackable, public std::enable_shared_from_this<DravixEngine> {
public:
    /// Identifies the rules of this build: the game server refuses a client whose fingerprint differs from its own.
    /// Whoever changes the engine so that a recorded game must be recorded anew also writes a new fingerprint here.
    static constexpr std::string_view Hash = "5f0d1c8e37a94b62ac3be81f6d2470b9";

    DravixEngine(std::shared_ptr<const DravixData> data, std::int32_t seed,
                 DravixEngineOptions options = DravixEngineOptions::None);

    void AdvanceStep();
    /// Applies one input at once, stamped with the current step.
    void ApplyEvent(DravixEventType dravixEventType);
    /// Empties the board after a transition and plays on, also after the end of the game. Works once in a game. It is
    /// refused like a step if a handler calls it in the middle of play.
    void GoVantor();
    /// Switches gravity and the lock delay together.
    void SetGravity(bool enabled);

    DravixEngineObservables& Observables() { return observables; }
    /// Raised with a line of text if the rules lack something that the game needs. The game goes on.
    DravixEngineObservables::Observable<const std::string&> OnRuleFault;

    const DravixData& Data() const { return *data; }
    bool HasTrials() const { return data->HasTrials(); }
    bool HasVantor() const { return data->goVantorTransitionSteps > 0; }
    std::int32_t CurrentScore() const { return scoreController.Score(); }
    std::int32_t CurrentLevel() const { return levelController->Level(); }
    /// How many steps or rows, depending on the rules, are missing for the next level.
    std::int32_t ForNextLevel() const { return levelController->ForNextLevel(); }
    /// How many steps have been advanced.
    std::int32_t Step() const { return step; }
    DravixPhaseLabel CurrentPhase() const { return engine.CurrentState(); }
    bool IsGameOver() const { return isGameOver; }
    bool IsVantor() const { return isVantor; }
    bool GravityEnabled() const { return gravityEnabled; }
    bool IsSoftDropping() const { return sharedState.fallController.IsSoftDrop(); }

    /// Where the piece would land.
    Point2Int CalculateDropPoint(const Tetromino& tetromino) const {
        return matrixController.Matrix().CalculateDropPoint(tetromino);
    }
    /// Whether inputs have an effect: not before the first step, during a transition, or after the end of the game.
    bool TakesInputs() const { return step > 0 && !isGameOver && !IsTransitioning(); }
    bool HasFallingPiece() const { return sharedState.currentTetromino; }
    /// Whether there is a piece, and room for it one column further.
    bool CanMove(HorizontalDirection direction) const;
    std::string GetBoardAsString() const;
    Monominos GetBoardMonominos() const { return matrixController.Matrix().GetAllMonominos(); }

private:
    template <class... Args>
    void Relay(Event<Args...>& event, const DravixEngineObservables::Observable<Args...>& target);
    template <class... Args, class... Values>
    void Raise(const DravixEngineObservables::Observable<Args...>& event, Values&&... values) {
        observables.Raise(observablesKey, event, std::forward<Values>(values)...);
    }

    std::unique_ptr<ILevelController> CreateLevelController();
    void SubscribeToBoardAndScore();
    void SubscribeToTransitions();
    void SubscribeToPhases();
    void SubscribeToInputs();

    /// Returns whether a step or an input may go on. If it is refused, an event tells why.
    bool BeginProcessing();
    void EndProcessing();
    bool IsTransitioning() const { return isGateTransitioning || isVantorTransitioning; }
    void ChangePhase(DravixPhaseLabel label) { engine.ChangeState(label); }
    void CheckPhaseChange(Tetromino& tetromino);
    void CountForLevel(LevelMode unit, std::size_t count);
    void EndGame(GameOverReason reason);

    void HandleLock(Tetromino& tetromino, Monominos monominos, std::int32_t fullLinesCount);
    void HandleSpawn(Tetromino& tetromino);
    void HandleFallStep(Tetromino& tetromino, bool softDrop);
    void HandleClearLines(Monominos monominos);
    void HandleHardDrop(Tetromino& tetromino, Point2Int startPoint, Point2Int dropPoint, bool createsFullLines);
    void HandleHold(Tetromino& tetromino);
    void HandleFinishGate(std::int32_t gateIndex, std::int32_t totalGates, GatePenaltyType penaltyType,
                          std::int32_t penaltyAmount, FallingTetrominoAction fallingTetrominoAction);
    void AddPenalty(GatePenaltyType penaltyType, std::int32_t penaltyAmount, SeededRandom penaltyRandomizer);
    void TakeAwayFallingPiece(FallingTetrominoAction action);

    // The order of construction matters: the two draws from the main generator seed the gates' generator and the bag.
    std::shared_ptr<const DravixData> data;
    SeededRandom randomizer;
    SeededRandom trialGatesRandomizer;
    const DravixEngineObservables::Key* observablesKey = nullptr;
    DravixEngineObservables observables;
    MatrixController matrixController;
    std::unique_ptr<ILevelController> levelController;
    DravixEngineState sharedState;
    ScoreController scoreController;
    TrialsController trialsController;
    VantorController vantorController;
    GenerationPhase generationPhase;
    FallingPhase fallingPhase;
    LockPhase lockPhase;
    PatternPhase patternPhase;
    EliminatePhase eliminatePhase;
    CompletionPhase completionPhase;
    EmptyPhase emptyPhase;
    StateMachine<DravixPhaseLabel> engine;
    DravixEventExecutioner eventExecutioner;

    std::int32_t step = 0;
    bool isGameOver = false;
    bool isVantor = false;
    bool isGateTransitioning = false;
    bool isVantorTransitioning = false;
    bool isProcessingLock = false; // refuses steps and inputs that a handler asks for
    bool gravityEnabled = true;
};

} // namespace Quarrow::Vexa::Engine
