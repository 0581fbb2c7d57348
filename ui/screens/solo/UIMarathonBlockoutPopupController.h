// The popup at the end of a solo game, with the score and a button that leads home.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UIMarathonBlockoutPopupController;

class UIMarathonBlockoutModel : public UIModel {
public:
    using Callback = std::function<void(Ref<UIMarathonBlockoutPopupController>)>;

    /// The id is that of ViewModelID::UIMarathonBlockoutPopupView.
    UIMarathonBlockoutModel(std::string id, int score, Callback onClickDone);

    /// Runs when the player presses the button. It must close the popup.
    Callback OnClickDone;
    int Score;
};

/// A template may leave out either label, and the button to play again.
class UIMarathonBlockoutPopupView : public UIView {
public:
    Event<> OnClickPlayAgain, OnClickDone;

    static void Fields(FieldList& f);

    /// If the label has a CountUp, that counts up to the score.
    void ShowScore(int score);
    void ShowRank(int rank);
    void HideRank();

private:
    void Initialize() override;

    Ref<Text> scoreText, rankText;
    Ref<Button> doneButton, playAgainButton;
    std::string scoreFormat = "{0}", rankFormat = "{0}";
};

class UIMarathonBlockoutPopupController : public UIController<UIMarathonBlockoutPopupView, UIMarathonBlockoutModel> {
    void OnShowStart() override;
    void OnShowEnd() override;
    void ShowInfo();
    void OnClickDone();
};

} // namespace Quarrow::Vexa
