// The popup at the end of a battle, won or lost. It waits for the server to tell what the battle has brought the player
// in the season, shows that, and has a button that leads home.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "app/views/UIController.h"
#include "realtime/match/VantorSession.h"

namespace Quarrow::Runtime {
class Animator;
}

namespace Quarrow::Vexa {

class AvatarWidget;
class LoadingWidgetController;

class UIVantorBlockoutModel : public UIModel {
public:
    /// The id is that of ViewModelID::UIVantorVictoryPopupView or UIVantorBlockoutPopupView. The callback may be empty.
    UIVantorBlockoutModel(std::string id, Action onClickDone);

    Action OnClickDone;
};

/// A template may leave out any label. The text that it gives a label is the label's format, with {0} for the value. A
/// label with a CountUp gets its number when that counts.
class UIVantorBlockoutPopupView : public UIView {
public:
    Event<> OnClickDone;

    static void Fields(FieldList& f);

    void ClearSessionResult();
    void PlayLoadingResultsTransitionIn();
    void PlayLoadingResultsTransitionOut();
    /// Places count from 1.
    void ShowSessionResult(std::int64_t sessionPosition, std::int64_t leaderboardPoints,
                           std::int64_t leaderboardPosition);
    void ShowSessionPosition(std::int64_t sessionPosition);
    /// Shows nothing for a player who has outlasted nobody.
    void ShowOutlasted(std::int64_t outlasted, std::int64_t others);
    void ShowLeaderboardPoints(std::int64_t leaderboardPoints);
    /// Also names the player's region.
    void ShowLeaderboardPosition(std::int64_t leaderboardPosition);

private:
    void Initialize() override;
    void ShowRegion() const;

    Ref<Animator> transitionAnimator; // its trigger Exit ends the waiting
    Ref<Text> sessionPositionText, outlastedText, leaderboardPointsText, regionText, leaderboardPositionText;
    std::string textWithoutRegion; // replaces the text of regionText for a player without a region
    Ref<AvatarWidget> avatarWidget;
    Ref<Button> doneButton;
    Ref<LoadingWidgetController> loadingWidgetController;
    FormattedTMPText sessionPositionFormmatedText, outlastedFormattedText, leaderboardPointsFormmatedText,
        leaderboardRegionFormattedText, leaderboardPositionFormmatedText;
};

class UIVantorBlockoutPopupController : public UIController<UIVantorBlockoutPopupView, UIVantorBlockoutModel> {
    void OnShowStart() override;
    void OnShowEnd() override;
    void ShowSessionResult(const VantorSession::Result& result);

    std::shared_ptr<VantorSession> session; // null when the match is no battle
};

} // namespace Quarrow::Vexa
