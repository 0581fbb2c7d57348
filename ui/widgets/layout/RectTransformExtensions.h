// Measures and places the rects of objects, and slides them in from an edge. An inset counts from the parent's edge
// inward.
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
/// From the parent's lower left corner.
inline Rect GetRectInParentSpace(const SceneObject& rect) {
    return rect.RectInParent();
}
/// From its lower left corner, as if it weren't turned.
Rect GetRectInWorldSpace(const SceneObject& rect);
/// 0 without the object or its parent.
float GetInsetFromParentEdge(const Ref<SceneObject>& rect, Edge edge);

inline void SetDimensionsWithCurrentAnchors(SceneObject& rect, float width, float height) {
    rect.SetSize({width, height});
}
void SetInsetAndSize(SceneObject& rect, float leftInset, float topInset, float width, float height);
/// 1 is as large as the parent. Does nothing without one.
void SetInsetAndSizePercentFromParentEdge(SceneObject& rect, Edge edge, float inset, float sizePercent);

void SetParentAndInsetAndSize(SceneObject& rect, Ref<SceneObject> parent, float leftInset, float topInset, float width,
                              float height);
void SetParentAndFill(SceneObject& rect, Ref<SceneObject> parent);
/// It keeps its size.
void SetParentAndCenter(SceneObject& rect, Ref<SceneObject> parent);

/// After the delay it switches the object on and slides it; in the end it is on or off as `objectActive` says.
Routine MoveFromParentEdge(Ref<SceneObject> rect, Edge edge, float insetFrom, float insetTo, float duration,
                           float delay, bool objectActive, PennerEasingFunctionType easing, bool useUnscaledTime);

} // namespace Quarrow::Vexa::RectTransformExtensions
