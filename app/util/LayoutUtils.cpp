#include "app/util/LayoutUtils.h"

#include "runtime/canvas/Layout.h"

namespace Quarrow::Vexa::LayoutUtils {

namespace {

Rect Measure(SceneObject& rect, MeasuredSizes::Size MeasuredSizes::* kind, bool* dynamicSizing) {
    const MeasuredSizes::Size width = Layout::Measure(rect, Horizontal).*kind;
    const MeasuredSizes::Size height = Layout::Measure(rect, Vertical).*kind;
    if (dynamicSizing)
        *dynamicSizing = width.fromGroup || height.fromGroup;
    return {{}, {width.value, height.value}};
}

} // namespace

Rect GetMinSize(SceneObject& rect, bool* dynamicSizing) {
    return Measure(rect, &MeasuredSizes::min, dynamicSizing);
}

Rect GetPreferredSize(SceneObject& rect, bool* dynamicSizing) {
    return Measure(rect, &MeasuredSizes::preferred, dynamicSizing);
}

Rect GetFlexibleSize(SceneObject& rect, bool* dynamicSizing) {
    return Measure(rect, &MeasuredSizes::flexible, dynamicSizing);
}

} // namespace Quarrow::Vexa::LayoutUtils
