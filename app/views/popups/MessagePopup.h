// What the popups with a title, a message and one button have in common.
#pragma once

#include "app/views/UIController.h"
#include "app/views/popups/BoundedLabel.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class MessagePopupView : public UIView {
public:
    Event<> OnClickButton;

    static void Fields(FieldList& f);

    void Setup(std::string_view title, std::string_view message);
    void SetButtonInteractable(bool interactable) { button->SetInteractable(interactable); }

protected:
    void Initialize() override { Relay(button, OnClickButton); }

private:
    Ref<BoundedLabel> titleLabel, messageLabel;
    Ref<Button> button;
};

/// The button runs the model's callback, and then the popup closes.
template <std::derived_from<MessagePopupView> TView, std::derived_from<UIModel> TModel, Action TModel::* callback>
class MessagePopupController : public UIController<TView, TModel> {
public:
    /// Call this once the view is loaded. It holds for this showing only.
    void SetButtonInteractable(bool interactable) { this->View()->SetButtonInteractable(interactable); }

protected:
    /// An override must call this, and fills the view.
    void OnShowStart() override {
        UIController<TView, TModel>::OnShowStart();
        SetButtonInteractable(true);
    }
    void OnShowEnd() override {
        this->Listen(this->View()->OnClickButton, [this] { this->RunAndClose(*this->Model().*callback); });
    }
};

} // namespace Quarrow::Vexa
