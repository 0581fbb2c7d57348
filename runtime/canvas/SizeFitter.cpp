/*
 * Sizes an object along one axis to its measured minimum or wanted size. Arrange sets only what
 * DrivenSize returns, so an axis whose fit is Nothing is neither measured nor changed.
 */
#include "runtime/canvas/SizeFitter.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

const Registered<SizeFitter> registeredSizeFitter;

void SizeFitter::Fields(FieldList& f) {
    f("width", &SizeFitter::width)("height", &SizeFitter::height);
}

void SizeFitter::Arrange(Axis axis) {
    if (const std::optional<float> size = DrivenSize(axis))
        Object().SetSize(axis, *size);
}

std::optional<float> SizeFitter::DrivenSize(Axis axis) {
    if (Fit(axis) == FitTo::Nothing)
        return {};
    const MeasuredSizes sizes = Layout::Measure(Object(), axis);
    return Fit(axis) == FitTo::Min ? sizes.min.value : sizes.Wanted();
}

} // namespace Quarrow::Runtime
