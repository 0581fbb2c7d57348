// Moves one edge of its rect by a safe-area inset, once, when it is created. Two of them keep a panel clear of both
// ends:
//
//     <Object name="Safe" anchors="fill">
//       <SafeAreaRectTransform/> <SafeAreaRectTransform safeAreaEdge="Bottom" rectEdge="Bottom" envelope="true"/>
#pragma once

#include "ui/widgets/layout/SafeAreaUtil.h"

namespace Quarrow::Vexa {

/// The component overwrites the edge's offset from its anchor, so margins belong on an object inside.
class SafeAreaRectTransform : public Component {
public:
    /// Which inset is read, and which edge is moved.
    SafeAreaEdge safeAreaEdge = SafeAreaEdge::Top, rectEdge = SafeAreaEdge::Top;
    /// Whether the edge moves up rather than down.
    bool envelope = false;

    static void Fields(FieldList& f);

protected:
    void OnCreate() override;
};

} // namespace Quarrow::Vexa
