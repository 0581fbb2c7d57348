/*
 * Shows the question before a tournament, and routes each answer to the model's callbacks. Accept
 * and cancel pass the controller itself along, so that the receiver can close it; no handler here
 * does. The "don't ask again" button stores a preference and then takes the path of a cancel. The
 * system's answer to a permission request arrives separately, through the location manager, and
 * runs the subscribed callback.
 */
#include "app/location/UIZentideLocationPopupController.h"

#include "app/core/AppManager.h"
#include "app/location/LocationManager.h"
#include "app/views/UIManager.h"
#include "runtime/device/Preferences.h"
#include "runtime/text/RichText.h"

namespace Quarrow::Vexa {

const Registered<UIZentideLocationPopupView> registeredUIZentideLocationPopupView;

void UIZentideLocationPopupView::Fields(FieldList& f) {
    using View = UIZentideLocationPopupView;
    f("popupContentText", &View::popupContentText)("urlText", &View::urlText);
    f("acceptButton", &View::acceptButton)("cancelButton", &View::cancelButton);
    f("dontAskAgainButton", &View::dontAskAgainButton)("sheet", &View::sheet);
}

void UIZentideLocationPopupView::Initialize() {
    Relay(acceptButton, OnClickAccept);
    Relay(cancelButton, OnClickBack);
    Relay(dontAskAgainButton, OnClickDontAskAgain);
}

void UIZentideLocationPopupView::Setup(const std::string& content, const std::string& url,
                                       const std::string& urlDisplayName) {
    popupContentText->Show(content);
    // The link's label is optional. A layout without it shows the content alone, whatever address
    // the model holds.
    if (!urlText)
        return;
    urlText->SetContent(RichText::Link(url, urlDisplayName));
    // Set on every call, in both directions: an empty address hides the label, and a later one
    // brings it back.
    urlText->Object().SetActive(!url.empty());
}

void UIZentideLocationPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(Model()->PopupContent, Model()->Url, Model()->UrlDisplayName);
    // Visible at first. Once OnShowEnd has run, a change of the secondary view that starts from
    // this view hides the sheet, and one that starts from another view shows it again.
    View()->ShowSheet(true);
}

void UIZentideLocationPopupController::OnShowEnd() {
    using Self = UIZentideLocationPopupController;
    Listen(View()->OnClickAccept, [this] { Model()->OnClickAccept(this); });
    Listen(View()->OnClickBack, [this] { Model()->OnClickCancel(this); });
    Listen(View()->OnClickDontAskAgain, &Self::OnClickDontAskAgain);
    Listen(App().LocationManager()->OnGetPermission, &Self::OnGetPermission);
    // The edges of its sheet would look out behind a smaller popup.
    Listen(App().UIManager()->OnSecondaryViewChange,
           [this](const Ref<IView>& from, auto&&...) { View()->ShowSheet(from != View()); });
}

void UIZentideLocationPopupController::OnClickDontAskAgain() {
    // Stored before the callback runs, so that code which the cancel leads to already finds the
    // key at 1.
    Preferences::SetInt(DontShowAgainKey, 1);
    Model()->OnClickCancel(this);
}

void UIZentideLocationPopupController::OnGetPermission(LocationAuthState state) {
    // Without an answer, the subscriber must not go on. Any other state counts, a refusal as much
    // as a consent, and the subscriber has to read for itself which it was.
    if (state != LocationAuthState::NOT_REQUESTED)
        Run(onPermissionChanged);
}

} // namespace Quarrow::Vexa
