/*
 * Flies a portrait across an area by giving Fly a pose that derives alpha and position from the
 * elapsed time. When the flight lands, the widget passes itself to onFinish.
 */
#include "ui/widgets/flying/FlyngAvatarWidget.h"

#include "ui/widgets/flying/Flight.h"

namespace Quarrow::Vexa {

const Registered<FlyngAvatarWidget> registeredFlyngAvatarWidget;

void FlyngAvatarWidget::Fields(FieldList& f) {
    AvatarWidget::Fields(f);
    f("alphaAnimationCurve", &FlyngAvatarWidget::alphaAnimationCurve);
    f("verticalAmplitude", &FlyngAvatarWidget::verticalAmplitude)("speed", &FlyngAvatarWidget::speed);
}

void FlyngAvatarWidget::PlayAnimation(Ref<SceneObject> animationBoundaries, float animationTime,
                                      std::function<void(FlyngAvatarWidget&)> onFinish) {
    Object().SetParent(animationBoundaries);
    const float width = Object().SizeDelta().x;
    // In an area 800 wide, a portrait 100 wide goes from x 700 to x -100.
    const Vector2 start = animationBoundaries->LocalRect().Max() - Vector2(width, 0);
    // Shifts the phase of the sine, so that portraits that start together don't sway in step.
    const float timingOffset = Random::Value() * 10;
    const auto pose = [this, animationTime, width, start, timingOffset](float elapsed) {
        const float progress = elapsed / animationTime;
        canvasGroup->alpha = alphaAnimationCurve(progress);
        // With the default values the sway reaches 25 * 3 = 75 units either way. Here `speed`
        // widens the sway and doesn't quicken it.
        Object().SetLocalPosition({Lerp(start.x, -width, progress),
                                   start.y + std::sin(elapsed + timingOffset) * verticalAmplitude * speed, 0});
    };
    StartRoutine(Fly(animationTime, pose, [this, onFinish = std::move(onFinish)] {
        if (onFinish)
            onFinish(*this);
    }));
}

} // namespace Quarrow::Vexa
