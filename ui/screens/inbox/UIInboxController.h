// The screen with the messages that the player has received.
#pragma once

#include "app/views/UIController.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "ui/screens/inbox/UIInboxView.h"

namespace Quarrow::Vexa {

class UIInboxController : public UIController<UIInboxView> {
    ViewAssets GetRequestedAssets() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;
    void OnHideEnd() override;

    void SubscribeToView();
    void MessagePreviewClicked(const Profile::InboxMessage& inboxMessage);
    Routine ReadAll();

    Ref<UIBasicPopupController> loadingPopup;
};

} // namespace Quarrow::Vexa
