#include "ui/playing/UIMatchGameView.h"

#include "runtime/controls/Button.h"
#include "runtime/motion/AnimationPlayer.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"

namespace Quarrow::Vexa {

void UIMatchGameView::Fields(FieldList& f) {
    UIGameplayView::Fields(f);
    f("pauseButton", &UIMatchGameView::pauseButton);
    f("connectivityIndicatorWidget", &UIMatchGameView::connectivityIndicatorWidget);
}

void UIMatchGameView::Initialize() {
    UIGameplayView::Initialize();
    waitsForFocus = false; // the other players don't wait either
    countDownAnimation->unscaled = true;
}

void UIMatchGameView::TogglePauseButton(bool isOn) {
    if (pauseButton)
        pauseButton->Object().SetActive(isOn);
}

void UIMatchGameView::ShowCountDown(Action onFinish) {
    UIGameplayView::ShowCountDown(std::move(onFinish));
    animationTween.Unscaled(); // a stall doesn't put off the match either
}

} // namespace Quarrow::Vexa
