/*
 * Clears the end-of-transition flag whenever a showing starts and sets it when the transition is
 * over, so a popup that is shown again doesn't report the state left from last time.
 */
#include "ui/screens/first-run/UILoadingController.h"

#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

const Registered<UILoadingView> registeredUILoadingController;

void UILoadingView::Fields(FieldList& f) {
    f("loadingText", &UILoadingView::loadingText);
}

void UILoadingView::ShowLoading() {
    loadingText->color.a = 0;
    Log::Info("Playing Loading Animation");
}

void UILoadingController::OnShowStart() {
    UIController::OnShowStart();
    transitionAnimationFinish = false;
    View()->ShowLoading();
}

void UILoadingController::OnShowEnd() {
    UIController::OnShowEnd();
    transitionAnimationFinish = true;
}

} // namespace Quarrow::Vexa
