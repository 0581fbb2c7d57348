/*
 * Places rects relative to their parents and runs a coroutine that animates one inset. The
 * functions that take a parent attach the object first, because insets and filling refer to the
 * parent it has at that moment.
 */
#include "ui/widgets/layout/RectTransformExtensions.h"

#include "app/time/CoroutineUtil.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa::RectTransformExtensions {

namespace {

/// Its size from that edge to the opposite one.
float SizeFrom(const SceneObject& rect, Edge edge) {
    return edge == Edge::Left || edge == Edge::Right ? GetWidth(rect) : GetHeight(rect);
}

} // namespace

Rect GetRectInWorldSpace(const SceneObject& rect) {
    return {Vector2(rect.WorldCorners()[0]), rect.Size() * Vector2(rect.Scale())};
}

float GetInsetFromParentEdge(const Ref<SceneObject>& rect, Edge edge) {
    return rect && rect->Parent() ? rect->Inset(edge) : 0;
}

void SetInsetAndSize(SceneObject& rect, float leftInset, float topInset, float width, float height) {
    rect.SetInsetAndSize(Edge::Left, leftInset, width);
    rect.SetInsetAndSize(Edge::Top, topInset, height);
}

void SetInsetAndSizePercentFromParentEdge(SceneObject& rect, Edge edge, float inset, float sizePercent) {
    // With a parent 400 wide, the left edge and a share of 0.25, the width becomes 100.
    if (const Ref<SceneObject> parent = rect.Parent())
        rect.SetInsetAndSize(edge, inset, sizePercent * SizeFrom(*parent, edge));
}

void SetParentAndInsetAndSize(SceneObject& rect, Ref<SceneObject> parent, float leftInset, float topInset, float width,
                              float height) {
    rect.SetParent(parent);
    SetInsetAndSize(rect, leftInset, topInset, width, height);
}

void SetParentAndFill(SceneObject& rect, Ref<SceneObject> parent) {
    rect.SetParent(parent);
    rect.StretchToFill();
}

void SetParentAndCenter(SceneObject& rect, Ref<SceneObject> parent) {
    // The size is read before the parent and the anchors change and written back last, so neither
    // change can alter it.
    const Vector2 size = rect.Size(), middle(0.5f);
    rect.SetParent(parent);
    rect.SetAnchors(middle, middle);
    rect.SetPivot(middle);
    rect.SetAnchoredPosition({});
    rect.SetSize(size);
}

Routine MoveFromParentEdge(Ref<SceneObject> rect, Edge edge, float insetFrom, float insetTo, float duration,
                           float delay, bool objectActive, PennerEasingFunctionType easing, bool useUnscaledTime) {
    // Measured once, before the delay; each step of the slide sets this same size. The rect must
    // not be null.
    const float size = SizeFrom(*rect, edge);
    if (useUnscaledTime)
        co_await CoroutineUtil::WaitForSeconds(delay);
    else if (delay > 0)
        co_await Seconds(delay);

    rect->SetActive(true);
    const auto ease = PennerEasingFunctions::GetFunction(easing);
    // The start and the steps have to read the same clock, or the elapsed time would be
    // meaningless.
    const auto now = useUnscaledTime ? Time::UnscaledNow : Time::Now;
    // With a duration of 0 the body doesn't run, so nothing is divided by zero and the object goes
    // straight to its final inset.
    for (const double start = now(); now() - start < duration;) {
        // The easing works on a duration of 1: after 0.3 of 0.6 seconds it gets 0.5 and returns
        // the share of the way to cover.
        rect->SetInsetAndSize(edge, Lerp(insetFrom, insetTo, ease(float(now() - start) / duration, 0, 1, 1)), size);
        co_await NextFrame();
    }
    // The loop ends without a step at the full duration, so the final inset is set here.
    rect->SetInsetAndSize(edge, insetTo, size);
    if (rect->IsActive() != objectActive)
        rect->SetActive(objectActive);
}

} // namespace Quarrow::Vexa::RectTransformExtensions
