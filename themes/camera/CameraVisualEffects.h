// Short moves of the camera of its object, away from its rest and back: one zoom and one pan or bounce at a time.
#pragma once

#include "app/Names.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class Camera;
class SpriteRenderer;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa::VisualEffects {

/// An effect that finds one of its kind running is dropped, unless it is important: then it takes that one's place.
class CameraVisualEffects : public Component {
public:
    /// gameplayBounceCurve, gameplayPunchZoomCurve, darkVignetteSprite
    static void Fields(FieldList& f);

    /// Ends all effects, at rest.
    void ResetCamera();
    /// Another local position and size to rest at than those that the camera was made with. Resets it.
    void SetRest(Vector3 position, float size);
    float RestSize() const { return originalZoom; }

    void BounceCamera(float force, float duration, Vector3 direction);
    /// To `factor` times the size at rest: below 1 things grow.
    void PunchZoom(float factor, float duration);
    /// From the size at rest to the size `amount`; a reset goes from the present size to rest.
    void ZoomCamera(float duration, float amount, const Curve& curve, bool isReset, bool isImportant);
    /// From where it is to `offset` from its rest; a reset goes to rest.
    void MoveCamera(float duration, Vector2 offset, const Curve& curve, bool isReset, bool isImportant);

    /// Shown and hidden with its own SetEnabled; its object is always active.
    const Ref<SpriteRenderer>& DarkVignetteSprite() const { return darkVignetteSprite; }

private:
    void OnCreate() override;
    void MoveTo(Vector3 target, float duration, const Curve& curve);

    Curve gameplayBounceCurve, gameplayPunchZoomCurve;
    Ref<SpriteRenderer> darkVignetteSprite;

    Ref<Camera> thisCamera;
    Vector3 originalCamPos;
    float originalZoom = 0;
    Tween zoomTween, moveTween;
};

} // namespace Quarrow::Vexa::VisualEffects
