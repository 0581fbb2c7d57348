// Converts between the rects of objects and the pixels of the screen.
#pragma once

#include "runtime/drawing/Camera.h"
#include "runtime/scene/SceneObject.h"

#include <optional>

namespace Quarrow::Runtime {

// These look through the camera of the object's canvas or, outside any canvas, through the main camera.

Vector2 LocalToScreen(const SceneObject& object, Vector3 localPoint = {});
/// The upright box around the object's rect.
Rect ScreenRect(const SceneObject& object);
/// The point of the object's plane that is seen at this point of the screen, inside the object's rect or not. None if
/// the object is seen edge on or scaled to nothing.
std::optional<Vector2> ScreenToLocal(const SceneObject& object, Vector2 screenPoint);
/// Ignores whatever covers or clips the rect.
bool RectContains(const SceneObject& object, Vector2 screenPoint);

/// The ray from the viewer through a point of the screen. The viewer of an overlay is null.
Ray RayThrough(Vector2 screenPoint, const Ref<Camera>& viewer);
/// Where the ray's line meets the xy plane of a space: x and y are in that space, and z is the distance along the ray.
std::optional<Vector3> MeetPlane(const Ray& ray, const Matrix4& toWorld);

/// The upright box around the corners of a rect, after each has gone through the function.
template <class Project>
Rect BoxAround(const Rect& rect, Project project) {
    Vector2 low = project(rect.min), high = low;
    for (const Vector2& corner : {Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)}) {
        const Vector2 point = project(rect.At(corner));
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return Rect::Between(low, high);
}

} // namespace Quarrow::Runtime
