/*
 * Runs a cycle of fading in, staying, fading out and being inactive, in which the end of each
 * timed step starts the next. ShowState can enter at any point: it changes the sprite at once, and
 * the current state decides what happens to the timing.
 */
#include "ui/widgets/UIToggleWidget.h"

#include "app/log/L.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<UIToggleWidget> registeredUIToggleWidget;

void UIToggleWidget::Fields(FieldList& f) {
    f("image", &UIToggleWidget::image)("onSprite", &UIToggleWidget::onSprite)("offSprite", &UIToggleWidget::offSprite);
    f("tweenTime", &UIToggleWidget::tweenTime)("activeDuration", &UIToggleWidget::activeDuration);
    f("tweenFunction", &UIToggleWidget::tweenFunction);
}

void UIToggleWidget::OnCreate() {
    if (!onSprite || !offSprite)
        L::Error("Missing references on ToggleWidget: " + Object().Name());
}

void UIToggleWidget::ShowState(bool active) {
    image->SetSprite(active ? onSprite : offSprite);
    // During a fade-in, only the sprite changes and the running fade goes on. From Inactive or
    // TransitionOut, a new fade-in starts.
    if (state == AnimationState::Active)
        Stay();
    else if (state != AnimationState::TransitionIn)
        TransitionIn();
}

void UIToggleWidget::TransitionIn() {
    state = AnimationState::TransitionIn;
    FadeTo(1, [this] { Stay(); });
}

void UIToggleWidget::Stay() {
    state = AnimationState::Active;
    Tween::Delay(activeDuration, [this] { TransitionOut(); }).Keyed(*this);
}

void UIToggleWidget::TransitionOut() {
    state = AnimationState::TransitionOut;
    FadeTo(0, [this] { state = AnimationState::Inactive; });
}

void UIToggleWidget::FadeTo(float alpha, Action then) {
    // The fade starts from the image's present colour, so a fade-in that interrupts a fade-out at
    // alpha 0.4 rises from 0.4 without a jump. It still takes the full tweenTime.
    Tween::Value(image->color, Color::White().WithAlpha(alpha), tweenTime,
                 [this](Color color) { image->color = color; })
        .Eased(tweenFunction)
        .Keyed(*this)
        .Then(std::move(then));
}

} // namespace Quarrow::Vexa
