// A popup that stays until its owner closes it. It asks a question (UIBasicPopupView, UIGenericTwoButtonsPopupView), or
// shows that the player has to wait, which needs no Setup (UILoadingPopupView, UIMatchLoadingPopupView).
#pragma once

#include "app/views/UIController.h"
#include "app/views/popups/BoundedLabel.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

/// A template may leave out any of its labels and buttons.
class UIBasicPopupView : public UIView {
public:
    Event<> OnClickAccept, OnClickCancel;

    static void Fields(FieldList& f);

    void InitTexts(std::string_view title, std::string_view message, std::string_view acceptLabel,
                   std::string_view cancelLabel);

private:
    void Initialize() override;

    Ref<BoundedLabel> titleText, messageText, acceptLabelText, cancelLabelText;
    Ref<Button> acceptButton, cancelButton;
};

class UIBasicPopupController : public UIController<UIBasicPopupView> {
public:
    using Callback = std::function<void(Ref<UIBasicPopupController>)>;

    using UIController::Setup;
    /// This may be called before the view is loaded. A callback may be empty, and runs at every press until the popup
    /// is closed.
    void Setup(std::string title, std::string message, std::string acceptLabel, std::string cancelLabel,
               Callback onAccept, Callback onCancel);

protected:
    void OnShowStart() override;
    void OnShowEnd() override;

private:
    struct Texts {
        std::string title, message, acceptLabel, cancelLabel;
    };

    void ShowTexts();
    void OnClickAccept() { Answer(onClickAccept); }
    void OnClickCancel() { Answer(onClickCancel); }
    void Answer(Callback callback);

    Texts texts;
    Callback onClickAccept, onClickCancel;
};

} // namespace Quarrow::Vexa
