#include "tournament/lobby/UIZentLobbyController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "tournament/TimeLeft.h"
#include "tournament/ZentideManager.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UIZentLobbyView> registeredUIZentLobbyView;

void UIZentLobbyView::Fields(FieldList& f) {
    using View = UIZentLobbyView;
    f("backButtonLobby", &View::backButtonLobby)("playerConnectedLabel", &View::playerConnectedLabel);
    f("lobbyCountDownLabel", &View::lobbyCountDownLabel);
}

void UIZentLobbyController::OnSetupController() {
    zentideSession = std::dynamic_pointer_cast<ZentideSession>(App().MultiplayerManager()->MultiplayerSession());
}

void UIZentLobbyController::OnShowStart() {
    UIController::OnShowStart();
    ZentideManager& tournament = *App().ZentideManager();
    Listen(View()->OnUpdate, &UIZentLobbyController::OnUpdate);
    Listen(View()->OnLobbyBack, &UIZentLobbyController::LobbyBackHandler);
    Listen(tournament.OnCountersUpdate, [this](int active, int, int, int) { View()->ShowConnectedPlayers(active); });
    View()->ShowConnectedPlayers(tournament.GlobalActivePlayers());
    tournament.StartStats(true);
    App().Audio()->StopMusic();
    if (!zentideSession)
        return;
    Listen(zentideSession->OnSessionStatusChanged, [this](ZentideStatus) { UpdateSessionStatus(); });
    UpdateSessionStatus();
}

void UIZentLobbyController::OnShowEnd() {}

void UIZentLobbyController::OnHideStart() {
    UIController::OnHideStart();
}

void UIZentLobbyController::OnUpdate() {
    if (const auto& zentEvent = App().ZentideManager()->ZentEventInfo(); zentEvent && zentEvent->zentideEvent)
        View()->ShowLobbyCloseTime(MinutesAndSeconds(zentEvent->GameStartRemainingTime(), "{0:00}:{1:00}"));
}

void UIZentLobbyController::UpdateSessionStatus() {
    if (isOver)
        return;
    if (zentideSession->IsDisconnected())
        ProcessDisconnect();
    else if (zentideSession->CurrentSessionStatus() == ZentideStatus::StartGame)
        StartGame();
}

void UIZentLobbyController::StartGame() {
    isOver = true;
    App().MinigameManager()->StartMinigame(Config::GameMode::Zentide);
}

void UIZentLobbyController::ProcessDisconnect() {
    isOver = true;
    const std::string details = zentideSession->DisconnectedInfo()->details;
    App().Analytics()->SendZtLobbyPopupError(details);
    App().ZentideManager()->StopStats();
    App().MultiplayerManager()->DestroyServerConnection();
    App().MultiplayerManager()->ShowDisconnectPopup(details, ShowHomeScreen);
}

void UIZentLobbyController::LobbyBackHandler() {
    if (const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer())
        link->NotifyLobbyDisconnect();
    App().ZentideManager()->StopStats();
    App().MultiplayerManager()->DestroyServerConnection();
    App().Analytics()->TearDownZentide();
    ShowHomeScreen();
}

} // namespace Quarrow::Vexa
