// The engine's event bus, on which an engine tells everything that happens in its game.
#pragma once

#include "base/Event.h"
#include "base/Exception.h"
#include "engine/DravixEvent.h"
#include "engine/Matrix.h"
#include "engine/NextQueueController.h"
#include "engine/ScoreEntry.h"

#include <chrono>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace Quarrow::Vexa::Engine {

enum class DravixEngineOptions : std::int32_t {
    None = 0,
    SafeMode = 1,   // an exception of a subscriber is kept, and the game goes on
    UseMetrics = 2, // every raise is timed
};
constexpr DravixEngineOptions operator|(DravixEngineOptions a, DravixEngineOptions b) {
    return static_cast<DravixEngineOptions>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}
constexpr bool HasOption(DravixEngineOptions options, DravixEngineOptions option) {
    return (static_cast<std::int32_t>(options) & static_cast<std::int32_t>(option)) != 0;
}

/// Anybody may subscribe; only the holder of the key, which the constructor hands out once, may raise.
///
/// Durations are in seconds, meant for animations. Spans of cells, pieces and rows are valid during the call only; the
/// cells and pieces themselves stay valid as long as the engine.
class DravixEngineObservables {
public:
    /// A pointer to the bus's own key is the permission to raise.
    class Key {
        friend class DravixEngineObservables;
        Key() = default;
        Key(const Key&) = delete;
    };

    template <class... Args>
    class Observable : private Event<Args...> {
    public:
        using Event<Args...>::Add;
        using Event<Args...>::Remove;
        using Event<Args...>::IsEmpty;

    private:
        friend class DravixEngineObservables;
    };

    /// How often events were raised, and how long their handlers took.
    class Metrics {
    public:
        explicit Metrics(bool enabled) : enabled(enabled) {}

        void CountEmptyCall() { ++totalCalls, ++emptyCalls; }
        void StartCall();
        void StopCall();
        std::string ToString() const;

    private:
        using Clock = std::chrono::steady_clock;

        bool enabled;
        bool isRunning = false;
        Clock::time_point started;
        double minCallTime = 2147483647; // milliseconds
        double maxCallTime = -2147483648.0;
        double totalCallTime = 0;
        std::uint32_t totalCalls = 0;
        std::uint32_t emptyCalls = 0;
    };

    DravixEngineObservables(const Key*& key, DravixEngineOptions options);

    // Steps and inputs
    Observable<std::int32_t> OnAdvanceStep;
    Observable<const DravixEvent&> OnApplyDravixEvent;
    Observable<GameOverReason> OnGameOver;
    Observable<std::int32_t, std::int32_t> OnChangeLevel; // level, steps per row

    // The falling piece
    Observable<Tetromino&> OnSpawnTetromino;
    Observable<Tetromino&> OnDespawnTetromino; // never raised
    Observable<Tetromino&> OnDestroyTetromino; // taken away at the end of a gate
    Observable<Tetromino&> OnUpdateTetromino;
    Observable<Tetromino&> OnMoveLeftTetromino;
    Observable<Tetromino&> OnMoveRightTetromino;
    Observable<Tetromino&> OnMoveDownTetromino; // one row by soft drop
    Observable<Tetromino&> OnRotateClockwiseTetromino;
    Observable<Tetromino&> OnRotateCounterClockwiseTetromino;
    Observable<Tetromino&, HorizontalDirection, HitType> OnCantMoveHorizontally;
    Observable<Tetromino&, RotationDirection> OnCantRotate;
    Observable<Tetromino&> OnFallStep;                                             // one row by gravity alone
    Observable<float, Tetromino&, Point2Int, Point2Int, bool> OnHardDropTetromino; // from, to, completes rows
    Observable<float, Tetromino&, Monominos, bool> OnLockTetromino;                // new cells, completes rows
    Observable<float, Monominos> OnClearAllMonominos;

    // Next queue and hold box
    Observable<Tetromino&> OnQueue;
    Observable<Tetromino&> OnDequeue;
    Observable<Tetrominos> OnQueueUpdate; // front first
    Observable<float, Tetromino&> OnHold;
    Observable<float, Tetromino&> OnReturnHeld;

    // The board
    Observable<ChangeBoardReason, Monominos> OnChangeBoard;
    Observable<float, Monominos, std::span<const std::int32_t>> OnClearLines; // removed cells, their rows
    Observable<float, Monominos> OnMoveDownMonominos;
    Observable<float, Monominos> OnMoveUpMonominos;
    Observable<float, CreateMonominoReason, Monominos> OnCreateMonominos;

    // Gates, which count from 1 here, and the battle board clear
    Observable<std::int32_t, std::int32_t, std::int32_t, std::int32_t, float>
        OnStartGate; // gate, number of gates, level, score goal, duration
    Observable<std::int32_t, std::int32_t, std::int32_t, std::int32_t>
        OnUpdateGateScore;                         // normal points, frenzy points, the gate's score, its goal
    Observable<float, float> OnUpdateGateProgress; // time spent, duration
    Observable<GatePenaltyType, std::int32_t> OnUpdateGatePenaltyMilestone; // the penalty if the gate ended now
    Observable<std::int32_t, std::int32_t, GatePenaltyType, std::int32_t, bool>
        OnFinishGate; // gate, number of gates, penalty, its rows, whether the next piece finds no place
    Observable<float> OnStartGateTransition;
    Observable<> OnEndGateTransition;
    Observable<float> OnStartVantorTransition;
    Observable<> OnEndVantorTransition;

    // Score
    Observable<TSpinType, std::int32_t> OnAchieveTSpin; // kind, cleared rows
    Observable<std::int32_t> OnCalculateBaseScore;
    Observable<std::int32_t> OnCalculateBackToBackBonus;
    Observable<std::int32_t> OnCalculateComboScore; // never raised
    Observable<std::int32_t> OnCalculateAllClearBackToBackBonus;
    Observable<std::int32_t> OnCalculateAllClearBonus;
    Observable<const ScoreEntry&> OnUpdateScore;

    // The engine itself
    Observable<> OnEndProcessing; // last event of every step and of every applied input
    Observable<> OnStartLockPhase;
    Observable<> OnEndLockPhase;
    Observable<> OnGameOverStateNotification;  // a step or an input came after the end of the game
    Observable<> OnProcessingLockNotification; // a handler asked for a step or an input
    Observable<const CaughtException&> OnCaptureException;

    /// Raises one of the events above.
    template <class... Args, class... Values>
    void Raise(const Key* givenKey, const Observable<Args...>& event, Values&&... values) {
        if (givenKey != &key)
            RefuseKey();
        if (event.IsEmpty())
            metrics.CountEmptyCall();
        else
            CallHandlers<Args...>(event, values...);
    }

    /// What subscribers threw in safe mode, in the order caught.
    std::span<const CaughtException> Exceptions() const { return exceptions; }
    std::string GetMetricsReport() const { return metrics.ToString(); }

private:
    template <class... Args>
    void CallHandlers(const Observable<Args...>& event, Args... args) {
        metrics.StartCall();
        if (safeMode) {
            try {
                event(args...);
            } catch (...) {
                Capture(CaughtException::Current());
            }
        } else {
            event(args...);
        }
        metrics.StopCall();
    }

    [[noreturn]] static void RefuseKey();
    void Capture(const CaughtException& exception);

    Key key;
    bool safeMode;
    std::vector<CaughtException> exceptions;
    Metrics metrics;
};

} // namespace Quarrow::Vexa::Engine
