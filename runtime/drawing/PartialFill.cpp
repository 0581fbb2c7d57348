/*
 * Trims a finished mesh to the share of its picture that shows: straight fills are cut by a half
 * plane, round ones by a sector around the centre.
 */
#include "runtime/drawing/PartialFill.h"

#include "runtime/drawing/SmoothShapes.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

void PartialFill::Fields(FieldList& f) {
    f("fill", &PartialFill::fill)("fillAmount", &PartialFill::fillAmount)("fillStart", &PartialFill::fillStart);
}

void PartialFill::CutToFill(Mesh& mesh, const Rect& rect, Vector2 pixel) const {
    if (fillAmount >= 1)
        return;
    const auto fillTowards = [&](Vector2 direction) {
        // The edge lies `fillAmount` of the way along the direction. For 0.4 from the left, x is
        // 0.5 + 1 * (0.4 - 0.5) = 0.4 of the width, and the opposite direction marks the side that
        // stays.
        CutTo(mesh, HalfPlane{rect.At(0.5f + direction * (fillAmount - 0.5f)), -direction}, pixel);
    };
    switch (fill) {
    case ImageFill::Whole:
        return;
    case ImageFill::FromLeft:
        return fillTowards({1, 0});
    case ImageFill::FromRight:
        return fillTowards({-1, 0});
    case ImageFill::FromBottom:
        return fillTowards({0, 1});
    case ImageFill::FromTop:
        return fillTowards({0, -1});
    case ImageFill::Clockwise:
        return CutToSector(mesh, rect.Center(), fillStart, 360 * fillAmount, pixel);
    case ImageFill::CounterClockwise:
        return CutToSector(mesh, rect.Center(), fillStart, -360 * fillAmount, pixel);
    }
}

} // namespace Quarrow::Runtime
