#include "ui/screens/inbox/UIInboxController.h"

#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UIInboxView> registeredUIInboxView;

void UIInboxView::Fields(FieldList& f) {
    f("backButton", &UIInboxView::backButton);
}

void UIInboxView::Initialize() {
    Relay(backButton, OnClickBack);
}

void UIInboxController::OnShowEnd() {
    Listen(View()->OnClickBack, ShowHomeScreen);
}

} // namespace Quarrow::Vexa
