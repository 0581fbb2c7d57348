/*
 * Bounces, moves and zooms a camera about a place of rest. The state is kept relative to that
 * rest: displacement in units of the resting size, and zoom as a multiple of it. The tweens write
 * through Place and Zoom, so SetRest can change the rest in the middle of an effect. While a tween
 * runs, new effects of its kind are dropped unless they are marked as important.
 */
#include "themes/camera/CameraVisualEffects.h"

#include "runtime/drawing/Camera.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::VisualEffects {

const Registered<CameraVisualEffects> registeredCameraVisualEffects;

void CameraVisualEffects::Fields(FieldList& f) {
    f("gameplayBounceCurve", &CameraVisualEffects::gameplayBounceCurve);
    f("gameplayPunchZoomCurve", &CameraVisualEffects::gameplayPunchZoomCurve);
    f("darkVignetteSprite", &CameraVisualEffects::darkVignetteSprite);
}

// Takes the rest from the object as it stands. SetRest uses thisCamera, so it must not be called
// before this.
void CameraVisualEffects::OnCreate() {
    thisCamera = Object().GetComponent<Camera>();
    originalCamPos = Object().LocalPosition();
    originalZoom = thisCamera->orthographicSize;
}

void CameraVisualEffects::ResetCamera() {
    // Must come first, or a running tween would overwrite the reset at its next step.
    Tween::CancelAllOf(Object());
    Place(Vector3(0));
    Zoom(1);
}

void CameraVisualEffects::SetRest(Vector3 position, float size) {
    originalCamPos = position;
    originalZoom = size;
    // Applies the present state to the new rest, so that a running effect goes on without a break.
    Place(displacement);
    Zoom(zoom);
}

void CameraVisualEffects::BounceCamera(float force, float duration, Vector3 direction) {
    if (moveTween.IsRunning())
        return;
    // An earlier MoveCamera may have left the camera away from its rest, and MoveTo starts from
    // wherever it is.
    Place(Vector3(0));
    MoveTo(direction * force, duration, gameplayBounceCurve);
}

void CameraVisualEffects::PunchZoom(float factor, float duration) {
    if (zoomTween.IsRunning())
        return;
    Zoom(1);
    // ZoomCamera divides by originalZoom again: at a size of 10, a factor of 0.95 passes 9.5 and
    // ends as 0.95.
    ZoomCamera(duration, originalZoom * factor, gameplayPunchZoomCurve, false, false);
}

void CameraVisualEffects::ZoomCamera(float duration, float amount, const Curve& curve, bool isReset, bool isImportant) {
    if (zoomTween.IsRunning() && !isImportant)
        return;
    zoomTween.Cancel();
    // A reset goes from the present zoom back to 1 and ignores amount; otherwise the tween starts
    // at 1, whatever the zoom is now.
    const float from = isReset ? zoom : 1, to = isReset ? 1 : amount / originalZoom;
    zoomTween = Tween::Value(from, to, duration, [this](float size) { Zoom(size); }).Along(curve).OwnedBy(Object());
}

void CameraVisualEffects::MoveCamera(float duration, Vector2 offset, const Curve& curve, bool isReset,
                                     bool isImportant) {
    if (moveTween.IsRunning() && !isImportant)
        return;
    moveTween.Cancel();
    // A reset ignores offset and leads back to the rest.
    MoveTo(isReset ? Vector3(0) : Vector3(offset, 0), duration, curve);
}

void CameraVisualEffects::MoveTo(Vector3 offset, float duration, const Curve& curve) {
    const auto place = [this](Vector3 share) { Place(share); };
    // Dividing by the resting size makes the offset a share of it: 2 at a size of 10 is 0.2, which
    // Place turns into 1 if the size becomes 5. The size must not be zero.
    moveTween = Tween::Value(displacement, offset / originalZoom, duration, place).Along(curve).OwnedBy(Object());
}

void CameraVisualEffects::Place(Vector3 share) {
    displacement = share;
    Object().SetLocalPosition(originalCamPos + displacement * originalZoom);
}

void CameraVisualEffects::Zoom(float timesRest) {
    zoom = timesRest;
    thisCamera->orthographicSize = originalZoom * zoom;
}

} // namespace Quarrow::Vexa::VisualEffects
