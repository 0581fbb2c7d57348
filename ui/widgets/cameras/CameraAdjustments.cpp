/*
 * Makes small adjustments to an object, its camera or its canvas. CenterOnScreen projects its
 * object to the screen, changes the point there and projects it back, at each enabling. The other
 * two act once, at creation, and need the camera or canvas on their own object.
 */
#include "ui/widgets/cameras/CameraAdjustments.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/core/Screen.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<CenterOnScreen, OrthographicCameraSort, CanvasModifier> registeredCameraAdjustments;

void CenterOnScreen::Fields(FieldList& f) {
    f("camera", &CenterOnScreen::camera)("offset", &CenterOnScreen::offset);
    f("centerXAxis", &CenterOnScreen::centerXAxis)("centerYAxis", &CenterOnScreen::centerYAxis);
}

void CenterOnScreen::OnEnable() {
    if (!camera)
        camera = Camera::Main();
    // An axis that isn't centred keeps its screen coordinate, and z keeps the depth that
    // ScreenToWorld needs for the way back.
    Vector3 point = camera->WorldToScreen(Object().Position());
    if (centerXAxis)
        point.x = Screen::Size().x / 2;
    if (centerYAxis)
        point.y = Screen::Size().y / 2;
    Object().SetPosition(camera->ScreenToWorld(point + offset));
}

void OrthographicCameraSort::OnCreate() {
    Object().GetComponent<Camera>()->transparencySort = TransparencySort::AlongView;
}

void CanvasModifier::Fields(FieldList& f) {
    f("modifyPlaneDistance", &CanvasModifier::modifyPlaneDistance)("planeDistance", &CanvasModifier::planeDistance);
}

void CanvasModifier::OnCreate() {
    if (modifyPlaneDistance)
        Object().GetComponent<Canvas>()->planeDistance = planeDistance;
    // The component goes even if modifyPlaneDistance is off.
    Remove();
}

} // namespace Quarrow::Vexa
