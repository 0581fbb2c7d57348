/*
 * Covers a view while it loads: the shield blocks presses at once, and a spinner joins it only if
 * the load outlasts the spinner delay. Reveal takes the cover away when the view is ready, and
 * BlockPresses can raise the shield again on its own. The tweens are members so that a later call
 * can cancel what an earlier one left running.
 */
#include "app/views/UIScreenLoadingContainer.h"

#include "app/views/UIModel.h"
#include "app/views/transitions/UIAnimationTransition.h"
#include "runtime/canvas/Image.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {
const Registered<UIScreenLoadingContainer> registeredUIScreenLoadingContainer;
/// The dim of a popup comes as fast as the background goes.
constexpr float clearingTime = 0.16f;
} // namespace

void UIScreenLoadingContainer::Fields(FieldList& f) {
    using Self = UIScreenLoadingContainer;
    f("spinner", &Self::spinner)("background", &Self::background)("shield", &Self::shield);
}

void UIScreenLoadingContainer::OnCreate() {
    // The template's alpha is kept, because Reveal fades the background to 0 and the next showing
    // has to start from the original value.
    backgroundAlpha = background->color.a;
    uiAnimationTransition = Object().GetComponent<UIAnimationTransition>();
    uiAnimationTransition->Initialize();
}

void UIScreenLoadingContainer::ShowLoadingContainer(const UIModel& model) {
    HideSpinner();
    BlockPresses();
    // A fade still running from an earlier Reveal would go on lowering the alpha that is restored
    // next.
    clearBackgroundTween.Cancel();
    background->SetAlpha(backgroundAlpha);
    background->Object().SetActive(model.ShowLoadingBackground);
    uiAnimationTransition->PlayTransition(TransitionType::In, {});
    showSpinnerTween = Tween::Delay(spinnerDelay, [this] { spinner->SetActive(true); }).OwnedBy(*this);
}

void UIScreenLoadingContainer::HideSpinner() {
    // Without this, a load that ends after 1 second would still get its spinner at 1.5 seconds.
    showSpinnerTween.Cancel();
    spinner->SetActive(false);
}

void UIScreenLoadingContainer::Reveal() {
    HideSpinner();
    shield->SetActive(false);
    const auto setAlpha = [this](float alpha) { background->SetAlpha(alpha); };
    clearBackgroundTween =
        Tween::Value(backgroundAlpha, 0.0f, clearingTime, setAlpha).Eased(Ease::CubicIn).OwnedBy(*this);
}

void UIScreenLoadingContainer::BlockPresses() {
    shield->MoveToLast();
    shield->SetActive(true);
}

} // namespace Quarrow::Vexa
