/*
 * Shows up to four texts and passes the presses of two buttons on to callbacks. Setup stores both
 * in the controller, so it doesn't need a view, and OnShowStart puts the texts into the view. A
 * press goes from the button through the view's event to the controller, which uses the callback
 * that is current at that moment. Callbacks receive the controller, so that they can close the
 * popup or set it up anew.
 */
#include "app/views/popups/UIBasicPopupController.h"

namespace Quarrow::Vexa {

const Registered<UIBasicPopupView> registeredUIBasicPopupController;

void UIBasicPopupView::Fields(FieldList& f) {
    f("titleText", &UIBasicPopupView::titleText)("messageText", &UIBasicPopupView::messageText);
    f("acceptLabelText", &UIBasicPopupView::acceptLabelText)("cancelLabelText", &UIBasicPopupView::cancelLabelText);
    f("acceptButton", &UIBasicPopupView::acceptButton)("cancelButton", &UIBasicPopupView::cancelButton);
}

void UIBasicPopupView::Initialize() {
    Relay(acceptButton, OnClickAccept);
    Relay(cancelButton, OnClickCancel);
}

void UIBasicPopupView::InitTexts(std::string_view title, std::string_view message, std::string_view acceptLabel,
                                 std::string_view cancelLabel) {
    for (const auto& [label, text] : {std::pair(titleText, title), std::pair(messageText, message),
                                      std::pair(acceptLabelText, acceptLabel), std::pair(cancelLabelText, cancelLabel)})
        if (label)
            label->Show(text);
}

void UIBasicPopupController::Setup(std::string title, std::string message, std::string acceptLabel,
                                   std::string cancelLabel, Callback onAccept, Callback onCancel) {
    // Texts and callbacks are replaced together, so a second Setup with an empty callback also
    // drops the old one.
    texts = {std::move(title), std::move(message), std::move(acceptLabel), std::move(cancelLabel)};
    onClickAccept = std::move(onAccept);
    onClickCancel = std::move(onCancel);
    // A popup that is already shown has had its OnShowStart, so new texts must go to the view from
    // here. Texts set before OnShowStart simply wait in the controller.
    if (Showing() == Progress::Shown)
        ShowTexts();
}

void UIBasicPopupController::ShowTexts() {
    View()->InitTexts(texts.title, texts.message, texts.acceptLabel, texts.cancelLabel);
}

void UIBasicPopupController::OnShowStart() {
    UIController::OnShowStart();
    ShowTexts();
}

void UIBasicPopupController::OnShowEnd() {
    Listen(View()->OnClickAccept, &UIBasicPopupController::OnClickAccept);
    Listen(View()->OnClickCancel, &UIBasicPopupController::OnClickCancel);
}

// A copy, because a callback may set the popup up anew.
void UIBasicPopupController::Answer(Callback callback) {
    // With an empty callback, a press does nothing and the popup stays open.
    if (callback)
        callback(this);
}

} // namespace Quarrow::Vexa
