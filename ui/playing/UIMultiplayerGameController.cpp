/*
 * Drives the screen of a battle from the events of its session. Setup looks up the session, the
 * start of the showing fills the view and subscribes, and the events then update the count, the
 * ranking and the notices. The first verdict sets isDecided, which nothing here clears again; from
 * then on those updates are dropped, and the final popup can't open twice. Without a
 * VantorSession, the screen skips all this and uses the plain countdown.
 */
#include "ui/playing/UIMultiplayerGameController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/device/AnticheatManager.h"
#include "app/media/AudioManager.h"
#include "app/views/UIManager.h"
#include "realtime/RealTimePlayer.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Time.h"
#include "ui/playing/BattleLeaderboard.h"
#include "ui/screens/battle/UIVantorBlockoutPopupController.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"

namespace Quarrow::Vexa {

void UIMultiplayerGameController::OnSetupController() {
    // The cast gives null for another kind of session or for none. OnShowStart and StartCountDown
    // test for that.
    vantorSession = std::dynamic_pointer_cast<VantorSession>(App().MultiplayerManager()->MultiplayerSession());
}

// The showing

void UIMultiplayerGameController::OnShowStart() {
    UIGameplayController::OnShowStart();
    const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer();
    OpenBotContext(AnticheatManager::CONTEXT_VANTOR, link ? link->CleanPlayerSessionId() : "");
    if (!vantorSession)
        return;
    // The view is filled before the session is followed, because FollowSession may open the last
    // popup or report a lost link at once.
    SetupScreen();
    FollowSession();
}

void UIMultiplayerGameController::OnShowEnd() {
    UIGameplayController::OnShowEnd();
    Listen(View()->OnClickLeave, [this] { AskToLeave("UILeaveBattlePopupView"); });
}

void UIMultiplayerGameController::OnHideStart() {
    UIGameplayController::OnHideStart();
    // Otherwise a start that is still waiting could begin the countdown on a screen that is going
    // away.
    countDownStart.Cancel();
    App().AnticheatManager()->EndContext();
    View()->ConnectivityIndicatorWidget()->Teardown(App().MultiplayerManager()->RealtimeServer());
}

void UIMultiplayerGameController::SetupScreen() {
    ShowPlayersLeft();
    View()->BattleLeaderboard()->Setup();
    View()->ConnectivityIndicatorWidget()->Setup(App().MultiplayerManager()->RealtimeServer());
}

void UIMultiplayerGameController::StartCountDown() {
    const double startTime = vantorSession ? vantorSession->StartGameTime() : 0;
    // Without a session or a known start time there is nothing to aim at, so the countdown begins
    // at once.
    if (startTime <= 0)
        return UIGameplayController::StartCountDown();
    // The animation has to end at the start time. With the start 10 s ahead and an animation of 3
    // s, "get ready" shows for 7 s and the countdown fills the rest. With the start 2 s ahead,
    // wait is -1 and neither is shown.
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

/// The link may be lost, or the verdict be there, before the screen appears.
void UIMultiplayerGameController::FollowSession() {
    using Self = UIMultiplayerGameController;
    Listen(vantorSession->OnPlayerRemoved, &Self::PlayerRemovedHandler);
    Listen(vantorSession->OnLeaderboardUpdated, &Self::LeaderboardUpdateHandler);
    Listen(vantorSession->OnSessionStatusChanged, [this](VantorStatus) { UpdateSessionStatus(); });
    Listen(vantorSession->OnDisconnected, &Self::ProcessDisconnect);
    if (const std::optional<DisconnectedInfo>& info = vantorSession->DisconnectedInfo())
        ProcessDisconnect(*info);
    UpdateSessionStatus();
}

void UIMultiplayerGameController::ShowPlayersLeft() {
    const MultiplayerManager& matches = *App().MultiplayerManager();
    View()->SetPlayersLeft(vantorSession->AlivePlayersCount(), matches.MatchData().value().roomConfig.maxPlayers);
}

void UIMultiplayerGameController::LeaderboardUpdateHandler(const Players& players) {
    if (isDecided)
        return;
    ShowPlayersLeft();
    View()->BattleLeaderboard()->ShowLeaderboard(players);
}

void UIMultiplayerGameController::PlayerRemovedHandler(const RealTimePlayer& player) {
    if (isDecided)
        return;
    ShowPlayersLeft();
    if (IsWorthANotice(player))
        Announce(player);
}

bool UIMultiplayerGameController::IsWorthANotice(const RealTimePlayer& player) const {
    const int left = vantorSession->AlivePlayersCount();
    // For a bot, 40 players left gives a notice and 37 doesn't; from 9 down, each one does.
    return !IsBot(player) || left % 10 == 0 || left < 10;
}

void UIMultiplayerGameController::Announce(const RealTimePlayer& player) {
    if (notice.IsRunning()) {
        // One place is kept for the next notice. A waiting bot gives way to whoever comes later,
        // but a waiting person only to another person. If a bot, a person and a second bot go out
        // during one notice, the person is announced next.
        if (!nextToAnnounce || IsBot(*nextToAnnounce) || !IsBot(player))
            nextToAnnounce = player;
        return;
    }
    View()->ShowPlayerDefeatedNotification(player);
    notice = Tween::Delay(View()->NoticeLength(), [this] { AnnounceNext(); }).OwnedBy(*this);
}

void UIMultiplayerGameController::AnnounceNext() {
    // Cleared first, since Announce would put the player back in the queue if the old notice still
    // counted as running. The exchange empties the place as well, so nobody is announced twice.
    notice = {};
    if (const auto next = std::exchange(nextToAnnounce, std::nullopt); next && !isDecided)
        Announce(*next);
}

void UIMultiplayerGameController::UpdateSessionStatus() {
    // The exchange runs only when there is a verdict, so isDecided stays false until then. A later
    // call finds it true and returns.
    if (!vantorSession->Verdict() || std::exchange(isDecided, true))
        return;
    const bool isWon = vantorSession->Verdict() == VantorStatus::VantorYouWin;
    // The message and any open popup, such as the question whether to leave, make room for the
    // result. Any verdict other than VantorYouWin opens the block-out popup.
    View()->ToggleOthersFinishing(false);
    ClosePopup();
    popup = App().UIManager()->ShowPopup<UIVantorBlockoutPopupController>(
        isWon ? ViewModelID::UIVantorVictoryPopupView : ViewModelID::UIVantorBlockoutPopupView,
        Model()->OnClickQuitButton);
}

void UIMultiplayerGameController::WaitForOthers() {
    // The verdict may have come first. Its handler has then already hidden the message and won't
    // run again to hide a new one.
    if (!isDecided)
        View()->ToggleOthersFinishing(true);
}

/// The link may also end while the last popup still waits for the result, which takes that popup's place.
void UIMultiplayerGameController::ProcessDisconnect(const DisconnectedInfo& info) {
    App().Analytics()->SendVantorMiniGamePopupError(info.details);
    ClosePopup();
    // From here the way on is a reset of the app, not a return to another screen.
    App().MultiplayerManager()->ShowDisconnectPopup(info, [] { App().ResetApp(); });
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
