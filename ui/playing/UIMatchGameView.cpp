/*
 * Adapts the gameplay view to a match that real time governs: the countdown runs unscaled, and the
 * view doesn't wait for focus.
 */
#include "ui/playing/UIMatchGameView.h"

#include "runtime/controls/Button.h"
#include "runtime/motion/AnimationPlayer.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"
#include "ui/widgets/LoadingWidgetController.h"

namespace Quarrow::Vexa {

namespace {
constexpr float othersFinishingDelay = 1.5f;
}

void UIMatchGameView::Fields(FieldList& f) {
    UIGameplayView::Fields(f);
    f("pauseButton", &UIMatchGameView::pauseButton);
    f("connectivityIndicatorWidget", &UIMatchGameView::connectivityIndicatorWidget);
    f("othersFinishing", &UIMatchGameView::othersFinishing);
}

void UIMatchGameView::Initialize() {
    UIGameplayView::Initialize();
    waitsForFocus = false; // the other players don't wait either
    countDownAnimation->unscaled = true;
}

// The message about the others goes first, while the widget can still be reached, so that one
// still waiting out its delay doesn't appear over a view that is being disposed of.
void UIMatchGameView::Dispose() {
    ToggleOthersFinishing(false);
    UIGameplayView::Dispose();
}

void UIMatchGameView::ToggleOthersFinishing(bool isOn) {
    if (isOn)
        othersFinishing->ShowWidget(othersFinishingDelay);
    else
        othersFinishing->HideWidget(0);
}

void UIMatchGameView::TogglePauseButton(bool isOn) {
    if (pauseButton)
        pauseButton->Object().SetActive(isOn);
}

void UIMatchGameView::ShowCountDown(Action onFinish) {
    // The base call comes first because it starts the animation whose tween the next line then
    // changes.
    UIGameplayView::ShowCountDown(std::move(onFinish));
    animationTween.Unscaled(); // a stall doesn't put off the match either
}

} // namespace Quarrow::Vexa
