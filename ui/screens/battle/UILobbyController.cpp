/*
 * Keeps the grid, the player count and the countdown in step with the joined session until a game
 * starts or the player leaves. Setup takes the session, and the start of the showing draws those
 * already present and then subscribes. Changes of status all pass through UpdateSessionStatus,
 * which starts the game or handles a lost link. Both ways out set isOver, which nothing here
 * clears, so later changes of status are ignored.
 */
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
    // Refusing here lets the methods below use the session without testing it for null.
    if (!vantorSession)
        throw VexaException("A lobby needs a match that was joined");
}

void UILobbyController::OnShowStart() {
    UIController::OnShowStart();
    ShowLobbyInfo();
    // Comes last, because it may start the game or leave the match at once, and the view must be
    // filled before that and not after.
    SubscribeToSession();
}

void UILobbyController::OnShowEnd() {
    Listen(View()->OnUpdate, &UILobbyController::OnUpdate);
    Listen(View()->OnLobbyCancel, &UILobbyController::LobbyCancelHandler);
    // LeaveMatch drops the connection too, so a missing link alone proves little. Without the test
    // of isOver, home would open a second time, or behind an error popup that leads there itself.
    if (Showing() == Progress::Shown && !isOver && !App().MultiplayerManager()->RealtimeServer())
        ShowHomeScreen(); // the match has been left while this screen was loaded
}

void UILobbyController::OnHideStart() {
    UIController::OnHideStart();
    View()->ConnectivityIndicatorWidget()->Teardown(App().MultiplayerManager()->RealtimeServer());
    View()->TearDown();
}

/// The status may have changed before the lobby appeared.
void UILobbyController::SubscribeToSession() {
    Listen(vantorSession->OnPingChanged, [this] { View()->SetPing(vantorSession->Ping()); });
    Listen(vantorSession->OnPlayerAdded, [this](const RealTimePlayer& player) { AddPlayerToGrid(player, true); });
    Listen(vantorSession->OnPlayerRemoved, [this](const RealTimePlayer& player) { RemovePlayerFomGrid(player); });
    Listen(vantorSession->OnSessionStatusChanged, [this](VantorStatus) { UpdateSessionStatus(); });
    UpdateSessionStatus();
}

void UILobbyController::ShowLobbyInfo() {
    View()->HideCountdownInfo();
    RefreshGrid();
    const MultiplayerManager& matches = *App().MultiplayerManager();
    View()->SetRoomIdLabel(matches.MatchData().value().roomConfig.roomId);
    View()->ConnectivityIndicatorWidget()->Setup(matches.RealtimeServer());
}

// The players

void UILobbyController::RefreshGrid() {
    // The slots are emptied first, so a refresh can't show a player twice. Those already present
    // appear without the delay that newcomers get.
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
    // The count comes from the session and not from the grid, so it doesn't depend on a delayed
    // entry.
    const RoomConfig& room = App().MultiplayerManager()->MatchData().value().roomConfig;
    View()->SetPlayersConnectedLabel(vantorSession->AlivePlayersCount(), room.maxPlayers);
}

// The way to the game, or home

void UILobbyController::OnUpdate() {
    if (isOver || vantorSession->CurrentSessionStatus() != VantorStatus::LobbyCountDown)
        return;
    // Clamped at zero because the closing time may pass before the status changes. The cast drops
    // fractions: 12.9 s left shows 12, and 0.9 s shows 0.
    const Ticks left = std::max(vantorSession->CloseLobbyTime() - ServerTimeManager::GetUTC(), Ticks::zero());
    View()->SetCountdownLabel(int(std::chrono::duration_cast<std::chrono::seconds>(left).count()));
}

void UILobbyController::UpdateSessionStatus() {
    if (isOver)
        return;
    // A lost link goes before any status, since the session may still hold one from before the
    // loss, such as a countdown.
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
    // Set before the start, so that a change of status during it can't start a second game.
    isOver = true;
    View()->HideCountdownInfo();
    try {
        App().MinigameManager()->StartMinigame(Config::GameMode::Vantor);
    } catch (...) {
        // Whatever the start throws ends the same way: the match is left, and the error popup
        // leads home.
        Log::Caught("starting a battle");
        LeaveMatch();
        App().MultiplayerManager()->ShowMatchErrorPopup(Server::MatchMakingError::RealtimeConnectionFailed,
                                                        ShowHomeScreen);
    }
}

void UILobbyController::ProcessDisconnect() {
    const DisconnectedInfo& info = vantorSession->DisconnectedInfo().value();
    // Sent before LeaveMatch, which clears the instance id from analytics.
    App().Analytics()->SendVantorLobbyPopupError(info.details);
    LeaveMatch();
    App().MultiplayerManager()->ShowDisconnectPopup(info, ShowHomeScreen);
}

void UILobbyController::LobbyCancelHandler() {
    // The server has to be told while the link still exists, as LeaveMatch destroys it. The link
    // may be gone already, and then only the local steps remain.
    if (const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer())
        link->NotifyLobbyDisconnect();
    LeaveMatch();
    ShowHomeScreen();
}

void UILobbyController::LeaveMatch() {
    // Set first, so that a change of status caused by closing the connection isn't taken for a
    // lost link. Where to go next is left to the caller.
    isOver = true;
    View()->HideCountdownInfo();
    View()->TearDown();
    App().MultiplayerManager()->DestroyServerConnection();
    App().Analytics()->ClearInstanceId();
}

} // namespace Quarrow::Vexa
