/*
 * Carries points between an object's plane and the screen. Going out, a point passes through world
 * space and then the viewer; coming back, a ray through the screen point is met with the object's
 * plane. Without a viewer, world x and y serve as the pixels.
 */
#include "runtime/canvas/ScreenSpace.h"

#include "runtime/canvas/Canvas.h"

#include <glm/matrix.hpp>

namespace Quarrow::Runtime {

namespace {

Ref<Camera> ViewerOf(const SceneObject& object) {
    const Ref<Canvas> canvas = Canvas::Of(object);
    return canvas ? canvas->Viewer() : Camera::Main();
}

} // namespace

Vector2 LocalToScreen(const SceneObject& object, Vector3 localPoint) {
    const Ref<Camera> viewer = ViewerOf(object);
    const Vector3 point = object.ToWorld(localPoint);
    return viewer ? viewer->WorldToScreen(point) : point;
}

Rect ScreenRect(const SceneObject& object) {
    return BoxAround(object.LocalRect(), [&](Vector2 corner) { return LocalToScreen(object, Vector3(corner, 0)); });
}

std::optional<Vector2> ScreenToLocal(const SceneObject& object, Vector2 screenPoint) {
    // Keeps x and y and drops the distance; an empty result stays empty.
    return std::optional<Vector2>(MeetPlane(RayThrough(screenPoint, ViewerOf(object)), object.LocalToWorld()));
}

bool RectContains(const SceneObject& object, Vector2 screenPoint) {
    const std::optional<Vector2> point = ScreenToLocal(object, screenPoint);
    return point && object.LocalRect().Contains(*point);
}

Ray RayThrough(Vector2 screenPoint, const Ref<Camera>& viewer) {
    return viewer ? viewer->ScreenToRay(screenPoint) : Ray{Vector3(screenPoint, 0), {0, 0, 1}};
}

std::optional<Vector3> MeetPlane(const Ray& ray, const Matrix4& toWorld) {
    // origin + distance * direction = the space's origin + x * its x axis + y * its y axis
    const glm::mat3 axes(Vector3{toWorld[0]}, Vector3{toWorld[1]}, -ray.direction);
    // Near zero, the ray runs along the plane or an axis has collapsed, and no single point solves
    // the equation.
    if (std::abs(glm::determinant(axes)) < 1e-12f)
        return {};
    return glm::inverse(axes) * (ray.origin - Vector3(toWorld[3]));
}

} // namespace Quarrow::Runtime
