/*
 * Shows one theme and hands the player's choice to the callbacks in the model. The view keeps a
 * copy of the theme on show and sends it along with the confirm event, so the callback gets the
 * theme that the player saw. The controller passes itself too, which lets the callback close this
 * popup.
 */
#include "ui/screens/home/UIThemeConfirmPopupController.h"

namespace Quarrow::Vexa {

const Registered<UIThemeConfirmPopupView> registeredUIThemeConfirmPopupView;

UIThemeConfirmModel::UIThemeConfirmModel(std::string id, ThemeEntry previewData, Confirm onConfirm, Cancel onCancel)
    : UIModel(std::move(id)),
      PreviewData(std::move(previewData)),
      OnConfirm(std::move(onConfirm)),
      OnCancel(std::move(onCancel)) {}

void UIThemeConfirmPopupView::Fields(FieldList& f) {
    using View = UIThemeConfirmPopupView;
    f("confirmButton", &View::confirmButton)("cancelButton", &View::cancelButton)("themePreview", &View::themePreview);
}

void UIThemeConfirmPopupView::Initialize() {
    // The theme is read at the click, not when the button is wired, so one shown later is the one
    // confirmed.
    confirmButton->OnClick.Add(this, [this] { OnClickConfirm(previewData); });
    Relay(cancelButton, OnClickCancel);
}

void UIThemeConfirmPopupView::ShowPreview(const ThemeEntry& theme) {
    themePreview->SetTheme(theme);
    previewData = theme;
}

// Changes the theme and both callbacks together. Otherwise a click could send the new theme to the
// callback of the old one.
void UIThemeConfirmPopupController::ShowPreview(const ThemeEntry& previewData, UIThemeConfirmModel::Confirm onConfirm,
                                                UIThemeConfirmModel::Cancel onCancel) {
    View()->ShowPreview(previewData);
    Model()->OnConfirm = std::move(onConfirm);
    Model()->OnCancel = std::move(onCancel);
}

void UIThemeConfirmPopupController::OnShowStart() {
    UIController::OnShowStart();
    Listen(View()->OnClickConfirm, &UIThemeConfirmPopupController::OnClickConfirm);
    Listen(View()->OnClickCancel, &UIThemeConfirmPopupController::OnClickCancel);
    View()->ShowPreview(Model()->PreviewData);
}

// Both call a copy, because a callback may show another preview.

void UIThemeConfirmPopupController::OnClickConfirm(const ThemeEntry& previewData) {
    // Without a callback, the click does nothing.
    if (const auto onConfirm = Model()->OnConfirm)
        onConfirm(this, previewData);
}

void UIThemeConfirmPopupController::OnClickCancel() {
    if (const auto onCancel = Model()->OnCancel)
        onCancel(this);
}

} // namespace Quarrow::Vexa
