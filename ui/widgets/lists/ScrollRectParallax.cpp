/*
 * Places an object in a scroll view's content anew in each late update, from how far the content
 * has moved against the view's edge, so that it follows a share of the movement.
 */
#include "ui/widgets/lists/ScrollRectParallax.h"

#include "runtime/canvas/LayoutElement.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<ScrollRectParallax> registeredScrollRectParallax;

void ScrollRectParallax::Fields(FieldList& f) {
    f("parallaxFactor", &ScrollRectParallax::parallaxFactor)("edge", &ScrollRectParallax::edge);
    f("percentFromEdge", &ScrollRectParallax::percentFromEdge)("scrollRect", &ScrollRectParallax::scrollRect);
}

void ScrollRectParallax::LateUpdate() {
    if (!scrollRect)
        return;
    const Axis axis = edge == Edge::Left || edge == Edge::Right ? Horizontal : Vertical;
    const bool isLowerEdge = edge == Edge::Left || edge == Edge::Bottom;
    const SceneObject& content = *scrollRect->content;
    const float contentSize = content.Size()[axis];
    if (scrollRect->Object().Size()[axis] >= contentSize)
        return;
    const float size = Object().GetComponent<LayoutElement>()->PreferredSize()[axis];
    const float pivot = Object().Pivot()[axis], pivotFromEdge = (isLowerEdge ? pivot : 1 - pivot) * size;
    // With a factor of 0.4 and content scrolled 100 past the left edge, the content's inset is
    // -100. The object's inset grows by 60, and 40 of the movement remain to be seen.
    const float inset = contentSize * percentFromEdge - content.Inset(edge) * (1 - parallaxFactor) - pivotFromEdge;
    Object().SetInsetAndSize(edge, inset, size);
}

} // namespace Quarrow::Vexa
