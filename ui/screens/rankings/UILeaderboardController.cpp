#include "ui/screens/rankings/UILeaderboardController.h"

#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UILeaderboardView> registeredUILeaderboardView;

void UILeaderboardView::Fields(FieldList& f) {
    f("backButton", &UILeaderboardView::backButton);
}

void UILeaderboardView::Initialize() {
    Relay(backButton, OnClickBack);
}

void UILeaderboardController::OnShowEnd() {
    Listen(View()->OnClickBack, ShowHomeScreen);
}

} // namespace Quarrow::Vexa
