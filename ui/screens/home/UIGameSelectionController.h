// The home screen, to which all other screens return.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/home/UIGameSelectionView.h"

namespace VEXA::Protocol::Leaderboard {
struct LeaderboardFetchResponse;
}

namespace Quarrow::Vexa {

namespace Server {
enum class MatchMakingError;
}
class UIBasicPopupController;
struct ZentEventInfo;

class UIGameSelectionController : public UIController<UIGameSelectionView> {
public:
    /// Fetches and shows the small leaderboard, now and whenever its countdown ends.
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
    void OnClickVantor();
    void OnClickTheme();
    void OnClickLeaderBoard();
    void OnClickInbox();
    void ClickProfileHandler();
    void GoToSettings();

    void RequestVantorMatch();
    void VantorMatchSuccess();
    void VantorMatchFailed(Server::MatchMakingError error);
    void CancelVantorMatch();
    /// Leaves the home screen as it was before the request.
    void EndMatchRequest();

    void ClickZentBannerHandler(const ZentEventInfo& zentEvent);
    void RequestZentideMatch(const ZentEventInfo& zentEvent);

    void EndCountdownHandler() { ShowLeaderBoard(); }
    /// Without a response, the panel shows what it did before.
    void OnLeaderboardRequestFinish(const Protocol::Leaderboard::LeaderboardFetchResponse* response);

    bool waitingForResponse = false;
    bool allowRateUsPopup = true;
    Ref<UIBasicPopupController> matchLoadingPopup;
};

} // namespace Quarrow::Vexa
