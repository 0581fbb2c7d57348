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

void CameraVisualEffects::OnCreate() {
    thisCamera = Object().GetComponent<Camera>();
    originalCamPos = Object().LocalPosition();
    originalZoom = thisCamera->orthographicSize;
}

void CameraVisualEffects::ResetCamera() {
    Tween::CancelAllOf(Object());
    Object().SetLocalPosition(originalCamPos);
    thisCamera->orthographicSize = originalZoom;
}

void CameraVisualEffects::SetRest(Vector3 position, float size) {
    originalCamPos = position;
    originalZoom = size;
    ResetCamera();
}

void CameraVisualEffects::BounceCamera(float force, float duration, Vector3 direction) {
    if (moveTween.IsRunning())
        return;
    Object().SetLocalPosition(originalCamPos);
    MoveTo(originalCamPos + direction * force, duration, gameplayBounceCurve);
}

void CameraVisualEffects::PunchZoom(float factor, float duration) {
    if (zoomTween.IsRunning())
        return;
    thisCamera->orthographicSize = originalZoom;
    ZoomCamera(duration, originalZoom * factor, gameplayPunchZoomCurve, false, false);
}

void CameraVisualEffects::ZoomCamera(float duration, float amount, const Curve& curve, bool isReset, bool isImportant) {
    if (zoomTween.IsRunning() && !isImportant)
        return;
    zoomTween.Cancel();
    const float from = isReset ? thisCamera->orthographicSize : originalZoom, to = isReset ? originalZoom : amount;
    const auto setSize = [this](float size) { thisCamera->orthographicSize = size; };
    zoomTween = Tween::Value(from, to, duration, setSize).Along(curve).OwnedBy(Object());
}

void CameraVisualEffects::MoveCamera(float duration, Vector2 offset, const Curve& curve, bool isReset,
                                     bool isImportant) {
    if (moveTween.IsRunning() && !isImportant)
        return;
    moveTween.Cancel();
    MoveTo(isReset ? originalCamPos : originalCamPos + Vector3(offset, 0), duration, curve);
}

void CameraVisualEffects::MoveTo(Vector3 target, float duration, const Curve& curve) {
    const auto setPosition = [this](Vector3 position) { Object().SetLocalPosition(position); };
    moveTween = Tween::Value(Object().LocalPosition(), target, duration, setPosition).Along(curve).OwnedBy(Object());
}

} // namespace Quarrow::Vexa::VisualEffects
