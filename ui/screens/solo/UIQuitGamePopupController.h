// The pause popup of a solo game. Accept resumes the game, and cancel quits it; both close the popup.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIQuitGameModel : public UIModel {
public:
    /// The id is that of ViewModelID::UIQuitGamePopupView.
    UIQuitGameModel(std::string id, Action onClickAccept, Action onClickCancel);

    /// These run before the popup closes.
    Action onClickAccept, onClickCancel;
};

class UIQuitGamePopupView : public UIView {
public:
    Event<> OnClickAccept, OnClickCancel;

    static void Fields(FieldList& f);

private:
    void Initialize() override;

    Ref<Button> acceptButton, cancelButton;
};

class UIQuitGamePopupController : public UIController<UIQuitGamePopupView, UIQuitGameModel> {
    void OnShowEnd() override;
};

} // namespace Quarrow::Vexa
