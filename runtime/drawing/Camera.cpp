/*
 * Converts between world, viewport and screen, and builds the matrices for drawing. All of it
 * rests on ViewHeight, the one place where the size of the view depends on the kind of projection,
 * and on PixelRect, which supplies the aspect if none is set. Enabling and disabling keep the
 * renderer's list of cameras up to date, and Main searches that list.
 */
#include "runtime/drawing/Camera.h"

#include "runtime/core/Screen.h"
#include "runtime/drawing/Renderer.h"
#include "runtime/scene/FieldList.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

const Registered<Camera> registeredCamera;

} // namespace

void Camera::Fields(FieldList& f) {
    f("orthographic", &Camera::orthographic)("orthographicSize", &Camera::orthographicSize);
    f("fieldOfView", &Camera::fieldOfView)("aspect", &Camera::aspect);
    f("nearPlane", &Camera::nearPlane)("farPlane", &Camera::farPlane)("viewport", &Camera::viewport);
    f("clears", &Camera::clears)("clearColor", &Camera::clearColor)("layers", &Camera::layers);
    f("depth", &Camera::depth)("transparencySort", &Camera::transparencySort);
}

Ref<Camera> Camera::Main() {
    for (Camera* camera : Renderer::Current().cameras)
        if (camera->Object().Tag() == "MainCamera")
            return camera;
    return nullptr;
}

void Camera::OnEnable() {
    Renderer::Current().cameras.push_back(this);
}

void Camera::OnDisable() {
    std::erase(Renderer::Current().cameras, this);
}

void Camera::Render() {
    Renderer::Current().Render(*this);
}

bool Camera::Sees(Layer layer) const {
    return std::ranges::find(layers, layer) != layers.end();
}

Rect Camera::PixelRect() const {
    const Vector2 size = target ? target->Size() : Screen::Size();
    // The edges are rounded rather than the size, so that viewports which share an edge meet
    // without a gap or an overlap.
    return Rect::Between(glm::round(viewport.min * size), glm::round(viewport.Max() * size));
}

float Camera::Aspect() const {
    const Rect pixels = PixelRect();
    return aspect.value_or(pixels.IsEmpty() ? 1 : pixels.size.x / pixels.size.y);
}

float Camera::ViewHeight(float distance) const {
    // At 60 degrees and a distance of 10, this is 2 * 10 * tan(30°), about 11.5 units. An
    // orthographic camera ignores the distance.
    return 2 * (orthographic ? orthographicSize : distance * std::tan(glm::radians(fieldOfView) / 2));
}

Matrix4 Camera::WorldToView() const {
    // The translation applies to a point first, then the inverse rotation.
    return glm::translate(glm::mat4_cast(glm::conjugate(Object().Rotation())), -Object().Position());
}

Matrix4 Camera::Projection() const {
    const Vector2 half = ViewSize(nearPlane) / 2.0f;
    return orthographic ? glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, nearPlane, farPlane)
                        : glm::frustumLH_NO(-half.x, half.x, -half.y, half.y, nearPlane, farPlane);
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    const Vector3 seen = TransformPoint(WorldToView(), point);
    const Vector2 size = ViewSize(seen.z);
    // In a perspective view the height is 0 at the camera itself, where the centre stands in for a
    // division by zero.
    return {size.y == 0 ? Vector2(0.5f) : Vector2(seen) / size + 0.5f, seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
    return Object().Position() + Object().Rotation() * Vector3((Vector2(point) - 0.5f) * ViewSize(point.z), point.z);
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
    const Vector3 share = WorldToViewport(point);
    return {PixelRect().At(share), share.z};
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
    const Rect pixels = PixelRect();
    // The lower bound of one pixel avoids a division by zero when the camera fills no pixels.
    return ViewportToWorld({(Vector2(point) - pixels.min) / glm::max(pixels.size, 1.0f), point.z});
}

Ray Camera::ScreenToRay(Vector2 point) const {
    // Two points under the same pixel, one unit of depth apart, give the direction for both kinds
    // of projection.
    const Vector3 origin = ScreenToWorld({point, nearPlane});
    return {origin, glm::normalize(ScreenToWorld({point, nearPlane + 1}) - origin)};
}

} // namespace Quarrow::Runtime
