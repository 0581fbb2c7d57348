/*
 * Tweens a camera between two positions that Setup derives from where the object stands, so Setup
 * must come first. isZoomedOut changes before the tween starts, which makes repeated calls do
 * nothing and lets Drag work during the zoom.
 */
#include "themes/camera/CameraController.h"

#include "runtime/motion/Tween.h"

namespace Quarrow::Vexa::Theme {

const Registered<CameraController> registeredCameraController;

void CameraController::Setup(float sensitivity, float zoomOutOffset, float animationDuration) {
    dragSensitivity = sensitivity;
    zoomAnimationDuration = animationDuration;
    singleBoardPosition = Object().Position();
    multiBoardPosition = singleBoardPosition + Object().Forward() * zoomOutOffset;
    isZoomedOut = false;
}

void CameraController::ShowMultiBoard() {
    if (std::exchange(isZoomedOut, true))
        return;
    // Changes the depth alone and reads x and y afresh at each step, so that a drag during the
    // zoom isn't undone.
    const auto setDepth = [this](float z) { Object().SetPosition(Vector3(Vector2(Object().Position()), z)); };
    Tween::Value(Object().Position().z, multiBoardPosition.z, zoomAnimationDuration, setDepth)
        .Eased(Ease::CubicOut)
        .Keyed(*this);
}

void CameraController::ShowSingleBoard() {
    if (!std::exchange(isZoomedOut, false))
        return;
    // The whole position is tweened here, which also takes back what was dragged.
    const auto setPosition = [this](Vector3 position) { Object().SetPosition(position); };
    Tween::Value(Object().Position(), singleBoardPosition, zoomAnimationDuration, setPosition)
        .Eased(Ease::CubicOut)
        .Keyed(*this);
}

// The rotation turns delta from the camera's axes to those of the world. At a sensitivity of 0.01,
// a delta of 100 moves it by 1.
void CameraController::Drag(Vector3 delta) {
    if (isZoomedOut)
        Object().SetPosition(Object().Position() + Object().Rotation() * (delta * dragSensitivity));
}

} // namespace Quarrow::Vexa::Theme
