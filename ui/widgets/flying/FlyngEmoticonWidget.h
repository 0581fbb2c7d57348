// A reaction that rises once from one height to another, and sways more and more.
#pragma once

#include "runtime/motion/Curve.h"
#include "ui/playing/EmoticonWidget.h"

namespace Quarrow::Vexa {

class FlyngEmoticonWidget : public EmoticonWidget {
public:
    /// The sway at the start and at the end of the flight, which `speed` multiplies.
    float initialAmplitude = 8, finalAmplitude = 20, speed = 3;
    /// Over the flight, from 0 to 1.
    Curve alphaAnimationCurve, scaleAnimationCurve;
    /// Each flight has a random size between these, and one of the colours.
    float minScale = 0.5f, maxScale = 1;
    std::vector<Color> colorPicker;

    static void Fields(FieldList& f);

    /// The positions are in world space. Only the height of the second counts. The widget must lie below the area of
    /// its flight already.
    void PlayAnimation(Vector3 fromPosition, Vector3 toPosition, float animationTime,
                       std::function<void(FlyngEmoticonWidget&)> onFinish);
    /// Leaves the widget where it is, and calls nobody.
    void StopAnimation() { StopRoutines(); }

private:
    void OnCreate() override { image = Object().GetComponent<Image>(); }

    Ref<Image> image;
};

} // namespace Quarrow::Vexa
