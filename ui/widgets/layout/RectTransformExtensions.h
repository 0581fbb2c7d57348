// Measures and places the rects of objects, and slides them in from an edge. An inset is measured from the parent's
// edge inward.
#pragma once

#include "app/Names.h"
#include "app/util/PennerEasingFunctions.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::RectTransformExtensions {

inline Vector2 GetSize(const SceneObject& rect) {
    return rect.Size();
}
inline float GetWidth(const SceneObject& rect) {
    return rect.Size().x;
}
inline float GetHeight(const SceneObject& rect) {
    return rect.Size().y;
}
inline Vector3 GetCenterLocalPosition(const SceneObject& rect) {
    return {rect.LocalRect().Center(), 0};
}
inline Vector3 GetCenterWorldPosition(const SceneObject& rect) {
    return rect.ToWorld(GetCenterLocalPosition(rect));
}
/// The rect, relative to the parent's lower left corner.
inline Rect GetRectInParentSpace(const SceneObject& rect) {
    return rect.RectInParent();
}
/// The rect in the world, from its lower left corner and without its rotation.
Rect GetRectInWorldSpace(const SceneObject& rect);
/// Returns 0 if the object or its parent is null.
float GetInsetFromParentEdge(const Ref<SceneObject>& rect, Edge edge);

inline void SetDimensionsWithCurrentAnchors(SceneObject& rect, float width, float height) {
    rect.SetSize({width, height});
}
void SetInsetAndSize(SceneObject& rect, float leftInset, float topInset, float width, float height);
/// A size of 1 is that of the parent. Does nothing without a parent.
void SetInsetAndSizePercentFromParentEdge(SceneObject& rect, Edge edge, float inset, float sizePercent);

void SetParentAndInsetAndSize(SceneObject& rect, Ref<SceneObject> parent, float leftInset, float topInset, float width,
                              float height);
void SetParentAndFill(SceneObject& rect, Ref<SceneObject> parent);
/// The object keeps its size.
void SetParentAndCenter(SceneObject& rect, Ref<SceneObject> parent);

/// Activates the object after the delay and slides it. At the end, `objectActive` decides whether the object stays
/// active.
Routine MoveFromParentEdge(Ref<SceneObject> rect, Edge edge, float insetFrom, float insetTo, float duration,
                           float delay, bool objectActive, PennerEasingFunctionType easing, bool useUnscaledTime);

} // namespace Quarrow::Vexa::RectTransformExtensions
