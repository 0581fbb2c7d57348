// Makes a rect as large as its text, image or group wants to be. It grows about its pivot:
//
//     <Object name="Content" anchors="top-fill"> <VerticalLayoutGroup/> <SizeFitter height="preferred"/> ...
#pragma once

#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Runtime {

enum class FitTo { Nothing, Min, Preferred };

class SizeFitter : public LayoutComponent, public ILayoutController {
public:
    /// Template fields: width, height
    static void Fields(FieldList& f);

    FitTo Fit(Axis axis) const { return axis == Horizontal ? width : height; }

    void Arrange(Axis axis) override;
    std::optional<float> DrivenSize(Axis axis) override;

private:
    FitTo width = FitTo::Nothing, height = FitTo::Nothing;
};

} // namespace Quarrow::Runtime
