// A popup for a won battle that shows a score and a rank at once.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UIVantorVictoryModel : public UIModel {
public:
    UIVantorVictoryModel(std::string id, Action onClickDone)
        : UIModel(std::move(id)), OnClickDone(std::move(onClickDone)) {}

    Action OnClickDone;
};

// Both labels are written to without a check, so a template needs to have them.
class UIVantorVictoryPopupView : public UIView {
public:
    Event<> OnClickDone;

    static void Fields(FieldList& f);

    void ShowScore(int score);
    // The rank appears as given, with no 1 added, so a caller whose ranks count from 0 has to add
    // it.
    void ShowRank(int rank);

private:
    void Initialize() override { Relay(doneButton, OnClickDone); }

    Ref<Text> scoreLabel, rankLabel;
    Ref<Button> doneButton;
    // With these defaults the bare number shows: a score of 12 reads "12".
    std::string scoreFormat = "{0}", rankFormat = "{0}";
};

class UIVantorVictoryPopupController : public UIController<UIVantorVictoryPopupView, UIVantorVictoryModel> {
    void OnShowStart() override;
    void OnShowEnd() override;
};

} // namespace Quarrow::Vexa
