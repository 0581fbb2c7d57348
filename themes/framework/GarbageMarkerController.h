// Shows on the board of a tournament what a missed goal would do. It follows the engine, works out the rows, and lets a
// GarbageMarkerView draw them.
#pragma once

#include "app/Names.h"
#include "engine/Monomino.h"

namespace VEXA::Config {
struct ZentideGameSettings;
}

namespace Quarrow::Vexa {
class MatrixView;
namespace Engine {
class DravixEngineObservables;
}
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::Theme {

class GarbageMarkerView;

/// The marker shows itself when the first gate starts. The breaks before the other gates must prepare it.
class GarbageMarkerController : public Trackable {
public:
    void Initialize(const Ref<GarbageMarkerView>& garbageMarkerPrefab, const Ref<SceneObject>& prefabParent,
                    const Ref<MatrixView>& matrixView, const Config::ZentideGameSettings& zentideGameSettings);
    /// The bus must last until TearDown.
    void SubscribeToEvents(Engine::DravixEngineObservables& observables);
    void UnsubscribeToEvents();
    /// Destroys the view. After that, the controller does nothing.
    void TearDown();

    // A round break prepares the marker for the next gate with these, in this order. The duration is in steps.
    void SetupUpcomingTrial(int duration, Engine::GatePenaltyType penaltyType, int scoreGoal);
    void SetupPenalty(int amount);
    /// The player is out, so nothing threatens any more.
    void Hide();

private:
    void StartGateHandler(int gateNumber, int totalGates, int level, int scoreGoal, float duration);
    void FinishGateHandler(int gateNumber, int totalGates, Engine::GatePenaltyType penaltyType, int penaltyAmount,
                           bool willBlockOut);
    void UpdateGateScoreHandler(int deltaNormal, int deltaFrenzy, int score, int scoreGoal);
    void UpdateGateProgressHandler(float time, float duration);
    void ChangeBoardHandler(Engine::ChangeBoardReason reason, Engine::Monominos board);
    void UpdatePenaltyHandler(Engine::GatePenaltyType type, int amount);

    void Setup(int scoreGoal, float duration);
    void Show();
    void UpdatePenalty(int amount);
    void CalculateValues();

    Ref<GarbageMarkerView> view;
    Engine::DravixEngineObservables* observables = nullptr;
    int clockWarningTime = 0;

    int highestRowIndex = 0; // the height of the stack, which outlasts a gate
    int penaltyAmount = 0;
    bool isScoreAchieved = false, isWarningTimeReached = false;
    bool roundBreakGarbageViz = false; // the last change was that the penalty grew
    int markerHeight = 0, veilSize = 0, hiddenPenaltyAmount = 0;
};

} // namespace Quarrow::Vexa::Theme
