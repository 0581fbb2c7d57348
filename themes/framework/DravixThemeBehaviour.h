// What a theme does during a game: it handles each event of the engine, and its tweens end with it. The component is on
// the root of a template, and every board of every game gets a copy of that.
#pragma once

#include "app/Names.h"
#include "engine/Monomino.h"
#include "engine/Tetromino.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class SpriteRenderer;
}

namespace Quarrow::Vexa {
class AudioManager;
class MatrixView;
class VexaPoolManager;
namespace Engine {
class DravixEngine;
class DravixEngineObservables;
} // namespace Engine
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::Theme {

class BoardObject;
class CameraController;
class DravixTheme;
class DravixThemeData;
struct DravixThemeAudio;
class GarbageMarkerController;

class DravixThemeBehaviour : public Component {
public:
    /// Template fields: timerDangerColor, timerFrenzyColor
    static void Fields(FieldList& f);

    // These are called in this order. The engine must last until the theme has ended.
    void Setup(Ref<SceneObject> root, Engine::GameMode gameMode, Ref<DravixTheme> theme,
               std::shared_ptr<const DravixThemeData> data, Engine::DravixEngine& engine,
               Ref<Vexa::MatrixView> matrixView, Ref<CameraController> camera, Ref<VexaPoolManager> pools,
               Ref<AudioManager> audioManager);
    void SubscribeToEvents(Engine::DravixEngineObservables& observables);
    void StartThemeBehaviour(float duration);
    /// Called in tournament games only.
    void SetupZentide(Engine::DravixEngineObservables& observables);
    void ResetZentide() {}
    void EndThemeBehaviour(float duration);

    const Ref<BoardObject>& BaseBoardObject() const { return baseBoardObject; }
    const Ref<VexaPoolManager>& PoolManager() const { return pools; }
    /// Null outside tournaments.
    const std::shared_ptr<GarbageMarkerController>& GarbageMarker() const { return garbageMarker; }
    Color TimerDangerColor() const { return timerDangerColor; }
    Color TimerFrenzyColor() const { return timerFrenzyColor; }

    // These are for a tournament's screens.
    virtual void StartTransitionHighlights(float /*duration*/, float /*zoomOutTarget*/, const Curve& /*zoomOutCurve*/,
                                           Vector2 /*panDownOffset*/, const Curve& /*panDownCurve*/) {}
    virtual void FinishTransitionHighlights(float /*duration*/, const Curve& /*zoomInCurve*/,
                                            const Curve& /*panUpCurve*/) {}
    virtual void ChangeLevelLabel(int /*level*/) {}
    virtual void HideLevelLabel() {}

protected:
    using Rows = std::span<const std::int32_t>;

    // Cells and rows come as spans that are valid during the call only: copy what you keep.
    virtual void StartHandler(float /*duration*/) {}
    virtual void EndHandler(float /*duration*/) {}
    virtual void SpawnTetrominoHandler(Engine::Tetromino&) {}
    /// `finishCallback` returns the views of these cells to their pools.
    virtual void ClearLinesHandler(float /*duration*/, Engine::Monominos, Rows, Action /*finishCallback*/) {}
    virtual void CreateMonominosHandler(float /*duration*/, Engine::CreateMonominoReason, Engine::Monominos) {}
    virtual void MoveDownMonominosHandler(float /*duration*/, Engine::Monominos) {}
    virtual void MoveUpMonominosHandler(float /*duration*/, Engine::Monominos) {}
    virtual void UpdateTetrominoHandler(Engine::Tetromino&) {}
    virtual void MoveDownTetrominoHandler(Engine::Tetromino&) {}
    virtual void MoveLeftTetrominoHandler(Engine::Tetromino&) {}
    virtual void MoveRightTetrominoHandler(Engine::Tetromino&) {}
    virtual void HardDropTetrominoHandler(float /*duration*/, Engine::Tetromino&, Engine::Point2Int /*startPoint*/,
                                          Engine::Point2Int /*dropPoint*/, bool /*createsFullLines*/) {}
    /// The views of the cells still belong to the piece's view; the cells' own view slots are empty.
    virtual void LockTetrominoHandler(float /*duration*/, Engine::Tetromino&, Engine::Monominos,
                                      bool /*createsFullLines*/) {}
    virtual void CantMoveHorizontallyHandler(Engine::Tetromino&, Engine::HorizontalDirection, Engine::HitType) {}
    virtual void CantRotateHandler(Engine::Tetromino&, Engine::RotationDirection) {}
    virtual void ClearAllMonominosHandler(float /*duration*/, Engine::Monominos) {}
    virtual void ChangeLevelHandler(int /*level*/, int /*fallSteps*/) {}
    virtual void HoldHandler(float /*duration*/, Engine::Tetromino&) {}
    virtual void AchieveTSpinHandler(Engine::TSpinType, int /*clearedLines*/) {}
    virtual void RotateClockwiseTetrominoHandler(Engine::Tetromino&) {}
    virtual void RotateCounterClockwiseTetrominoHandler(Engine::Tetromino&) {}
    virtual void ChangeBoardHandler(Engine::ChangeBoardReason, Engine::Monominos /*board*/) {}

    // These are called in tournament games only. Frenzy time is the part of a gate after its goal is reached.
    virtual void StartGateHandler(int /*gateNumber*/, int /*totalGates*/, int /*level*/, int /*scoreGoal*/,
                                  float /*duration*/) {}
    virtual void FinishGateHandler(int /*gateNumber*/, int /*totalGates*/, Engine::GatePenaltyType,
                                   int /*penaltyAmount*/, bool /*willBlockout*/) {}
    virtual void StartGateTransitionHandler(float /*duration*/) {}
    virtual void FinishGateTransitionHandler() {}
    virtual void UpdateGateScoreHandler(int /*score*/, int /*scoreGoal*/) {}
    virtual void UpdateGatePenaltyMilestoneHandler(Engine::GatePenaltyType, int /*amount*/) {}
    virtual void UpdateGateProgressHandler(float /*time*/, float /*totalTime*/) {}
    virtual void StartFrenzyTimeHandler() {}
    virtual void FinishFrenzyTimeHandler() {}
    virtual void StartRoundBreakHighlightHandler() {}
    virtual void FinishRoundBreakHighlightHandler() {}

    const DravixThemeData& Data() const { return *data; }
    const DravixThemeAudio& Sounds() const;
    Engine::DravixEngine& Engine() const { return *engine; }
    const Ref<Vexa::MatrixView>& MatrixView() const { return matrixView; }
    const Ref<CameraController>& Camera() const { return camera; }
    const Ref<DravixTheme>& Theme() const { return theme; }
    /// The parent of the board object and of all pieces and cells.
    const Ref<SceneObject>& Root() const { return root; }
    bool HasEnded() const { return hasEnded; }

    /// An empty name plays nothing.
    void PlaySound(const std::string& name) const;

    /// How a tween gets from start to end: by an ease, or along a curve.
    struct Pace {
        Pace(Ease ease) : Pace(Easing(ease)) {}
        Pace(Easing easing) : shape(easing) {}
        Pace(const Curve& curve);

        std::function<float(float)> shape; // empty for a curve without keys
    };

    // When the theme ends, it cancels these tweens without running their completions. After that, or for a curve
    // without keys, no tween starts, and the returned handle isn't running.
    Runtime::Tween Delay(float duration, Action completion);
    /// Interpolates numbers, vectors and colours.
    template <class T, class Progress>
    Runtime::Tween Tween(T start, T end, float duration, const Pace& pace, Progress progress, Action completion = {}) {
        if (hasEnded || !pace.shape)
            return {};
        return Runtime::Tween::Value(start, end, duration, std::move(progress))
            .Along(pace.shape)
            .OwnedBy(*this)
            .Then(std::move(completion));
    }
    // These skip objects that are gone, and finish exactly on `end`. Positions are in world space, scales are local.
    Runtime::Tween TweenPosition(Vector3 start, Vector3 end, float duration, const Pace& pace, Ref<SceneObject> object);
    Runtime::Tween TweenScale(Vector3 start, Vector3 end, float duration, const Pace& pace, Ref<SceneObject> object);
    Runtime::Tween TweenPosition(Vector2 start, Vector2 end, float duration, const Pace& pace,
                                 Ref<SceneObject> object) {
        return TweenPosition(Vector3(start, 0), Vector3(end, 0), duration, pace, object);
    }
    Runtime::Tween TweenScale(Vector2 start, Vector2 end, float duration, const Pace& pace, Ref<SceneObject> object) {
        return TweenScale(Vector3(start, 0), Vector3(end, 0), duration, pace, object);
    }
    Runtime::Tween TweenColor(Color start, Color end, float duration, const Pace& pace, Ref<SpriteRenderer> renderer);
    Runtime::Tween TweenColor(Color start, Color end, float duration, const Pace& pace,
                              std::vector<Ref<SpriteRenderer>> renderers);

    Engine::GameMode gameMode = Engine::GameMode::Marathon;
    Ref<AudioManager> audioManager;
    Color timerDangerColor, timerFrenzyColor;
    bool isFrenzyTimeActive = false;

private:
    void ClearLinesPreHandler(float duration, Engine::Monominos monominos, Rows lines);
    void UpdateGateScorePreHandler(int deltaNormal, int deltaFrenzy, int score, int scoreGoal);
    void FinishGatePreHandler(int gateNumber, int totalGates, Engine::GatePenaltyType penaltyType, int penaltyAmount,
                              bool willBlockOut);
    void ClearTweens();

    std::shared_ptr<const DravixThemeData> data;
    Engine::DravixEngine* engine = nullptr;
    Ref<Vexa::MatrixView> matrixView;
    Ref<CameraController> camera;
    Ref<BoardObject> baseBoardObject;
    Ref<VexaPoolManager> pools;
    Ref<DravixTheme> theme;
    Ref<SceneObject> root;
    std::shared_ptr<GarbageMarkerController> garbageMarker;
    bool hasEnded = false;
};

} // namespace Quarrow::Vexa::Theme
