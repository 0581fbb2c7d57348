// What all themes do: the camera's reaction to drops and bumps, the level label, and a tournament's frenzy time and
// round breaks.
#pragma once

#include "themes/framework/DravixThemeBehaviour.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa {
class ZentideBackgroundOverlay;
namespace VisualEffects {
class CameraVisualEffects;
}
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::Theme {

class SharedBoardObject;

class SharedThemeBehaviour : public DravixThemeBehaviour {
public:
    /// Template fields: the two prefabs and the four numbers below
    static void Fields(FieldList& f);

    void StartTransitionHighlights(float duration, float zoomOutTarget, const Curve& zoomOutCurve,
                                   Vector2 panDownOffset, const Curve& panDownCurve) override;
    void FinishTransitionHighlights(float duration, const Curve& zoomInCurve, const Curve& panUpCurve) override;
    void ChangeLevelLabel(int level) override;
    void HideLevelLabel() override;

protected:
    void StartHandler(float duration) override;
    void EndHandler(float duration) override;
    void HardDropTetrominoHandler(float duration, Engine::Tetromino& tetromino, Engine::Point2Int startPoint,
                                  Engine::Point2Int dropPoint, bool createsFullLines) override;
    void CantMoveHorizontallyHandler(Engine::Tetromino& tetromino, Engine::HorizontalDirection direction,
                                     Engine::HitType hitType) override;
    void ChangeLevelHandler(int level, int fallSteps) override;
    void StartFrenzyTimeHandler() override;
    void FinishFrenzyTimeHandler() override;

    /// Null if the theme's board isn't a SharedBoardObject.
    const Ref<Theme::SharedBoardObject>& SharedBoardObject() const { return sharedBoardObject; }
    VisualEffects::CameraVisualEffects& CameraEffects() const { return *cameraEffects; }
    float HardDropCameraAnimDuration() const { return hardDropCameraAnimDuration; }

private:
    void MakeFrenzyTimeGlow();
    void ShowFrenzyTime(bool shown);
    /// From its present alpha to this one, in place of a fade that still runs or waits.
    void FadeSafeBackground(float alpha, float duration, Action completion = {});

    /// A template with particles on its root and a sprite in it.
    Ref<SceneObject> frenzyTimeBoardGlowPrefab;
    Ref<ZentideBackgroundOverlay> backgroundOverlayPrefab;
    float hardDropCameraForce = 0.25f, hardDropCameraAnimDuration = 0.3f;
    float horizontalCollisionCameraAnimForce = 0.1f, horizontalCollisionCameraAnimDuration = 0.3f;

    Ref<SceneObject> frenzyTimeBoardGlow;
    Ref<ParticleSystem> frenzyTimeBoardParticles;
    Ref<SpriteRenderer> frenzyTimeBoardGlowSprite, frenzyTimeVignette;
    Ref<ZentideBackgroundOverlay> backgroundOverlay;
    float backgroundAlpha = 0;
    Runtime::Tween backgroundFade;
    Ref<Theme::SharedBoardObject> sharedBoardObject;
    Ref<VisualEffects::CameraVisualEffects> cameraEffects;
};

} // namespace Quarrow::Vexa::Theme
