// Vectors, rotations and rectangles. Everywhere x runs to the right, y up, and z away from the viewer.
#pragma once

#include <glm/common.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace Quarrow::Runtime {

// Vectors start as zero, rotations and matrices as the identity.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

/// The index of a vector's component.
enum Axis { Horizontal, Vertical };

/// The share isn't clamped.
template <class T>
T Lerp(const T& from, const T& to, float share) {
    return from + (to - from) * share;
}

inline Vector3 TransformPoint(const Matrix4& matrix, Vector3 point) {
    return matrix * Vector4(point, 1);
}

/// Turns about z first, then x, then y. A positive z turns counter-clockwise on the screen.
Quaternion FromDegrees(Vector3 angles);
Vector3 ToDegrees(Quaternion rotation);
/// Turns the z axis to `forward`, and then the y axis as near to `up` as it goes. The identity if `forward` is zero.
Quaternion LookRotation(Vector3 forward, Vector3 up = {0, 1, 0});

struct Rect {
    Vector2 min; // the lower left corner
    Vector2 size;

    static Rect Between(Vector2 min, Vector2 max) { return {min, max - min}; }

    Vector2 Max() const { return min + size; }
    Vector2 Center() const { return min + size * 0.5f; }
    /// (0, 0) is the lower left corner, (1, 1) the upper right one.
    Vector2 At(Vector2 share) const { return min + size * share; }
    bool IsEmpty() const { return size.x <= 0 || size.y <= 0; }
    bool Contains(Vector2 point) const {
        return point.x >= min.x && point.y >= min.y && point.x < min.x + size.x && point.y < min.y + size.y;
    }
    Rect Intersection(const Rect& other) const {
        const Vector2 low = glm::max(min, other.min);
        return Between(low, glm::max(low, glm::min(Max(), other.Max())));
    }
    /// The box around both.
    Rect Union(const Rect& other) const { return Between(glm::min(min, other.min), glm::max(Max(), other.Max())); }
    bool operator==(const Rect&) const = default;
};

/// Distances from the four sides. Written as one number, as "horizontal vertical", or as "left top right bottom".
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;

    Vector2 Total() const { return {left + right, top + bottom}; }
    Rect Shrink(const Rect& rect) const { return {rect.min + Vector2(left, bottom), rect.size - Total()}; }
    bool operator==(const Insets&) const = default;
};

} // namespace Quarrow::Runtime
