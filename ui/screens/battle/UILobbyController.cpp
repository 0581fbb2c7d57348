#include "ui/screens/battle/UILobbyController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "backend/ServerTimeManager.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "ui/screens/Navigation.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"
#include "ui/widgets/LobbyGridView.h"

namespace Quarrow::Vexa {

void UILobbyController::OnSetupController() {
    vantorSession = std::dynamic_pointer_cast<VantorSession>(App().MultiplayerManager()->MultiplayerSession());
    if (!vantorSession)
        throw VexaException("A lobby needs a match that was joined");
}

void UILobbyController::OnShowStart() {
    UIController::OnShowStart();
    sessionListener = std::make_unique<SessionListener>();
    SubscribeToSession();
    ShowLobbyInfo();
    if (sessionListener)
        View()->ConnectivityIndicatorWidget()->Setup(App().MultiplayerManager()->RealtimeServer());
}

void UILobbyController::OnShowEnd() {
    Listen(View()->OnLobbyCancel, &UILobbyController::LobbyCancelHandler);
    if (!sessionListener)
        return;
    View()->OnUpdate.Add(sessionListener.get(), [this] { OnUpdate(); });
    if (Showing() == Progress::Shown && !App().MultiplayerManager()->RealtimeServer())
        ShowHomeScreen(); // the match has been left while this screen was loaded
}

void UILobbyController::OnHideStart() {
    UIController::OnHideStart();
    sessionListener.reset();
    View()->ConnectivityIndicatorWidget()->Teardown(App().MultiplayerManager()->RealtimeServer());
    View()->TearDown();
}

void UILobbyController::SubscribeToSession() {
    const Trackable* owner = sessionListener.get();
    vantorSession->OnPingChanged.Add(owner, [this] { UpdatePing(); });
    vantorSession->OnPlayerAdded.Add(owner, [this](const RealTimePlayer& player) { AddPlayerToGrid(player, true); });
    vantorSession->OnPlayerRemoved.Add(owner, [this](const RealTimePlayer& player) { RemovePlayerFomGrid(player); });
    vantorSession->OnSessionStatusChanged.Add(owner, [this](VantorStatus) { UpdateSessionStatus(); });
}

void UILobbyController::ShowLobbyInfo() {
    View()->HideCountdownInfo();
    RefreshGrid();
    View()->SetRoomIdLabel(App().MultiplayerManager()->MatchData().value().roomConfig.roomId);
    UpdateSessionStatus();
}

// The players

void UILobbyController::RefreshGrid() {
    View()->SetupEmptyRoom(LobbyGridView::gridSlotCount);
    for (const RealTimePlayer& player : vantorSession->GetPlayers())
        AddPlayerToGrid(player, false);
}

void UILobbyController::AddPlayerToGrid(const RealTimePlayer& player, bool useDelay) {
    ShowPlayersConnected();
    View()->AddPlayerToGrid(player, useDelay);
}

void UILobbyController::RemovePlayerFomGrid(const RealTimePlayer& player) {
    ShowPlayersConnected();
    View()->RemovePlayerFromGrid(player);
}

void UILobbyController::ShowPlayersConnected() {
    const RoomConfig& room = App().MultiplayerManager()->MatchData().value().roomConfig;
    View()->SetPlayersConnectedLabel(vantorSession->AlivePlayersCount(), room.maxPlayers);
}

// The way to the game, or home

void UILobbyController::OnUpdate() {
    if (vantorSession->CurrentSessionStatus() != VantorStatus::LobbyCountDown)
        return;
    const Ticks left = std::max(vantorSession->CloseLobbyTime() - ServerTimeManager::GetUTC(), Ticks::zero());
    View()->SetCountdownLabel(int(std::chrono::duration_cast<std::chrono::seconds>(left).count()));
}

void UILobbyController::UpdateSessionStatus() {
    if (vantorSession->IsDisconnected())
        return ProcessDisconnect();
    switch (vantorSession->CurrentSessionStatus()) {
    case VantorStatus::LobbyCountDown:
        return ShowPlayersConnected(); // in the place of the notice that the last countdown was called off
    case VantorStatus::LobbyCountDownCanceled:
        return View()->ShowLobbyCountdownCanceled();
    case VantorStatus::StartGame:
        return StartGame();
    default:
        return;
    }
}

void UILobbyController::StartGame() {
    sessionListener.reset();
    View()->HideCountdownInfo();
    try {
        App().MinigameManager()->StartMinigame(Config::GameMode::Vantor);
    } catch (...) {
        Log::Caught("starting a battle");
        TearDown();
        App().MultiplayerManager()->ShowMatchErrorPopup(Server::MatchMakingError::RealtimeConnectionFailed,
                                                        ShowHomeScreen);
    }
}

void UILobbyController::ProcessDisconnect() {
    const std::string details = vantorSession->DisconnectedInfo()->details;
    App().Analytics()->SendVantorLobbyPopupError(details);
    App().MultiplayerManager()->ShowDisconnectPopup(details, ShowHomeScreen);
    TearDown();
}

void UILobbyController::LobbyCancelHandler() {
    if (const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer())
        link->NotifyLobbyDisconnect();
    TearDown();
    ShowHomeScreen();
}

void UILobbyController::TearDown() {
    sessionListener.reset();
    View()->HideCountdownInfo();
    View()->TearDown();
    App().MultiplayerManager()->DestroyServerConnection();
    App().Analytics()->ClearInstanceId();
}

} // namespace Quarrow::Vexa
