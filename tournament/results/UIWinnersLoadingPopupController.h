// Celebrates a player who has survived the last gate, while the final leaderboards come in.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIZentideWinnersLoadingModel : public UIModel {
public:
    explicit UIZentideWinnersLoadingModel(std::string id) : UIModel(std::move(id), false) {}
};

class UIWinnersLoadingPopupView : public UIView {
public:
    Event<> OnClickContinue;

    static void Fields(FieldList& f);

private:
    void Initialize() override { Relay(continueButton, OnClickContinue); }

    Ref<Button> continueButton;
};

class UIWinnersLoadingPopupController : public UIController<UIWinnersLoadingPopupView, UIZentideWinnersLoadingModel> {
public:
    /// Raised when the celebration has ended. The game behind it isn't seen any more.
    Event<> OnTransitionInFinished;

private:
    void OnShowEnd() override;
};

} // namespace Quarrow::Vexa
