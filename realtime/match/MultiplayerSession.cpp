/*
 * Holds what is known of a joined match: its players, times, ping and the way it ended. It starts
 * from the payload that let the player in, then follows the events of the link, and its handlers
 * store a change before they raise an event of their own. The times come from different clocks, so
 * they can't be compared with each other.
 */
#include "realtime/match/MultiplayerSession.h"

#include "app/log/L.h"
#include "backend/ServerTimeManager.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

MultiplayerSession::MultiplayerSession(Ref<IRealTimeServerConnection> connection,
                                       const PlayerIsConnectedEventPayload& payload)
    : realTimeServer(std::move(connection)) {
    // Filled before subscribing, so that a player who connects later is added to a complete list.
    for (const auto& [slot, player] : payload.playersInGame)
        playersInGame.push_back(player);
    SubscribeToRealtimeEvents();
}

// The one table of events and handlers, used for adding and removing alike, so the two can't drift
// apart. It dereferences the link, which must therefore exist.
template <class Function>
void MultiplayerSession::ForEachRealtimeEvent(Function function) {
    IRealTimeServerConnection& link = *realTimeServer;
    function(link.OnLobbyPlayerConnect, &MultiplayerSession::PlayerConnectHandler);
    function(link.OnLobbyPlayerDisconnect, &MultiplayerSession::PlayerDisconnectHandler);
    function(link.OnClosingLobbyStart, &MultiplayerSession::LobbyCountDownStartHandler);
    function(link.OnClosingLobbyCancel, &MultiplayerSession::ClosingLobbyCancelHandler);
    function(link.OnBattleStart, &MultiplayerSession::BattleStartHandler);
    function(link.OnReceivePing, &MultiplayerSession::PingHandler);
    function(link.OnNetworkDisconnected, &MultiplayerSession::DisconnectFromServerHandler);
    function(link.OnBattleLeaderboardUpdate, &MultiplayerSession::BattleLeaderboardUpdateHandler);
    function(link.OnCurrentPlayerWin, &MultiplayerSession::CurrentPlayerWinHandler);
    function(link.OnCurrentPlayerLose, &MultiplayerSession::CurrentPlayerLoseHandler);
    function(link.OnPrizeDrawAchieved, &MultiplayerSession::PrizeDrawAchievedHandler);
    function(link.OnVantorSessionReceived, &MultiplayerSession::VantorSessionReceivedHandler);
}

void MultiplayerSession::SubscribeToRealtimeEvents() {
    ForEachRealtimeEvent([this](auto& event, auto handler) { event.Add(this, handler); });
}

void MultiplayerSession::UnsubscribeRealtimeEvents() {
    // Without a link there is nothing to remove, and the table must not be walked.
    if (realTimeServer)
        ForEachRealtimeEvent([this](auto& event, auto handler) { event.Remove(this, handler); });
}

void MultiplayerSession::AddPlayer(const RealTimePlayer& player) {
    playersInGame.push_back(player);
    OnPlayerAdded(player);
}

void MultiplayerSession::RemovePlayer(const RealTimePlayer& player) {
    // The name is the key here, not the playerID. An unknown name is logged and raises no event.
    const auto found = std::ranges::find(playersInGame, player.name, &RealTimePlayer::name);
    if (found == playersInGame.end())
        return L::Error(Format("PlayerId: {0} not found and cant be removed!!", player.name));
    playersInGame.erase(found);
    // The argument must not refer into playersInGame, since the erase has already moved the
    // elements; the handler below passes the payload's own player.
    OnPlayerRemoved(player);
}

void MultiplayerSession::PlayerConnectHandler(const PlayerConnectedEventPayload& payload) {
    AddPlayer(*payload.player);
}

void MultiplayerSession::PlayerDisconnectHandler(const PlayerLostEventPayload& payload) {
    RemovePlayer(*payload.player);
}

void MultiplayerSession::LobbyCountDownStartHandler(float seconds) {
    // A point in server time. The seconds already have the latency taken off by the link, and the
    // cast cuts off what is finer than a tick.
    closeLobbyTime =
        ServerTimeManager::GetUTC() + std::chrono::duration_cast<Ticks>(std::chrono::duration<float>(seconds));
}

void MultiplayerSession::BattleStartHandler(float seconds) {
    // Measured on the local unscaled clock, unlike closeLobbyTime.
    startGameTime = Time::UnscaledNow() + double(seconds);
}

void MultiplayerSession::PingHandler(std::int32_t latency) {
    currentPing = latency;
    OnPingChanged();
}

void MultiplayerSession::DisconnectFromServerHandler(const Vexa::DisconnectedInfo& info) {
    // Stored first, so the listeners can also read the reason from the session.
    disconnectedInfo = info;
    OnDisconnected(info);
}

} // namespace Quarrow::Vexa
