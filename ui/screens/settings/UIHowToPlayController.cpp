/*
 * Shows a page that scrolls, and remembers its position between visits. A click on the back button
 * stores the position in the view before the event reaches the controller, which then opens the
 * settings. Setup restores it at the next start, for as long as the view object lives.
 */
#include "ui/screens/settings/UIHowToPlayController.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "runtime/canvas/Layout.h"
#include "ui/screens/settings/UISettingsController.h"

namespace Quarrow::Vexa {

const Registered<UIHowToPlayView> registeredUIHowToPlayController;

void UIHowToPlayView::Fields(FieldList& f) {
    f("backButton", &UIHowToPlayView::backButton)("scrollRect", &UIHowToPlayView::scrollRect);
}

void UIHowToPlayView::Initialize() {
    backButton->OnClick.Add(this, &UIHowToPlayView::OnClickBackHandler);
}

void UIHowToPlayView::Setup() {
    // The layout must have its final height first, because a normalized position is relative to
    // that height.
    Layout::RebuildNow(Object());
    scrollRect->SetNormalizedPosition(Vertical, verticalNormalizedPosition);
}

void UIHowToPlayView::OnClickBackHandler() {
    // A page that is dragged past its end can report a value outside the range: 1.04 is stored as
    // 1.
    verticalNormalizedPosition = std::clamp(scrollRect->NormalizedPosition(Vertical), 0.0f, 1.0f);
    OnClickBack();
}

void UIHowToPlayController::OnShowStart() {
    UIController::OnShowStart();
    Listen(View()->OnClickBack, &UIHowToPlayController::GoBackClicked);
    View()->Setup();
}

void UIHowToPlayController::GoBackClicked() {
    App().UIManager()->ShowScreen<UISettingsController>(ViewModelID::UISettingsView);
}

} // namespace Quarrow::Vexa
