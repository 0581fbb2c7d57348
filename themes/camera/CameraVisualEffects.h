// Plays short moves of the camera of its object, away from its rest and back: one zoom and one pan or bounce at a time.
#pragma once

#include "app/Names.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class Camera;
class SpriteRenderer;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa::VisualEffects {

/// While an effect runs, a new one of the same kind is ignored, unless it is important: then it replaces the old one.
class CameraVisualEffects : public Component {
public:
    /// Template fields: gameplayBounceCurve, gameplayPunchZoomCurve, darkVignetteSprite
    static void Fields(FieldList& f);

    /// Ends all effects, and puts the camera back to rest.
    void ResetCamera();
    /// Sets the local position and the orthographic size of the camera at rest. All effects go on, about the new rest.
    /// Before the first call, these are the ones that the camera was created with.
    void SetRest(Vector3 position, float size);
    float RestSize() const { return originalZoom; }

    void BounceCamera(float force, float duration, Vector3 direction);
    /// Zooms to `factor` times the size at rest. A factor below 1 makes things look larger.
    void PunchZoom(float factor, float duration);
    /// Zooms from the size at rest to the size `amount`, or for a reset, from the present size back to rest.
    void ZoomCamera(float duration, float amount, const Curve& curve, bool isReset, bool isImportant);
    /// Moves the camera from where it is to `offset` from its rest, or for a reset, back to rest.
    void MoveCamera(float duration, Vector2 offset, const Curve& curve, bool isReset, bool isImportant);

    /// Use the sprite's SetEnabled to show and hide it. Its object is always active.
    const Ref<SpriteRenderer>& DarkVignetteSprite() const { return darkVignetteSprite; }

private:
    void OnCreate() override;
    void MoveTo(Vector3 offset, float duration, const Curve& curve);
    void Place(Vector3 share);
    void Zoom(float timesRest);

    Curve gameplayBounceCurve, gameplayPunchZoomCurve;
    Ref<SpriteRenderer> darkVignetteSprite;

    Ref<Camera> thisCamera;
    Vector3 originalCamPos;
    float originalZoom = 0;
    // How far the camera is from its rest, and how large its view is, both as shares of its size at rest. So they keep
    // when the screen's size changes.
    Vector3 displacement{0};
    float zoom = 1;
    Tween zoomTween, moveTween;
};

} // namespace Quarrow::Vexa::VisualEffects
