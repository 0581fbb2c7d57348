// The form with which the player claims a prize: two addresses, which go to the help desk as a ticket.
//
//     <TemplateInboxForm submitButton="#Send" submitButtonDisabled="#CannotSend" formContainer="#Form" .../>
#pragma once

#include "app/views/popups/UIBasicPopupController.h"
#include "protocol/profile.h"
#include "runtime/controls/InputField.h"
#include "runtime/device/WebRequest.h"
#include "runtime/text/Text.h"
#include "ui/templates/TemplateAssetView.h"
#include "ui/widgets/ShareButtonWidget.h"

namespace Quarrow::Vexa {

/// What was typed stays until the help desk has taken it.
class TemplateInboxForm : public TemplateAssetElement<Profile::InboxMessage> {
public:
    static const Config::LocalizedString FORM_ERROR_POPUP_TITLE, FORM_ERROR_POPUP_BODY;

    static void Fields(FieldList& f);
    void Setup(const Profile::InboxMessage* model, Ref<IAssetLoader> loader, TemplateSource& view) override;

private:
    using Marks = std::vector<Ref<SceneObject>>;

    void OnCreate() override;
    void OnDisable() override;
    void Watch(InputField& input, bool& isValid, const Marks& validUI, const Marks& errorUI);
    void SetActiveSubmitButton(bool value);
    void ShowCompleted(bool completed);
    void OnSubmitClicked();
    Routine PostTicket(std::string url, std::string payload);
    void TellFailure(const WebRequest& request);
    void OnTicketTaken();

    Ref<Button> submitButton;
    Ref<SceneObject> submitButtonDisabled, formContainer, formCompletedContainer;
    Ref<SceneObject> noHelpDeskUI; // optional; tells that nothing can be sent, because no help desk is configured
    Ref<Text> privacyPolicyText;   // has {0} for the address of the policy
    Ref<InputField> emailInput, paypalInput;
    Marks validEmailUI, errorEmailUI, validPaypalUI, errorPaypalUI;
    Ref<ShareButtonWidget> shareButtonWidget; // optional

    bool isEmailValid = false, isPaypalValid = false;
    Profile::InboxMessage inboxMessage;
    Ref<UIBasicPopupController> loadingPopup;
};

} // namespace Quarrow::Vexa
