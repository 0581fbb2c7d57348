/*
 * Works out rects, poses and matrices on each read from the anchors, pivot, size delta and chain
 * of parents, with nothing cached. A read climbs from parent to parent until a driver answers in
 * an object's place or the chain ends. World setters go the other way and turn the value into a
 * local one by way of the parent. Whatever can change the size runs inside Resize, which compares
 * the sizes before and after, and tells the scene object if they differ.
 */
#include "runtime/scene/Transform.h"

#include "runtime/scene/SceneObject.h"

#include <glm/gtc/quaternion.hpp>

namespace Quarrow::Runtime {

namespace {

/// Takes the fallback's component where there is nothing to divide by.
Vector3 Divide(Vector3 value, Vector3 divisor, Vector3 fallback) {
    // Dividing (6, 5, 4) by (2, 0, 1) with the fallback (9, 7, 8) gives (3, 7, 4). Without the
    // threshold, a flat axis would yield infinity or NaN.
    for (int axis = 0; axis < 3; ++axis)
        if (std::abs(divisor[axis]) > 1e-12f)
            fallback[axis] = value[axis] / divisor[axis];
    return fallback;
}

Axis AxisOf(Edge edge) {
    return edge == Edge::Left || edge == Edge::Right ? Horizontal : Vertical;
}

bool IsUpper(Edge edge) {
    return edge == Edge::Right || edge == Edge::Top;
}

} // namespace

Matrix4 Pose::Matrix() const {
    const glm::mat3 turn = glm::mat3_cast(rotation);
    return {Vector4(turn[0] * scale.x, 0), Vector4(turn[1] * scale.y, 0), Vector4(turn[2] * scale.z, 0),
            Vector4(position, 1)};
}

// Counts from the parent's pivot, the origin of its space. In a parent 400 wide with pivot 0.5,
// anchors 0 to 1 and an own pivot of 0.25 give 400 * (0.25 - 0.5) = -100.
Vector2 Transform::AnchorPoint() const {
    return parent ? parent->Size() * (anchorMin + pivot * (anchorMax - anchorMin) - parent->pivot) : Vector2();
}

Vector3 Transform::LocalPosition() const {
    return anchoredPosition + Vector3(AnchorPoint(), 0);
}

void Transform::SetLocalPosition(Vector3 position) {
    anchoredPosition = position - Vector3(AnchorPoint(), 0);
}

Vector3 Transform::Position() const {
    if (driver)
        return driver->DrivenPose().position;
    return parent ? parent->ToWorld(LocalPosition()) : LocalPosition();
}

void Transform::SetPosition(Vector3 position) {
    // The current local position is the fallback, so an axis that the parent scales to zero keeps
    // its value.
    SetLocalPosition(parent ? parent->ToLocal(position, LocalPosition()) : position);
}

Quaternion Transform::Rotation() const {
    if (driver)
        return driver->DrivenPose().rotation;
    return parent ? parent->Rotation() * rotation : rotation;
}

void Transform::SetRotation(Quaternion value) {
    // For a unit quaternion the conjugate is the inverse. Normalizing keeps rounding errors from
    // growing over many calls.
    rotation = parent ? glm::normalize(glm::conjugate(parent->Rotation()) * value) : value;
}

Vector3 Transform::Scale() const {
    if (driver)
        return driver->DrivenPose().scale;
    return parent ? parent->Scale() * scale : scale;
}

void Transform::SetScale(Vector3 value) {
    scale = parent ? Divide(value, parent->Scale(), scale) : value;
}

Matrix4 Transform::LocalToWorld() const {
    if (driver)
        return driver->DrivenPose().Matrix();
    // The object at the very top only holds the others, and never moves.
    if (!parent || !parent->parent)
        return Pose{LocalPosition(), rotation, scale}.Matrix();
    return LocalToWorld(parent->LocalToWorld());
}

Matrix4 Transform::LocalToWorld(const Matrix4& parentToWorld) const {
    if (driver)
        return driver->DrivenPose().Matrix();
    // Without a turn, scaling the parent's columns gives the same product as a full matrix
    // multiplication.
    if (rotation != Quaternion())
        return parentToWorld * Pose{LocalPosition(), rotation, scale}.Matrix();
    return {parentToWorld[0] * scale.x, parentToWorld[1] * scale.y, parentToWorld[2] * scale.z,
            parentToWorld * Vector4(LocalPosition(), 1)};
}

Vector3 Transform::ToLocal(Vector3 worldPoint, Vector3 fallback) const {
    const Pose pose = driver ? driver->DrivenPose() : Pose{LocalPosition(), rotation, scale};
    // The fallback is in this object's space, so it has to pass through the pose before the parent
    // can use it. A driven pose is already in world space, and the parents are left out.
    if (parent && !driver)
        worldPoint = parent->ToLocal(worldPoint, pose.position + pose.rotation * (pose.scale * fallback));
    return Divide(glm::conjugate(pose.rotation) * (worldPoint - pose.position), pose.scale, fallback);
}

template <class Change>
void Transform::Resize(Change change) {
    // This reads through the driver if there is one, so in SetDriver the old driver must still be
    // alive.
    const Vector2 before = Size();
    change();
    if (Size() != before)
        NotifyResized();
}

void Transform::SetAnchors(Vector2 min, Vector2 max) {
    Resize([&] {
        anchorMin = min;
        anchorMax = max;
    });
}

void Transform::SetPivot(Vector2 value) {
    // Size doesn't depend on the pivot, so there is nothing to notify.
    pivot = value;
}

void Transform::SetSizeDelta(Vector2 value) {
    Resize([&] { sizeDelta = value; });
}

Vector2 Transform::Size() const {
    if (driver)
        return driver->DrivenSize();
    // Equal anchors end the climb here, as the parent's size would be multiplied by zero.
    // Otherwise a parent 480 wide, anchors 0 to 1 and a delta of -32 give 448.
    return anchorMin == anchorMax ? sizeDelta : ParentSize() * (anchorMax - anchorMin) + sizeDelta;
}

void Transform::SetSize(Axis axis, float size) {
    Resize([&] { sizeDelta[axis] = size - ParentSize()[axis] * (anchorMax - anchorMin)[axis]; });
}

void Transform::SetSize(Vector2 size) {
    SetSizeDelta(size - ParentSize() * (anchorMax - anchorMin));
}

void Transform::SetOffsets(Vector2 min, Vector2 max) {
    // The position comes first, so that whoever hears of the new size finds the final rect.
    // Offsets 10 and -20 with pivot 0.5 give position -5 and delta -30.
    SetAnchoredPosition(min + pivot * (max - min));
    SetSizeDelta(max - min);
}

void Transform::SetInsetAndSize(Edge edge, float inset, float size) {
    const Axis axis = AxisOf(edge);
    Resize([&] {
        anchorMin[axis] = anchorMax[axis] = IsUpper(edge) ? 1 : 0;
        // An inset of 10 and a size of 100 with pivot 0.5 put the pivot at 60 from a lower edge,
        // or at -60 from an upper one.
        anchoredPosition[axis] = IsUpper(edge) ? -inset - (1 - pivot[axis]) * size : inset + pivot[axis] * size;
        sizeDelta[axis] = size;
    });
}

float Transform::Inset(Edge edge) const {
    const Rect rect = RectInParent();
    return (IsUpper(edge) ? ParentSize() - rect.Max() : rect.min)[AxisOf(edge)];
}

void Transform::StretchToFill() {
    Resize([&] {
        anchorMin = sizeDelta = Vector2(0);
        anchorMax = Vector2(1);
        SetAnchoredPosition({});
    });
}

Rect Transform::LocalRect() const {
    const Vector2 size = Size();
    return {-pivot * size, size};
}

Rect Transform::RectInParent() const {
    return {ParentSize() * anchorMin + OffsetMin(), Size()};
}

std::array<Vector3, 4> Transform::WorldCorners() const {
    const Matrix4 toWorld = LocalToWorld();
    const Rect rect = LocalRect();
    const auto corner = [&](float x, float y) { return TransformPoint(toWorld, Vector3(rect.At({x, y}), 0)); };
    return {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
}

void Transform::SetDriver(const TransformDriver* value) {
    Resize([&] { driver = value; });
}

void Transform::NotifyResized() {
    // The cast relies on the private constructor, which is open only to SceneObject.
    static_cast<SceneObject&>(*this).NotifyOwnResize();
}

} // namespace Quarrow::Runtime
