// The winners of the tournament that the player has just won: the first three as figures, the others as a list.
#pragma once

#include "app/views/UIController.h"
#include "protocol/protocol_leaderboard.h"

namespace Quarrow::Vexa {

class LeaderboardController;
class RankItemController;
class UITab;
class WinnersHighlightWidget;

class UIZentideWinnerPopupView : public UIView {
public:
    using Leaderboard = Protocol::Leaderboard::LeaderboardFetchResponse;

    Event<> OnClickContinue;
    /// Tells the index of the tab.
    Event<int> OnClickTab;

    static void Fields(FieldList& f);

    const Ref<UITab>& Tabs() const { return uiTab; }
    float AnimationStartDelay() const { return animationStartDelay; }

    /// Lets the winners appear one after another, in place of those of an earlier call.
    void ShowLeaderboard(const Leaderboard& leaderboard, bool showLocation, float startDelay);
    void Clear();

protected:
    void Update() override;

private:
    using Row = Protocol::Leaderboard::LeaderboardPositionInfo;

    static constexpr int highlightPositionCount = 3;

    void Initialize() override;
    Routine ListWinners(Leaderboard leaderboard, bool showLocation, float startDelay);
    Routine FillTopPlayers(std::vector<Row> topPlayers, bool showLocation);
    void PlayItemSound();
    void FollowPlayer(const Leaderboard& leaderboard, bool showLocation);

    Ref<LeaderboardController> leaderboardController;
    Ref<Button> continueButton;
    Ref<UITab> uiTab;
    Ref<WinnersHighlightWidget> highlightWidget;
    Ref<SceneObject> playerPlace;                  // shown while the list doesn't show the player's own row
    Ref<RankItemController> playerLeaderboardItem; // on the object above
    float spawnComponentsRate = 0.2f, animationStartDelay = 1;
    bool playWinnersItemSpawnedSound = true;
    float winnersItemShowedSoundDelaySeconds = 0.3f;

    RoutineHandle listing;
    std::optional<int> ownIndex; // of the player's row in the list, which may end before it
};

/// It is shown as a screen, but goes as a popup does: only popups follow until the player is home.
class UIZentideWinnerPopupController : public UIController<UIZentideWinnerPopupView> {
public:
    using Leaderboard = UIZentideWinnerPopupView::Leaderboard;

    /// Must be called before the view has come in.
    void Setup(Leaderboard global, Leaderboard local);
    using UIController::Setup;

private:
    void OnShowStart() override;
    void OnShowEnd() override;
    void ShowZentideLeaderboard(Protocol::Leaderboard::LeaderboardRequestType requestType, float startDelay);
    void ClickTabHandler(int index);
    void ContinueHandler();

    Leaderboard globalLeaderboard, localLeaderboard;
};

} // namespace Quarrow::Vexa
