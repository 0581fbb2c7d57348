// Lets an object in a scroll view's content move more slowly than the content, as if it were farther away:
//
//     <Object name="Hills">
//       <LayoutElement preferredWidth="400" ignoreLayout="true"/>
//       <ScrollRectParallax scrollRect="#List" edge="left" parallaxFactor=".4"/>
//     </Object>
#pragma once

#include "app/Names.h"
#include "runtime/controls/ScrollView.h"

namespace Quarrow::Vexa {

/// Its object needs a layout element, whose preferred size it gets. Nothing moves while the content can't scroll.
class ScrollRectParallax : public Component {
public:
    /// The share of the content's movement that can be seen. 0 stays in its place, and 1 is a part of the content.
    float parallaxFactor = 0;
    /// Where the object's pivot is at first: on this edge of the content, or a share of the content's size away from
    /// it.
    Edge edge = Edge::Bottom;
    float percentFromEdge = 0;
    Ref<ScrollView> scrollRect;

    static void Fields(FieldList& f);

protected:
    void LateUpdate() override;
};

} // namespace Quarrow::Vexa
