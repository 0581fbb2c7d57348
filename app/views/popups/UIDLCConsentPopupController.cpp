/*
 * Asks the player to agree to a download and reports the answer to the model's callbacks and to
 * analytics. The model's texts and toggle value fill the view in OnShowStart, and the controller
 * starts to listen in OnShowEnd. Either button raises the toggle event before its own, so the
 * choice about automatic downloads is passed on before the answer is handled and the popup closes.
 */
#include "app/views/popups/UIDLCConsentPopupController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/log/L.h"

namespace Quarrow::Vexa {

const Registered<UIDLCConsentPopupView> registeredUIDLCConsentPopupController;

// The fixed false leaves the loading background out, so nothing is darkened while this popup
// loads, and no background catches the presses that miss it.
UIDLCConsentPopupModel::UIDLCConsentPopupModel(std::string id, std::string dlcRequesterID, std::string titleString,
                                               std::string bodyString, std::string acceptButtonString,
                                               std::string toggleLabelString, bool autoDownloadBool, Action onAccept,
                                               Action onCancel, std::function<void(bool)> onToggleChange)
    : UIModel(std::move(id), false),
      DLCRequesterID(std::move(dlcRequesterID)),
      TitleString(std::move(titleString)),
      BodyString(std::move(bodyString)),
      AcceptButtonString(std::move(acceptButtonString)),
      ToggleLabelString(std::move(toggleLabelString)),
      AutoDownloadBool(autoDownloadBool),
      OnAccept(std::move(onAccept)),
      OnCancel(std::move(onCancel)),
      OnToggleChange(std::move(onToggleChange)) {}

void UIDLCConsentPopupView::Fields(FieldList& f) {
    using View = UIDLCConsentPopupView;
    f("titleText", &View::titleText)("bodyText", &View::bodyText);
    f("acceptButtonText", &View::acceptButtonText)("toggleLabelText", &View::toggleLabelText);
    f("acceptButton", &View::acceptButton)("closeButton", &View::closeButton);
    f("automaticDownloadToggle", &View::automaticDownloadToggle);
}

void UIDLCConsentPopupView::Initialize() {
    // Unlike Relay, these calls don't check for a missing control, so the template must have both
    // buttons and the toggle.
    acceptButton->OnClick.Add(this, &UIDLCConsentPopupView::AcceptButtonClick);
    closeButton->OnClick.Add(this, &UIDLCConsentPopupView::CloseButtonClick);
    automaticDownloadToggle->OnValueChanged.Add(this, &UIDLCConsentPopupView::ToggleValueChange);
}

void UIDLCConsentPopupView::Setup(std::string_view title, std::string_view body, std::string_view acceptLabel,
                                  std::string_view toggleLabel, bool autoDownload) {
    titleText->Show(title);
    bodyText->Show(body);
    acceptButtonText->Show(acceptLabel);
    toggleLabelText->Show(toggleLabel);
    // The controller starts to listen after this call, in OnShowEnd, so the initial value isn't
    // taken for a choice of the player.
    automaticDownloadToggle->SetOn(autoDownload);
}

void UIDLCConsentPopupView::AcceptButtonClick() {
    // The toggle's position is sent even if the player never touched it. If the model preset it to
    // true and the player just accepts, listeners get true and then the accept event.
    OnToggleChange(automaticDownloadToggle->IsOn());
    OnAccept();
}

void UIDLCConsentPopupView::CloseButtonClick() {
    // Closing turns automatic downloads down whatever the toggle shows: even if it is on,
    // listeners get false.
    OnToggleChange(false);
    OnCancel();
}

void UIDLCConsentPopupController::OnShowStart() {
    const UIDLCConsentPopupModel& model = *Model();
    View()->Setup(model.TitleString, model.BodyString, model.AcceptButtonString, model.ToggleLabelString,
                  model.AutoDownloadBool);
}

void UIDLCConsentPopupController::OnShowEnd() {
    Listen(View()->OnAccept, &UIDLCConsentPopupController::OnClickAcceptHandler);
    Listen(View()->OnCancel, &UIDLCConsentPopupController::OnClickCancelHandler);
    Listen(View()->OnToggleChange, &UIDLCConsentPopupController::OnToggleChangeHandler);
}

void UIDLCConsentPopupController::OnClickAcceptHandler() {
    L::Group(ClassName, "Accept Download");
    // The model is still needed after its callback, for the requester id, so Close comes last.
    Run(Model()->OnAccept);
    App().Analytics()->SendUpdateAccept(Model()->DLCRequesterID);
    Close();
}

void UIDLCConsentPopupController::OnClickCancelHandler() {
    Run(Model()->OnCancel);
    // Closing the popup counts as a decline. The toggle handler has already reported false by now,
    // because the view raises that event first.
    App().Analytics()->SendUpdateDecline(Model()->DLCRequesterID);
    Close();
}

void UIDLCConsentPopupController::OnToggleChangeHandler(bool value) {
    // The callback may be empty, and analytics gets the value all the same. As each answer raises
    // this event too, an on or off is sent with it even if the toggle never moved.
    if (Model()->OnToggleChange)
        Model()->OnToggleChange(value);
    if (value)
        App().Analytics()->SendAutoUpdateOn(ClassName);
    else
        App().Analytics()->SendAutoUpdateOff(ClassName);
}

} // namespace Quarrow::Vexa
