// The position, rotation and scale of a scene object, and the rect that it takes.
#pragma once

#include "runtime/core/Math.h"

#include <array>

namespace Quarrow::Runtime {

class SceneObject;

enum class Edge { Left, Right, Top, Bottom };

struct Pose {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1};

    Matrix4 Matrix() const;
};

/// Supplies an object's size and its pose in the world whenever these are read. A canvas drives its root in this way.
class TransformDriver {
public:
    virtual Vector2 DrivenSize() const = 0;
    virtual Pose DrivenPose() const = 0;

protected:
    ~TransformDriver() = default;
};

/// Every object has a rect, whose pivot is the origin of the object's local space. Outside a canvas, rects have no size
/// and the anchored position is the local position. All of this is computed from the chain of parents when it is read.
class Transform {
public:
    Vector3 LocalPosition() const;
    void SetLocalPosition(Vector3 position);
    Quaternion LocalRotation() const { return rotation; }
    void SetLocalRotation(Quaternion value) { rotation = value; }
    Vector3 LocalScale() const { return scale; }
    void SetLocalScale(Vector3 value) { scale = value; }

    // These are in world space. Where the parent's scale is zero along an axis, setters leave the local value alone.
    Vector3 Position() const;
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(Quaternion value);
    Vector3 Scale() const;
    void SetScale(Vector3 value);
    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }

    Matrix4 LocalToWorld() const;
    /// Quicker in a walk down the tree, where the parent's matrix is known.
    Matrix4 LocalToWorld(const Matrix4& parentToWorld) const;
    Vector3 ToWorld(Vector3 localPoint) const { return TransformPoint(LocalToWorld(), localPoint); }
    Vector3 ToLocal(Vector3 worldPoint) const { return ToLocal(worldPoint, {}); }

    // Anchors are fractions of the parent's rect; the pivot is a fraction of the object's own. Setting them keeps the
    // anchored position and the size delta, so the rect may move.
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return pivot; }
    void SetPivot(Vector2 value);
    Vector2 AnchoredPosition() const { return anchoredPosition; }
    void SetAnchoredPosition(Vector2 value) { anchoredPosition = Vector3(value, anchoredPosition.z); }
    /// How much larger the rect is than the space between its anchors.
    Vector2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 value);

    Vector2 Size() const;
    /// Resizes the rect about its pivot, and keeps the anchors.
    void SetSize(Axis axis, float size);
    void SetSize(Vector2 size);
    /// The vector from the lower left anchor to the lower left corner.
    Vector2 OffsetMin() const { return AnchoredPosition() - pivot * sizeDelta; }
    void SetOffsetMin(Vector2 value) { SetOffsets(value, OffsetMax()); }
    /// The vector from the upper right anchor to the upper right corner.
    Vector2 OffsetMax() const { return AnchoredPosition() + (1.0f - pivot) * sizeDelta; }
    void SetOffsetMax(Vector2 value) { SetOffsets(OffsetMin(), value); }
    void SetOffsets(Vector2 min, Vector2 max);
    /// Anchors the rect to one edge of its parent, and leaves the other axis alone.
    void SetInsetAndSize(Edge edge, float inset, float size);
    float Inset(Edge edge) const;
    void StretchToFill();

    Rect LocalRect() const;
    /// The rect as seen from the parent's lower left corner, without the object's rotation and scale.
    Rect RectInParent() const;
    /// In the order lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;

    /// Null gives the object its own values back. A driver calls NotifyResized when its size changes.
    void SetDriver(const TransformDriver* value);
    void NotifyResized();

private:
    friend class SceneObject;
    Transform() = default;

    Vector2 ParentSize() const { return parent ? parent->Size() : Vector2(); }
    /// The anchored position counts from this point, which is in the parent's space.
    Vector2 AnchorPoint() const;
    /// Along an axis whose scale is zero, the result is that of the fallback.
    Vector3 ToLocal(Vector3 worldPoint, Vector3 fallback) const;
    template <class Change>
    void Resize(Change change);

    Transform* parent = nullptr;
    const TransformDriver* driver = nullptr;
    Vector3 anchoredPosition;
    Quaternion rotation;
    Vector3 scale{1};
    Vector2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, sizeDelta;
};

} // namespace Quarrow::Runtime
