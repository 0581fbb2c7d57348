/*
 * Shows the instructions in a scroll view, and returns the player to the place they had reached.
 * The view stores the position when Back is clicked, and the controller has it restored at the
 * next start.
 */
#include "ui/screens/home/UIHowToPlayController.h"

#include "runtime/canvas/Layout.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UIHowToPlayView> registeredUIHowToPlayController;

void UIHowToPlayView::Fields(FieldList& f) {
    f("backButton", &UIHowToPlayView::backButton)("scrollRect", &UIHowToPlayView::scrollRect);
}

void UIHowToPlayView::Initialize() {
    backButton->OnClick.Add(this, &UIHowToPlayView::OnClickBackHandler);
}

void UIHowToPlayView::Setup() {
    // A normalized position depends on the height of the content, so the layout comes first.
    Layout::RebuildNow(Object());
    scrollRect->SetNormalizedPosition(Vertical, verticalNormalizedPosition);
}

void UIHowToPlayView::OnClickBackHandler() {
    // A position dragged past the end, such as 1.05, is kept as 1. It is read before the event,
    // which leaves the screen.
    verticalNormalizedPosition = std::clamp(scrollRect->NormalizedPosition(Vertical), 0.0f, 1.0f);
    OnClickBack();
}

void UIHowToPlayController::OnShowStart() {
    UIController::OnShowStart();
    Listen(View()->OnClickBack, &UIHowToPlayController::GoBackClicked);
    View()->Setup();
}

void UIHowToPlayController::GoBackClicked() {
    ShowHomeScreen();
}

} // namespace Quarrow::Vexa
