/*
 * Rests on one ratio, the tangent of half the vertical angle of view. Heights and distances follow
 * from it by multiplication or division, and widths by the camera's aspect, which is width over
 * height.
 */
#include "ui/widgets/cameras/CameraExtensions.h"

#include <glm/trigonometric.hpp>

namespace Quarrow::Vexa::CameraExtensions {

namespace {

/// Half the height of the view at a distance of 1.
float Slope(const Camera& camera) {
    // An angle of 90 degrees gives tan 45 = 1, so the view is 10 high at a distance of 5.
    return std::tan(glm::radians(camera.fieldOfView) / 2);
}

float AngleOf(float slope) {
    return glm::degrees(2 * std::atan(slope));
}

} // namespace

float FrustumHeightFromDistance(const Ref<Camera>& camera, float distance) {
    return camera ? 2 * distance * Slope(*camera) : 0;
}

float FrustumWidthFromDistance(const Ref<Camera>& camera, float distance) {
    return camera ? FrustumHeightFromDistance(camera, distance) * camera->Aspect() : 0;
}

float FrustumDistanceFromHeight(const Ref<Camera>& camera, float height) {
    return camera ? height / 2 / Slope(*camera) : 0;
}

float FrustumDistanceFromWidth(const Ref<Camera>& camera, float width) {
    return camera ? FrustumDistanceFromHeight(camera, width / camera->Aspect()) : 0;
}

float HorizontalFieldOfView(const Ref<Camera>& camera) {
    // The aspect scales the slope and not the angle: 90 degrees at an aspect of 2 become 2 *
    // atan(2), about 127 degrees.
    return camera ? AngleOf(Slope(*camera) * camera->Aspect()) : 0;
}

void SetHorizontalFieldOfView(const Ref<Camera>& camera, float horizontalFieldOfView) {
    if (camera)
        camera->fieldOfView = AngleOf(std::tan(glm::radians(horizontalFieldOfView) / 2) / camera->Aspect());
}

} // namespace Quarrow::Vexa::CameraExtensions
