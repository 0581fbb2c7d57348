// The home screen, to which all other screens return.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/home/UIGameSelectionView.h"

namespace VEXA::Protocol::Leaderboard {
struct LeaderboardFetchResponse;
}

namespace Quarrow::Vexa {

class UIGameSelectionController : public UIController<UIGameSelectionView> {
public:
    /// Fetches and shows the small leaderboard, now and whenever its countdown ends. The screen never starts this by
    /// itself.
    void ShowLeaderBoard();

private:
    void OnShowStart() override;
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
    void OnClickTheme();
    void OnClickRules();
    /// Switches music and sounds together, and saves the choice in the profile.
    void OnClickMute(bool muted);

    void EndCountdownHandler() { ShowLeaderBoard(); }
    void OnLeaderboardRequestFinish(const Protocol::Leaderboard::LeaderboardFetchResponse& response);

    bool waitingForResponse = false;
    bool allowRateUsPopup = true;
};

} // namespace Quarrow::Vexa
