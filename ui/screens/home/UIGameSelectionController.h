// The home screen, to which all other screens return.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/home/UIGameSelectionView.h"
#include "ui/screens/home/ZentideEntry.h"

namespace VEXA::Protocol::Leaderboard {
struct LeaderboardFetchResponse;
}

namespace Quarrow::Vexa {

class UIGameSelectionController : public UIController<UIGameSelectionView> {
public:
    /// Fetches and shows the small leaderboard, now and whenever its countdown ends.
    void ShowLeaderBoard();

private:
    void OnShowStart() override;
    void OnRefresh() override;
    void OnHideStart() override;
    /// The subscriptions end when the screen begins to go.
    void SubscribeToView();

    void PlayHomeMusic();
    void SetInboxBadge();
    void OnPlayerUpdated();
    void PauseApplicationHandler();

    void PlayVideos();
    void OnHomeVideoFinishedHandler();
    void PauseVideo();
    void StopVideo();

    void OnClickSinglePlayer();
    void OnClickVantor();
    void OnClickTheme();
    void OnClickLeaderBoard();
    void OnClickInbox();
    void ClickProfileHandler();
    void GoToSettings();

    /// Tells banned players that they are. Returns whether the player is one.
    bool RefuseBannedPlayer() const;
    void RequestVantorMatch();
    void ClickZentBannerHandler(const ZentEventInfo& zentEvent);
    /// Leaves the home screen as it was before the search.
    void MatchSearchEndedHandler();

    void EndCountdownHandler() { ShowLeaderBoard(); }
    /// Without a response, the panel shows what it did before.
    void OnLeaderboardRequestFinish(const Protocol::Leaderboard::LeaderboardFetchResponse* response);

    bool waitingForResponse = false;
    bool allowRateUsPopup = true;
    MatchSearch matchSearch;
    ZentideEntry zentideEntry{matchSearch, [this] { StopVideo(); }};
};

} // namespace Quarrow::Vexa
