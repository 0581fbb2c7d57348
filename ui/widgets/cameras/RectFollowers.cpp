/*
 * Projects the padded rect of an object through a source camera, and fits other cameras' viewports
 * or a plane to the result. Layout only sets a flag. LateUpdate clears it and calls the derived
 * class's Follow, so several layouts before one late update cost a single pass.
 */
#include "ui/widgets/cameras/RectFollowers.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<LayoutCamera, LayoutPlane> registeredRectFollowers;

void RectFollower::Fields(FieldList& f) {
    f("sourceCamera", &RectFollower::sourceCamera);
    f("padLeft", &RectFollower::padLeft)("padTop", &RectFollower::padTop);
    f("padRight", &RectFollower::padRight)("padBottom", &RectFollower::padBottom);
}

void RectFollower::LateUpdate() {
    // The flag is cleared even without a source camera, so one that is set later takes effect only
    // after another layout.
    if (std::exchange(dirty, false) && sourceCamera)
        Follow();
}

Vector2 RectFollower::ViewportPoint(Vector2 corner) const {
    // Shrinking by negative insets enlarges the rect: a padLeft of 10 moves the left edge 10 units
    // outwards.
    const Insets outward{float(-padLeft), float(-padTop), float(-padRight), float(-padBottom)};
    const Vector2 point = outward.Shrink(Object().LocalRect()).At(corner);
    return sourceCamera->WorldToViewport(Object().ToWorld(Vector3(point, 0)));
}

void LayoutCamera::Fields(FieldList& f) {
    RectFollower::Fields(f);
    f("targetCameras", &LayoutCamera::targetCameras);
}

void LayoutCamera::Follow() {
    for (const Ref<Camera>& camera : targetCameras) {
        camera->viewport = Rect::Between(ViewportPoint({0, 0}), ViewportPoint({1, 1}));
        camera->Object().SendDownwards("Reflow");
    }
}

void LayoutPlane::Fields(FieldList& f) {
    RectFollower::Fields(f);
    f("targetCamera", &LayoutPlane::targetCamera)("targetTransform", &LayoutPlane::targetTransform);
}

void LayoutPlane::Follow() {
    if (!targetCamera)
        return;
    const float depth = TransformPoint(targetCamera->WorldToView(), sourceCamera->Object().Position()).z;
    const auto corner = [&](Vector2 share) {
        return targetCamera->ViewportToWorld(Vector3(ViewportPoint(share), depth));
    };
    const Vector3 lowerLeft = corner({0, 0}), upperLeft = corner({0, 1}), upperRight = corner({1, 1});
    const Vector3 center = (lowerLeft + upperRight) / 2.0f, top = (upperLeft + upperRight) / 2.0f;
    targetTransform->SetPosition(center);
    // The up direction comes from the projected corners, so the plane takes over a rect's tilt on
    // the screen.
    targetTransform->SetRotation(LookRotation(targetCamera->Object().Forward(), top - center));
    // The distance from the center to the top is half the height, hence the factor of 2.
    targetTransform->SetScale({glm::distance(upperLeft, upperRight), 2 * glm::distance(center, top), 1});
}

} // namespace Quarrow::Vexa
