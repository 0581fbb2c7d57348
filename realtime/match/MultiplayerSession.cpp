#include "realtime/match/MultiplayerSession.h"

#include "app/log/L.h"
#include "backend/ServerTimeManager.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

MultiplayerSession::MultiplayerSession(Ref<IRealTimeServerConnection> connection,
                                       const PlayerIsConnectedEventPayload& payload)
    : realTimeServer(std::move(connection)) {
    for (const auto& [slot, player] : payload.playersInGame)
        playersInGame.push_back(player);
    SubscribeToRealtimeEvents();
}

void MultiplayerSession::SubscribeToRealtimeEvents() {
    IRealTimeServerConnection& link = *realTimeServer;
    link.OnLobbyPlayerConnect.Add(this, &MultiplayerSession::PlayerConnectHandler);
    link.OnLobbyPlayerDisconnect.Add(this, &MultiplayerSession::PlayerDisconnectHandler);
    link.OnClosingLobbyStart.Add(this, &MultiplayerSession::LobbyCountDownStartHandler);
    link.OnClosingLobbyCancel.Add(this, &MultiplayerSession::ClosingLobbyCancelHandler);
    link.OnBattleStart.Add(this, &MultiplayerSession::BattleStartHandler);
    link.OnReceivePing.Add(this, &MultiplayerSession::PingHandler);
    link.OnNetworkDisconnected.Add(this, &MultiplayerSession::DisconnectFromServerHandler);
    link.OnBattleLeaderboardUpdate.Add(this, &MultiplayerSession::BattleLeaderboardUpdateHandler);
    link.OnCurrentPlayerWin.Add(this, &MultiplayerSession::CurrentPlayerWinHandler);
    link.OnCurrentPlayerLose.Add(this, &MultiplayerSession::CurrentPlayerLoseHandler);
    link.OnPrizeDrawAchieved.Add(this, &MultiplayerSession::PrizeDrawAchievedHandler);
    link.OnVantorSessionReceived.Add(this, &MultiplayerSession::VantorSessionReceivedHandler);
}

void MultiplayerSession::AddPlayer(const RealTimePlayer& player) {
    playersInGame.push_back(player);
    OnPlayerAdded(player);
}

void MultiplayerSession::RemovePlayer(const RealTimePlayer& player) {
    const auto found = std::ranges::find(playersInGame, player.name, &RealTimePlayer::name);
    if (found == playersInGame.end())
        return L::Error(Format("PlayerId: {0} not found and cant be removed!!", player.name));
    playersInGame.erase(found);
    OnPlayerRemoved(player);
}

void MultiplayerSession::PlayerConnectHandler(const PlayerConnectedEventPayload& payload) {
    AddPlayer(*payload.player);
}

void MultiplayerSession::PlayerDisconnectHandler(const PlayerLostEventPayload& payload) {
    RemovePlayer(*payload.player);
}

void MultiplayerSession::LobbyCountDownStartHandler(float seconds) {
    closeLobbyTime =
        ServerTimeManager::GetUTC() + std::chrono::duration_cast<Ticks>(std::chrono::duration<float>(seconds));
}

void MultiplayerSession::BattleStartHandler(float seconds) {
    startGameTime = Time::UnscaledNow() + double(seconds);
}

void MultiplayerSession::PingHandler(std::int32_t latency) {
    currentPing = latency;
    OnPingChanged();
}

void MultiplayerSession::DisconnectFromServerHandler(const Vexa::DisconnectedInfo& info) {
    disconnectedInfo = info;
    OnDisconnected(info);
}

} // namespace Quarrow::Vexa
