/*
 * Moves a tournament game from stage to stage as the server's events arrive. Each handler lets the
 * base class do its part before the status is stored and raised, so a listener that reads the
 * session sees both in agreement.
 */
#include "realtime/match/ZentideSession.h"

namespace Quarrow::Vexa {

void ZentideSession::SetStatus(ZentideStatus status) {
    sessionStatus = status;
    OnSessionStatusChanged(status);
}

void ZentideSession::LobbyCountDownStartHandler(float seconds) {
    MultiplayerSession::LobbyCountDownStartHandler(seconds);
    SetStatus(ZentideStatus::LobbyCountDown);
}

void ZentideSession::ClosingLobbyCancelHandler() {
    MultiplayerSession::ClosingLobbyCancelHandler();
    SetStatus(ZentideStatus::LobbyCountCanceled);
}

void ZentideSession::BattleStartHandler(float seconds) {
    MultiplayerSession::BattleStartHandler(seconds);
    SetStatus(ZentideStatus::StartGame);
}

void ZentideSession::CurrentPlayerLoseHandler() {
    MultiplayerSession::CurrentPlayerLoseHandler();
    SetStatus(ZentideStatus::ZentideYouLose);
}

void ZentideSession::CurrentPlayerWinHandler() {
    MultiplayerSession::CurrentPlayerWinHandler();
    SetStatus(ZentideStatus::ZentideYouWin);
}

void ZentideSession::DisconnectFromServerHandler(const Vexa::DisconnectedInfo& info) {
    MultiplayerSession::DisconnectFromServerHandler(info);
    // Nothing is stored here, so a listener can get the same status twice in a row and mustn't
    // take each call for a new stage.
    OnSessionStatusChanged(sessionStatus);
}

} // namespace Quarrow::Vexa
