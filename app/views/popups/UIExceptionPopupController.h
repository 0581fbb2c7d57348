// For developers: an exception with its trace and the facts of the build. Its asset id is "UIExceptionPopupView".
#pragma once

#include "app/views/UIController.h"
#include "app/views/popups/BoundedLabel.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIExceptionModel : public UIModel {
public:
    UIExceptionModel(std::string id, std::string exceptionType, std::string stacktrace, Action onClose = {});

    std::string ExceptionType, Stacktrace;
    /// Runs before the popup closes.
    Action OnClose;
};

class UIExceptionPopupView : public UIView {
public:
    Event<> OnClickButton;

    static void Fields(FieldList& f);

    /// Neither text is read as markup.
    void Setup(std::string_view title, std::string_view message);
    void SetButtonInteractable(bool interactable) { button->SetInteractable(interactable); }

private:
    void Initialize() override;
    void ShowTheme();

    Ref<BoundedLabel> titleLabel, messageLabel;
    Ref<Text> environmentLabel, buildNumberLabel, themeLabel;
    Ref<Button> button;
};

class UIExceptionPopupController : public UIController<UIExceptionPopupView, UIExceptionModel> {
public:
    /// Once the view is loaded, and for this showing alone.
    void SetButtonInteractable(bool interactable) { View()->SetButtonInteractable(interactable); }

private:
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnClickButton();
};

} // namespace Quarrow::Vexa
