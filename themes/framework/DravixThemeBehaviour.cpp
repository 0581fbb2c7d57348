/*
 * Routes the engine's events to the virtual handlers that a theme overrides, and gives those
 * handlers tweens that can't outlive the theme. Most events go straight to their handler, but line
 * clears, gate scores and gate ends pass through a PreHandler, which adds a callback or keeps
 * track of frenzy time. Setup only stores what the later calls use, so it must come first. Every
 * tween is made by Delay or by the Tween template, which refuse once hasEnded is set and make this
 * component the owner, so that ClearTweens can cancel them all together.
 */
#include "themes/framework/DravixThemeBehaviour.h"

#include "app/media/AudioManager.h"
#include "backend/ConfigManager.h"
#include "engine/DravixEngineObservables.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"
#include "themes/framework/BoardObject.h"
#include "themes/framework/DravixTheme.h"
#include "themes/framework/DravixThemeData.h"
#include "themes/framework/GarbageMarkerController.h"

namespace Quarrow::Vexa::Theme {

void DravixThemeBehaviour::Fields(FieldList& f) {
    f("timerDangerColor", &DravixThemeBehaviour::timerDangerColor);
    f("timerFrenzyColor", &DravixThemeBehaviour::timerFrenzyColor);
}

void DravixThemeBehaviour::Setup(Ref<SceneObject> root, Engine::GameMode gameMode, Ref<DravixTheme> theme,
                                 std::shared_ptr<const DravixThemeData> data, Engine::DravixEngine& engine,
                                 Ref<Vexa::MatrixView> matrixView, Ref<CameraController> camera,
                                 Ref<VexaPoolManager> pools, Ref<AudioManager> audioManager) {
    this->root = root;
    this->gameMode = gameMode;
    this->theme = theme;
    this->data = std::move(data);
    // Kept as a plain pointer, which doesn't keep the engine alive.
    this->engine = &engine;
    this->matrixView = matrixView;
    this->camera = camera;
    this->pools = pools;
    this->audioManager = audioManager;
}

// The handlers are virtual, and a call through a pointer to a virtual member reaches the override.
// A theme therefore overrides what it needs and doesn't subscribe by itself.
void DravixThemeBehaviour::SubscribeToEvents(Engine::DravixEngineObservables& observables) {
    using Self = DravixThemeBehaviour;
    observables.OnSpawnTetromino.Add(this, &Self::SpawnTetrominoHandler);
    observables.OnClearLines.Add(this, &Self::ClearLinesPreHandler);
    observables.OnMoveDownMonominos.Add(this, &Self::MoveDownMonominosHandler);
    observables.OnCreateMonominos.Add(this, &Self::CreateMonominosHandler);
    observables.OnMoveUpMonominos.Add(this, &Self::MoveUpMonominosHandler);
    observables.OnUpdateTetromino.Add(this, &Self::UpdateTetrominoHandler);
    observables.OnMoveDownTetromino.Add(this, &Self::MoveDownTetrominoHandler);
    observables.OnMoveLeftTetromino.Add(this, &Self::MoveLeftTetrominoHandler);
    observables.OnMoveRightTetromino.Add(this, &Self::MoveRightTetrominoHandler);
    observables.OnHardDropTetromino.Add(this, &Self::HardDropTetrominoHandler);
    observables.OnClearAllMonominos.Add(this, &Self::ClearAllMonominosHandler);
    observables.OnLockTetromino.Add(this, &Self::LockTetrominoHandler);
    observables.OnCantMoveHorizontally.Add(this, &Self::CantMoveHorizontallyHandler);
    observables.OnCantRotate.Add(this, &Self::CantRotateHandler);
    observables.OnChangeLevel.Add(this, &Self::ChangeLevelHandler);
    observables.OnHold.Add(this, &Self::HoldHandler);
    observables.OnAchieveTSpin.Add(this, &Self::AchieveTSpinHandler);
    observables.OnRotateClockwiseTetromino.Add(this, &Self::RotateClockwiseTetrominoHandler);
    observables.OnRotateCounterClockwiseTetromino.Add(this, &Self::RotateCounterClockwiseTetrominoHandler);
    observables.OnChangeBoard.Add(this, &Self::ChangeBoardHandler);
}

// The board object is placed and dressed before StartHandler runs, so an override can already use
// BaseBoardObject there.
void DravixThemeBehaviour::StartThemeBehaviour(float duration) {
    baseBoardObject = Instantiate(data->BoardPrefab(), root);
    baseBoardObject->Object().SetLocalPosition({});
    ThemedPart::Dress(baseBoardObject->Object(), data->Look());
    StartHandler(duration);
}

void DravixThemeBehaviour::SetupZentide(Engine::DravixEngineObservables& observables) {
    using Self = DravixThemeBehaviour;
    observables.OnStartGate.Add(this, &Self::StartGateHandler);
    observables.OnFinishGate.Add(this, &Self::FinishGatePreHandler);
    observables.OnStartGateTransition.Add(this, &Self::StartGateTransitionHandler);
    observables.OnEndGateTransition.Add(this, &Self::FinishGateTransitionHandler);
    observables.OnUpdateGateScore.Add(this, &Self::UpdateGateScorePreHandler);
    observables.OnUpdateGatePenaltyMilestone.Add(this, &Self::UpdateGatePenaltyMilestoneHandler);
    observables.OnUpdateGateProgress.Add(this, &Self::UpdateGateProgressHandler);

    // After the theme, whose handlers so come before the marker's.
    garbageMarker = std::make_shared<GarbageMarkerController>();
    garbageMarker->Initialize(data->GarbageMarkerPrefab(), root, matrixView,
                              *ConfigManager::Active().zentideGameSettings);
    garbageMarker->SubscribeToEvents(observables);
}

// EndHandler runs while tweens can still be started, but whatever it starts through this class is
// cancelled two steps later, without its completion. Work that must be done at the end belongs in
// the handler itself.
void DravixThemeBehaviour::EndThemeBehaviour(float duration) {
    EndHandler(duration);
    // Set before the tweens are cleared, so that none can be added after the clearing.
    hasEnded = true;
    ClearTweens();
    if (garbageMarker)
        garbageMarker->TearDown();
    // Null if the theme was never started.
    if (baseBoardObject)
        baseBoardObject->Object().Destroy();
}

// The span is valid during this call only, while a theme may run the callback after its animation,
// so the callback holds its own list. That list copies the pointers and not the cells, which must
// still exist when it runs. The default handler ignores the callback, so an override has to run it
// for the views to go back to their pools here.
void DravixThemeBehaviour::ClearLinesPreHandler(float duration, Engine::Monominos monominos, Rows lines) {
    ClearLinesHandler(duration, monominos, lines,
                      [theme = theme, cleared = std::vector(monominos.begin(), monominos.end())] {
                          theme->DestroyMonominos(cleared);
                      });
}

void DravixThemeBehaviour::UpdateGateScorePreHandler(int /*deltaNormal*/, int /*deltaFrenzy*/, int score,
                                                     int scoreGoal) {
    // The flag is only exchanged once the goal is reached, and so lets the start through once per
    // gate. With a goal of 100 and scores of 80, 100 and 130, frenzy time starts at 100 and not
    // again at 130. A score that falls back below the goal doesn't end it.
    if (score >= scoreGoal && !std::exchange(isFrenzyTimeActive, true))
        StartFrenzyTimeHandler();
    UpdateGateScoreHandler(score, scoreGoal);
}

void DravixThemeBehaviour::FinishGatePreHandler(int gateNumber, int totalGates, Engine::GatePenaltyType penaltyType,
                                                int penaltyAmount, bool willBlockOut) {
    // Ends frenzy time only if it had started, and before the gate's own handler. Resetting the
    // flag lets the next gate start it again.
    if (std::exchange(isFrenzyTimeActive, false))
        FinishFrenzyTimeHandler();
    FinishGateHandler(gateNumber, totalGates, penaltyType, penaltyAmount, willBlockOut);
}

const DravixThemeAudio& DravixThemeBehaviour::Sounds() const {
    return *data->AudioData();
}

void DravixThemeBehaviour::PlaySound(const std::string& name) const {
    if (!name.empty())
        audioManager->PlaySound(name, 1);
}

// A curve without keys leaves the shape empty, which the Tween template takes as a sign to start
// nothing.
DravixThemeBehaviour::Pace::Pace(const Curve& curve) {
    if (!curve.Keys().empty())
        shape = curve;
}

// After the end, the completion is dropped and not run at once, so nothing that must happen should
// depend on it alone.
Runtime::Tween DravixThemeBehaviour::Delay(float duration, Action completion) {
    return hasEnded ? Runtime::Tween() : Runtime::Tween::Delay(duration, std::move(completion)).OwnedBy(*this);
}

Runtime::Tween DravixThemeBehaviour::TweenPosition(Vector3 start, Vector3 end, float duration, const Pace& pace,
                                                   Ref<SceneObject> object) {
    // The object is tested at each step, since it may be destroyed while the tween runs.
    const auto place = [object](Vector3 position) {
        if (object)
            object->SetPosition(position);
    };
    // The same function serves as progress and as completion. The completion sets the end itself,
    // whatever value the curve stops at. If no tween starts, the object isn't touched, and so
    // doesn't jump to the end either.
    return Tween(start, end, duration, pace, place, std::bind_front(place, end));
}

Runtime::Tween DravixThemeBehaviour::TweenScale(Vector3 start, Vector3 end, float duration, const Pace& pace,
                                                Ref<SceneObject> object) {
    const auto resize = [object](Vector3 scale) {
        if (object)
            object->SetLocalScale(scale);
    };
    return Tween(start, end, duration, pace, resize, std::bind_front(resize, end));
}

Runtime::Tween DravixThemeBehaviour::TweenColor(Color start, Color end, float duration, const Pace& pace,
                                                Ref<SpriteRenderer> renderer) {
    return TweenColor(start, end, duration, pace, std::vector{renderer});
}

Runtime::Tween DravixThemeBehaviour::TweenColor(Color start, Color end, float duration, const Pace& pace,
                                                std::vector<Ref<SpriteRenderer>> renderers) {
    // The list is moved into the function, and the progress and the completion each get a copy of
    // it, so the caller needn't keep its own.
    const auto paint = [renderers = std::move(renderers)](Color color) {
        for (const Ref<SpriteRenderer>& renderer : renderers)
            if (renderer)
                renderer->color = color;
    };
    return Tween(start, end, duration, pace, paint, std::bind_front(paint, end));
}

// Finds the tweens by their owner, so one that is started without OwnedBy(*this) would run on
// after the end.
void DravixThemeBehaviour::ClearTweens() {
    Runtime::Tween::CancelAllOf(*this);
}

} // namespace Quarrow::Vexa::Theme
