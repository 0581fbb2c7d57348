// The popup with a larger preview of a theme, which the player confirms or cancels. Its owner closes it.
#pragma once

#include "app/views/UIController.h"
#include "ui/widgets/ThemePreview.h"

namespace Quarrow::Vexa {

class UIThemeConfirmPopupController;

class UIThemeConfirmModel : public UIModel {
public:
    using Confirm = std::function<void(Ref<UIThemeConfirmPopupController>, const ThemeEntry&)>;
    using Cancel = std::function<void(Ref<UIThemeConfirmPopupController>)>;

    /// The id is that of ViewModelID::UIThemeConfirmPopupView.
    UIThemeConfirmModel(std::string id, ThemeEntry previewData, Confirm onConfirm, Cancel onCancel);

    ThemeEntry PreviewData;
    Confirm OnConfirm;
    Cancel OnCancel;
};

class UIThemeConfirmPopupView : public UIView {
public:
    Event<const ThemeEntry&> OnClickConfirm;
    Event<> OnClickCancel;

    static void Fields(FieldList& f);

    void ShowPreview(const ThemeEntry& theme);

private:
    void Initialize() override;

    Ref<Button> confirmButton, cancelButton;
    Ref<ThemePreview> themePreview;
    ThemeEntry previewData;
};

class UIThemeConfirmPopupController : public UIController<UIThemeConfirmPopupView, UIThemeConfirmModel> {
public:
    /// Shows another theme. The view must be loaded already.
    void ShowPreview(const ThemeEntry& previewData, UIThemeConfirmModel::Confirm onConfirm,
                     UIThemeConfirmModel::Cancel onCancel);

private:
    void OnShowStart() override;
    void OnClickConfirm(const ThemeEntry& previewData);
    void OnClickCancel();
};

} // namespace Quarrow::Vexa
