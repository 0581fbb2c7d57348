/*
 * Asks for a rating when the profile says that it is due, and sends the answer to the server.
 * Check opens the popup, and each of its three buttons ends in Answer with one of the three flags
 * set. Answer closes the popup, clears the flag in the local profile and sends the request.
 */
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

/// Held by the popup, and after that by its answer, until the server has taken it and the profile says so.
std::weak_ptr<UIModel> ratingUnderWay;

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
    // Without a player or a rating configuration there is nothing to decide.
    if (!player || !player->rateUsConfig)
        return;
    const Profile::RateUs& rateUs = *player->rateUsConfig;
    if (rateUs.hasRated || rateUs.hasPressedDontAskAgain)
        return L::ClassFormat("Player already rated {0} or has pressed don't ask again {1}", rateUs.hasRated,
                              rateUs.hasPressedDontAskAgain);

    L::ClassFormat("Do we need to show rate us popup to the player? {0}", rateUs.showRateUs);
    // The pointer is weak, so it doesn't keep the model alive itself. It expires when the last
    // holder lets go, and the popup can then open again.
    if (!ratingUnderWay.expired())
        return L::Class("Rate us popup is already open");
    if (rateUs.showRateUs)
        ratingUnderWay =
            App().UIManager()->ShowPopup<UIRateUsPopupController>(ViewModelID::UIRateUsPopupView)->BaseModel();
}

void UIRateUsPopupController::OnShowEnd() {
    Listen(View()->OnAccept, &UIRateUsPopupController::Accept);
    Listen(View()->OnMaybeLater, &UIRateUsPopupController::MaybeLater);
    Listen(View()->OnDontRemindMe, &UIRateUsPopupController::DontRemindMe);
}

void UIRateUsPopupController::Answer(bool rate, bool maybeLater, bool dontRemindMe) {
    Close();
    // Taken by reference, so that the change reaches the profile and not a copy.
    if (auto& rateUs = ProfileManager::Player()->rateUsConfig)
        rateUs->showRateUs = false; // even if the server never hears the answer
    // The callback never reads held. Capturing it keeps the model alive while the request is
    // pending, which stops Check from opening a second popup. The store opens from here, not at
    // the click.
    App().ServerConnection()->RequestUpdateRateUs(rate, maybeLater, dontRemindMe, [rate, held = BaseModel()] {
        if (rate)
            OpenStorePage();
    });
}

} // namespace Quarrow::Vexa
