/*
 * Lets an emoticon rise through the area that is its parent. PlayAnimation picks the colour, size
 * and phase of the sway once, then hands Fly a pose that works out the rest from the elapsed time.
 * When the flight lands, the widget passes itself to onFinish.
 */
#include "ui/widgets/flying/FlyngEmoticonWidget.h"

#include "ui/widgets/flying/Flight.h"

namespace Quarrow::Vexa {

const Registered<FlyngEmoticonWidget> registeredFlyngEmoticonWidget;

void FlyngEmoticonWidget::Fields(FieldList& f) {
    using Self = FlyngEmoticonWidget;
    EmoticonWidget::Fields(f);
    f("initialAmplitude", &Self::initialAmplitude)("finalAmplitude", &Self::finalAmplitude)("speed", &Self::speed);
    f("alphaAnimationCurve", &Self::alphaAnimationCurve)("scaleAnimationCurve", &Self::scaleAnimationCurve);
    f("minScale", &Self::minScale)("maxScale", &Self::maxScale)("colorPicker", &Self::colorPicker);
}

void FlyngEmoticonWidget::PlayAnimation(Vector3 fromPosition, Vector3 toPosition, float animationTime,
                                        std::function<void(FlyngEmoticonWidget&)> onFinish) {
    const SceneObject& area = *Object().Parent();
    // The pose sets local positions, so both world positions are turned into the area's space
    // first.
    const Vector3 start = area.ToLocal(fromPosition);
    const float targetY = area.ToLocal(toPosition).y;
    // At least one colour must be configured, as `at` throws on an empty list.
    const Color color = colorPicker.at(std::size_t(Random::Range(0, int(colorPicker.size()))));
    const float size = Random::Range(minScale, maxScale), timingOffset = Random::Value() * 10;

    const auto pose = [=, this](float elapsed) {
        const float progress = elapsed / animationTime;
        // Halfway through, the default values give Lerp(8, 20, .5) * 3 = 42 units to either side
        // of the start.
        const float sway = Lerp(initialAmplitude, finalAmplitude, progress) * speed;
        const float scale = size * scaleAnimationCurve(progress);
        // The curve's alpha takes the place of the picked colour's own.
        image->color = color.WithAlpha(alphaAnimationCurve(progress));
        Object().SetLocalPosition(
            {start.x + std::sin(elapsed + timingOffset) * sway, Lerp(start.y, targetY, progress), 0});
        Object().SetLocalScale({scale, scale, 1});
    };
    StartRoutine(Fly(animationTime, pose, [this, onFinish = std::move(onFinish)] {
        if (onFinish)
            onFinish(*this);
    }));
}

} // namespace Quarrow::Vexa
