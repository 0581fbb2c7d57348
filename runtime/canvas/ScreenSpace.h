// Between the rects of objects and the pixels of the screen.
#pragma once

#include "runtime/drawing/Camera.h"
#include "runtime/scene/SceneObject.h"

#include <optional>

namespace Quarrow::Runtime {

// These see an object as its canvas is seen; outside any canvas, through the main camera.

Vector2 LocalToScreen(const SceneObject& object, Vector3 localPoint = {});
/// The upright box around its rect.
Rect ScreenRect(const SceneObject& object);
/// The point of the object's plane that is seen there, inside its rect or not. None while the object is seen edge on or
/// scaled to nothing.
std::optional<Vector2> ScreenToLocal(const SceneObject& object, Vector2 screenPoint);
/// Whatever covers or clips the rect.
bool RectContains(const SceneObject& object, Vector2 screenPoint);

/// What is seen at a point of the screen. No camera stands for an overlay.
Ray RayThrough(Vector2 screenPoint, const Ref<Camera>& viewer);
/// Where the ray's line meets the plane of a space: x and y in that space, and in z the distance along the ray.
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
