/*
 * On creation, reads one safe-area inset and writes it as the vertical offset of the rect's top or
 * bottom edge, keeping the horizontal offset.
 */
#include "ui/widgets/layout/SafeAreaRectTransform.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<SafeAreaRectTransform> registeredSafeAreaRectTransform;

void SafeAreaRectTransform::Fields(FieldList& f) {
    f("safeAreaEdge", &SafeAreaRectTransform::safeAreaEdge)("rectEdge", &SafeAreaRectTransform::rectEdge);
    f("envelope", &SafeAreaRectTransform::envelope);
}

void SafeAreaRectTransform::OnCreate() {
    // An inset of 40 becomes -40, which lowers the edge, or 40 with envelope, which raises it.
    const float inset = SafeAreaUtil::GetInset(safeAreaEdge), offset = envelope ? inset : -inset;
    if (rectEdge == SafeAreaEdge::Bottom)
        Object().SetOffsetMin({Object().OffsetMin().x, offset});
    else
        Object().SetOffsetMax({Object().OffsetMax().x, offset});
}

} // namespace Quarrow::Vexa
