#include "ui/playing/UIMultiplayerGameController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/device/AnticheatManager.h"
#include "app/media/AudioManager.h"
#include "app/views/UIManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Time.h"
#include "ui/playing/BattleLeaderboard.h"
#include "ui/screens/battle/UIVantorBlockoutPopupController.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"

namespace Quarrow::Vexa {

void UIMultiplayerGameController::OnSetupController() {
    vantorSession = std::dynamic_pointer_cast<VantorSession>(App().MultiplayerManager()->MultiplayerSession());
}

// The showing

void UIMultiplayerGameController::OnShowStart() {
    UIGameplayController::OnShowStart();
    const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer();
    OpenBotContext(AnticheatManager::CONTEXT_VANTOR, link ? link->CleanPlayerSessionId() : "");
    if (!vantorSession)
        return;
    SetupScreen();
    SubscribeToSession();
    vantorSession->OnDisconnected.Add(this, &UIMultiplayerGameController::ProcessDisconnect);
    if (const std::optional<DisconnectedInfo>& info = vantorSession->DisconnectedInfo())
        ProcessDisconnect(*info);
    UpdateSessionStatus(vantorSession->CurrentSessionStatus());
}

void UIMultiplayerGameController::OnShowEnd() {
    UIGameplayController::OnShowEnd();
    Listen(View()->OnClickLeave, [this] { AskToLeave("UILeaveBattlePopupView"); });
}

void UIMultiplayerGameController::OnHideStart() {
    UIGameplayController::OnHideStart();
    countDownStart.Cancel();
    App().AnticheatManager()->EndContext();
    View()->ConnectivityIndicatorWidget()->Teardown(App().MultiplayerManager()->RealtimeServer());
    UnsubscribeFromSession();
    if (vantorSession)
        vantorSession->OnDisconnected.Remove(this, &UIMultiplayerGameController::ProcessDisconnect);
}

void UIMultiplayerGameController::SetupScreen() {
    ShowPlayersLeft();
    View()->BattleLeaderboard()->Setup();
    View()->ConnectivityIndicatorWidget()->Setup(App().MultiplayerManager()->RealtimeServer());
}

void UIMultiplayerGameController::StartCountDown() {
    const double startTime = vantorSession ? vantorSession->StartGameTime() : 0;
    if (startTime <= 0)
        return UIGameplayController::StartCountDown();
    const float wait = float(startTime - Time::UnscaledNow()) - View()->CountDownLength();
    View()->ToggleGetReady(wait >= 0);
    if (wait < 0)
        return;
    const auto start = [this] {
        View()->ToggleGetReady(false);
        UIGameplayController::StartCountDown();
    };
    countDownStart = Tween::Delay(wait, start).Unscaled().OwnedBy(*this);
}

// What the session tells

void UIMultiplayerGameController::SubscribeToSession() {
    using Self = UIMultiplayerGameController;
    vantorSession->OnPlayerRemoved.Add(this, &Self::PlayerRemovedHandler);
    vantorSession->OnLeaderboardUpdated.Add(this, &Self::LeaderboardUpdateHandler);
    vantorSession->OnSessionStatusChanged.Add(this, &Self::UpdateSessionStatus);
}

void UIMultiplayerGameController::UnsubscribeFromSession() {
    using Self = UIMultiplayerGameController;
    if (!vantorSession)
        return;
    vantorSession->OnPlayerRemoved.Remove(this, &Self::PlayerRemovedHandler);
    vantorSession->OnLeaderboardUpdated.Remove(this, &Self::LeaderboardUpdateHandler);
    vantorSession->OnSessionStatusChanged.Remove(this, &Self::UpdateSessionStatus);
}

void UIMultiplayerGameController::ShowPlayersLeft() {
    const MultiplayerManager& matches = *App().MultiplayerManager();
    View()->SetPlayersLeft(vantorSession->AlivePlayersCount(), matches.MatchData().value().roomConfig.maxPlayers);
}

void UIMultiplayerGameController::LeaderboardUpdateHandler(const Players& players) {
    ShowPlayersLeft();
    View()->BattleLeaderboard()->ShowLeaderboard(players);
}

void UIMultiplayerGameController::ShowPlayerDefeatedNotification(const RealTimePlayer& realtimePlayer) {
    View()->ShowPlayerDefeatedNotification(realtimePlayer);
    ShowPlayersLeft();
}

/// The verdict may have come before the screen, and the result with it.
void UIMultiplayerGameController::UpdateSessionStatus(VantorStatus) {
    if (vantorSession->Verdict() == VantorStatus::VantorYouLose)
        CurrentPlayerLoseHandler();
    else if (vantorSession->Verdict() == VantorStatus::VantorYouWin)
        CurrentPlayerWinHandler();
}

void UIMultiplayerGameController::ShowResult(ViewModelID popupId) {
    UnsubscribeFromSession();
    ClosePopup();
    popup = App().UIManager()->ShowPopup<UIVantorBlockoutPopupController>(popupId, Model()->OnClickQuitButton);
}

// Ways home

/// The link may also end while the last popup still waits for the result, which takes that popup's place.
void UIMultiplayerGameController::ProcessDisconnect(const DisconnectedInfo& info) {
    App().Analytics()->SendVantorMiniGamePopupError(info.details);
    ClosePopup();
    ShowConnectionError(info.details);
}

void UIMultiplayerGameController::ShowConnectionError(const std::string& details) {
    App().MultiplayerManager()->ShowDisconnectPopup(details, &GameplayGlue::LeaveLostMatch);
}

// The last phase

void UIMultiplayerGameController::StartGoVantor() {
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmVantor, true, 1, true);
    View()->BattleLeaderboard()->SetLeaderboardVisibility(false);
}

void UIMultiplayerGameController::EndGoVantor() {
    View()->BattleLeaderboard()->SetVantorVisibility(true);
}

} // namespace Quarrow::Vexa
