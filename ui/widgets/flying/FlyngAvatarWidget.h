// A player's portrait that flies once across an area, from right to left.
#pragma once

#include "runtime/canvas/CanvasGroup.h"
#include "runtime/motion/Curve.h"
#include "ui/widgets/AvatarWidget.h"

namespace Quarrow::Vexa {

class FlyngAvatarWidget : public AvatarWidget {
public:
    /// Over the flight, from 0 to 1.
    Curve alphaAnimationCurve;
    /// The portrait sways up and down by their product.
    float verticalAmplitude = 25, speed = 3;

    static void Fields(FieldList& f);

    /// Moves the widget below the area, whose pivot must be its lower left corner. It flies along the upper edge.
    void PlayAnimation(Ref<SceneObject> animationBoundaries, float animationTime,
                       std::function<void(FlyngAvatarWidget&)> onFinish);
    /// Leaves the widget where it is, and calls nobody.
    void StopAnimation() { StopRoutines(); }

private:
    void OnCreate() override { canvasGroup = Object().GetOrAddComponent<CanvasGroup>(); }

    Ref<CanvasGroup> canvasGroup;
};

} // namespace Quarrow::Vexa
