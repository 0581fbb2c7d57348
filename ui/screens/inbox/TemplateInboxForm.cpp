/*
 * Takes a prize claim from typing to the help desk's answer. Edits update the validity flags, the
 * marks and the submit button; submitting starts a routine that posts the ticket and ends in
 * TellFailure or OnTicketTaken. A ticket that was taken is noted in the preferences until the
 * server confirms it, and Setup looks for that note. Setup has to come before a submit, because it
 * supplies the message that the ticket is about.
 */
#include "ui/screens/inbox/TemplateInboxForm.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/util/Util.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/Deployment.h"
#include "backend/ProgressWatch.h"
#include "backend/requests/IServerConnection.h"
#include "config/LocalizedText.h"
#include "runtime/device/Preferences.h"
#include "ui/screens/inbox/EmailAddress.h"
#include "ui/screens/inbox/PrizeClaimTicket.h"

namespace Quarrow::Vexa {

const Config::LocalizedString TemplateInboxForm::FORM_ERROR_POPUP_TITLE =
    Config::Create("FORM_ERROR_POPUP_TITLE", "Trouble Submitting Form"),
                              TemplateInboxForm::FORM_ERROR_POPUP_BODY =
                                  Config::Create("FORM_ERROR_POPUP_BODY", "Please try again.");

namespace {

const Registered<TemplateInboxForm> registeredTemplateInboxForm;

/// Stored from the help desk's answer until the server knows of it. Meanwhile the messages that it sends don't tell.
std::string ClaimKey(const Profile::InboxMessage& message) {
    return "ClaimedPrize." + message.inboxMessageId;
}

// The key is stored before the request goes out and deleted only in its callback. If the game ends
// in between, the key is still there, and the next Setup for this message sends the request again.
// The callback holds a copy of the key and nothing of the form, so it works after the form is
// gone.
void TellServerOfClaim(const Profile::InboxMessage& message) {
    const std::string key = ClaimKey(message);
    Preferences::SetInt(key, 1);
    App().ServerConnection()->RequestCompleteInboxForm(message.inboxMessageId, [key] { Preferences::Delete(key); });
}

const ZendeskSettings& HelpDesk() {
    return Deployment::Current().helpDesk;
}

void Show(const std::vector<Ref<SceneObject>>& marks, bool shown) {
    for (const Ref<SceneObject>& mark : marks)
        mark->SetActive(shown);
}

} // namespace

// The strings are the attribute names that the markup uses, so renaming one also means changing
// the templates.
void TemplateInboxForm::Fields(FieldList& f) {
    using Form = TemplateInboxForm;
    f("submitButton", &Form::submitButton)("submitButtonDisabled", &Form::submitButtonDisabled);
    f("formContainer", &Form::formContainer)("formCompletedContainer", &Form::formCompletedContainer);
    f("noHelpDeskUI", &Form::noHelpDeskUI)("privacyPolicyText", &Form::privacyPolicyText);
    f("emailInput", &Form::emailInput)("validEmailUI", &Form::validEmailUI)("errorEmailUI", &Form::errorEmailUI);
    f("paypalInput", &Form::paypalInput)("validPaypalUI", &Form::validPaypalUI)("errorPaypalUI", &Form::errorPaypalUI);
    f("shareButtonWidget", &Form::shareButtonWidget);
}

void TemplateInboxForm::OnCreate() {
    submitButton->OnClick.Add(this, &TemplateInboxForm::OnSubmitClicked);
    Watch(*emailInput, isEmailValid, validEmailUI, errorEmailUI);
    Watch(*paypalInput, isPaypalValid, validPaypalUI, errorPaypalUI);
    // The caret stays where an address isn't complete yet.
    emailInput->OnSubmit.Add(this, [this](const std::string&) { (isEmailValid ? paypalInput : emailInput)->Focus(); });
    // Submitting from the keyboard takes the same path as pressing the button. If the PayPal
    // address is valid here, the other one must be the invalid one, so the caret goes there.
    paypalInput->OnSubmit.Add(this, [this](const std::string&) {
        if (isEmailValid && isPaypalValid)
            submitButton->Click();
        else
            (isPaypalValid ? emailInput : paypalInput)->Focus();
    });
}

// The handlers keep references to the flag and both lists of marks, so these have to live as long
// as the form does. Pass members, not locals.
void TemplateInboxForm::Watch(InputField& input, bool& isValid, const Marks& validUI, const Marks& errorUI) {
    // An address that isn't complete yet is no error while the player types, and an empty field never is one: keys lead
    // through it.
    const auto check = [this, &isValid, &validUI, &errorUI](const std::string& text, bool isTyping) {
        isValid = IsEmailAddress(text);
        Show(validUI, isValid);
        Show(errorUI, !isValid && !isTyping && !text.empty());
        SetActiveSubmitButton(isEmailValid && isPaypalValid);
    };
    input.OnValueChanged.Add(this, [check](const std::string& text) { check(text, true); });
    input.OnEndEdit.Add(this, [check](const std::string& text) { check(text, false); });
}

void TemplateInboxForm::Setup(const Profile::InboxMessage* model, Ref<IAssetLoader>, TemplateSource&) {
    inboxMessage = model ? *model : Profile::InboxMessage();
    // The button stays off until an edit has been checked and both addresses are valid.
    SetActiveSubmitButton(false);
    if (noHelpDeskUI)
        noHelpDeskUI->SetActive(HelpDesk().POST_URL.empty());
    privacyPolicyText->SetContent(
        Util::Format(privacyPolicyText->Content(), ConfigManager::Active().legalSettings.value().privacyPolicyUrl));
    // A stored key means that the help desk has the ticket but the server hasn't confirmed the
    // claim. The form then counts as completed even if the message says otherwise, which keeps the
    // player from sending a second ticket.
    const bool isClaimed = Preferences::Has(ClaimKey(inboxMessage));
    if (isClaimed)
        TellServerOfClaim(inboxMessage); // again, because the game may have ended in between
    ShowCompleted(isClaimed || inboxMessage.formCompleted.value_or(false));
}

// Exactly one of the two objects is active. Without an address to post to, that is the disabled
// one, even when both inputs are valid.
void TemplateInboxForm::SetActiveSubmitButton(bool value) {
    const bool canSend = value && !HelpDesk().POST_URL.empty();
    submitButton->Object().SetActive(canSend);
    submitButtonDisabled->SetActive(!canSend);
}

void TemplateInboxForm::ShowCompleted(bool completed) {
    formContainer->SetActive(!completed);
    formCompletedContainer->SetActive(completed);
    if (shareButtonWidget)
        shareButtonWidget->InitWidgetOnWinnerInbox(inboxMessage);
}

void TemplateInboxForm::OnSubmitClicked() {
    const ZendeskSettings& helpDesk = HelpDesk();
    // The routine waits for the answer on its own, so the analytics event below is sent for each
    // attempt, including those that fail later.
    StartRoutine(PostTicket(helpDesk.POST_URL,
                            PrizeClaimTicket(helpDesk, inboxMessage, emailInput->Value(), paypalInput->Value())));
    App().Analytics()->SendInboxPrizeClaim(inboxMessage);
}

// Both strings are taken by value because the routine outlives the call that starts it, and the
// payload is a temporary there.
Routine TemplateInboxForm::PostTicket(std::string url, std::string payload) {
    loadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
    const WebRequest request = WebRequest::Post(url, payload, {{"Content-Type", "application/json"}});
    ProgressWatch watch(10);
    co_await Until([&] { return request.IsDone() || watch.HasStalled(request.Progress()); });
    request.Abort(); // if it isn't done
    // Only the error text decides between failure and success, so a request that was aborted for
    // stalling has to carry one to end in TellFailure.
    if (!request.Error().empty())
        co_return TellFailure(request);
    OnTicketTaken();
}

// The form and its inputs are left as they are, so the player can send the same addresses again
// after closing the error popup.
void TemplateInboxForm::TellFailure(const WebRequest& request) {
    App().UIManager()->Dismiss(loadingPopup);
    App().Analytics()->SendClientError("Zendesk API responded with status code " + std::to_string(request.Status()),
                                       request.Error());
    App().ErrorManager()->ErrorPopup(LocalizedValue(FORM_ERROR_POPUP_TITLE), LocalizedValue(FORM_ERROR_POPUP_BODY),
                                     request.Error(), "OK");
}

void TemplateInboxForm::OnTicketTaken() {
    App().UIManager()->Dismiss(loadingPopup);
    TellServerOfClaim(inboxMessage);
    ShowCompleted(true);
}

// The popup can't stay when something else, such as a reset, changes the screen.
void TemplateInboxForm::OnDisable() {
    if (loadingPopup)
        App().UIManager()->Dismiss(loadingPopup);
}

} // namespace Quarrow::Vexa
