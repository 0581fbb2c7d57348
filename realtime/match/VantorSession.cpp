/*
 * Keeps the stage of a battle in step with the server's events. The handlers for the lobby, the
 * start and the verdict run the base class first, and SetStatus then stores the stage and raises
 * it, so listeners find the base state up to date.
 */
#include "realtime/match/VantorSession.h"

namespace Quarrow::Vexa {

void VantorSession::SetStatus(VantorStatus status) {
    sessionStatus = status;
    OnSessionStatusChanged(status);
}

void VantorSession::LobbyCountDownStartHandler(float seconds) {
    MultiplayerSession::LobbyCountDownStartHandler(seconds);
    SetStatus(VantorStatus::LobbyCountDown);
}

void VantorSession::ClosingLobbyCancelHandler() {
    MultiplayerSession::ClosingLobbyCancelHandler();
    SetStatus(VantorStatus::LobbyCountDownCanceled);
}

void VantorSession::BattleStartHandler(float seconds) {
    MultiplayerSession::BattleStartHandler(seconds);
    // Taken before the status is raised, so that listeners of StartGame can read it. It stays at
    // 10, say, when 3 of 10 players have left the list.
    playersAtStart = AlivePlayersCount();
    SetStatus(VantorStatus::StartGame);
}

void VantorSession::BattleLeaderboardUpdateHandler(const IRealTimeServerConnection::Players& players) {
    OnLeaderboardUpdated(players);
}

void VantorSession::CurrentPlayerLoseHandler() {
    // Set ahead of the base handler, whose event therefore finds the verdict in place while the
    // status still shows the earlier stage.
    verdict = VantorStatus::VantorYouLose;
    MultiplayerSession::CurrentPlayerLoseHandler();
    SetStatus(VantorStatus::VantorYouLose);
}

void VantorSession::CurrentPlayerWinHandler() {
    verdict = VantorStatus::VantorYouWin;
    MultiplayerSession::CurrentPlayerWinHandler();
    SetStatus(VantorStatus::VantorYouWin);
}

void VantorSession::VantorSessionReceivedHandler(const Result& result) {
    vantorSessionResult = result;
    OnVantorSessionResultReceived(result);
    SetStatus(VantorStatus::VantorSessionResultReceived);
}

void VantorSession::DisconnectFromServerHandler(const Vexa::DisconnectedInfo& info) {
    MultiplayerSession::DisconnectFromServerHandler(info);
    OnSessionStatusChanged(sessionStatus);
}

} // namespace Quarrow::Vexa
