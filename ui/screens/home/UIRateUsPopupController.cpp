#include "ui/screens/home/UIRateUsPopupController.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIRateUsPopupView> registeredUIRateUsPopupView;

void OpenStorePage() {
    Host::Current().OpenUrl(ConfigManager::Active().settings->androidStoreUrl);
}

} // namespace

void UIRateUsPopupView::Fields(FieldList& f) {
    f("AcceptButton", &UIRateUsPopupView::AcceptButton)("DontRemindMeButton", &UIRateUsPopupView::DontRemindMeButton);
    f("MaybeLaterButton", &UIRateUsPopupView::MaybeLaterButton);
}

void UIRateUsPopupView::Initialize() {
    Relay(AcceptButton, OnAccept);
    Relay(DontRemindMeButton, OnDontRemindMe);
    Relay(MaybeLaterButton, OnMaybeLater);
}

void UIRateUsPopupController::Check() {
    const Profile::Player* player = ProfileManager::Player();
    if (!player || !player->rateUsConfig)
        return;
    const Profile::RateUs& rateUs = *player->rateUsConfig;
    if (rateUs.hasRated || rateUs.hasPressedDontAskAgain)
        return L::ClassFormat("Player already rated {0} or has pressed don't ask again {1}", rateUs.hasRated,
                              rateUs.hasPressedDontAskAgain);

    L::ClassFormat("Do we need to show rate us popup to the player? {0}", rateUs.showRateUs);
    UIManager& ui = *App().UIManager();
    if (ui.IsPopupActive<UIRateUsPopupController>())
        L::Class("Rate us popup is already open");
    else if (rateUs.showRateUs)
        ui.ShowPopup<UIRateUsPopupController>(ViewModelID::UIRateUsPopupView);
}

void UIRateUsPopupController::OnShowEnd() {
    Listen(View()->OnAccept, &UIRateUsPopupController::Accept);
    Listen(View()->OnMaybeLater, &UIRateUsPopupController::MaybeLater);
    Listen(View()->OnDontRemindMe, &UIRateUsPopupController::DontRemindMe);
}

void UIRateUsPopupController::Accept() {
    Close();
    App().ServerConnection()->RequestUpdateRateUs(true, false, false, OpenStorePage);
}

void UIRateUsPopupController::MaybeLater() {
    Close();
    App().ServerConnection()->RequestUpdateRateUs(false, true, false);
}

void UIRateUsPopupController::DontRemindMe() {
    Close();
    App().ServerConnection()->RequestUpdateRateUs(false, false, true);
}

} // namespace Quarrow::Vexa
