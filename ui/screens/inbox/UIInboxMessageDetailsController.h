// The screen with one whole message, in the look that the configuration has for it. It marks the message as read.
#pragma once

#include "app/views/UIController.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "protocol/profile.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIBaseTransition;

class UIInboxMessageDetailsModel : public UIModel {
public:
    explicit UIInboxMessageDetailsModel(Profile::InboxMessage message)
        : UIModel(ViewModelID::UIInboxMessageDetailsView), InboxMessage(std::move(message)) {}

    Profile::InboxMessage InboxMessage;
};

class UIInboxMessageDetailsView : public UIView {
public:
    Event<> OnClickBack;

    static void Fields(FieldList& f);

    void StartSetup(const Profile::InboxMessage& targetMessage, Ref<IAssetLoader> loader);
    /// Makes the full message and brings it in.
    void FinishSetup();
    void Teardown();

private:
    void Initialize() override;
    void SetupContent();

    Ref<Button> backButton;
    Ref<SceneObject> detailsContainer;
    Ref<UIBaseTransition> detailsTransition;
    Profile::InboxMessage inboxMessage;
    Ref<IAssetLoader> assetLoader;
    Ref<SceneObject> messageDetailsObject;
};

class UIInboxMessageDetailsController : public UIController<UIInboxMessageDetailsView, UIInboxMessageDetailsModel> {
public:
    /// Returns to the list, once the server has noted that the message is read, or after some seconds.
    void GoBackClicked();

private:
    ViewAssets GetRequestedAssets() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;
    void OnHideEnd() override;

    void SubscribeToView();
    Routine WaitForReadResponse();

    bool waitForReadResponse = false;
    Ref<UIBasicPopupController> loadingPopup;
};

} // namespace Quarrow::Vexa
