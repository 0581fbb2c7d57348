/*
 * Scales the content evenly, by the smaller of the two ratios, so that neither side sticks out.
 */
#include "ui/widgets/layout/FitContent.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<FitContent> registeredFitContent;

void FitContent::Fields(FieldList& f) {
    f("content", &FitContent::content);
}

void FitContent::Arrange(Axis axis) {
    if (axis == Horizontal)
        return; // the height isn't known yet
    // An object of 512 x 624 around content of 256 x 416 has the ratios 2 and 1.5, so the scale is
    // 1.5.
    const Vector2 ratio = Object().Size() / content->Size();
    content->SetLocalScale(Vector3(std::min(ratio.x, ratio.y)));
}

} // namespace Quarrow::Vexa
