// The state of one joined match as screens and games read it. It follows the events of the link to the game server, and
// never sends anything.
#pragma once

#include "base/Instant.h"
#include "realtime/connection/IRealTimeServerConnection.h"

#include <any>

namespace Quarrow::Vexa {

/// Why a session has ended, in words and in any other form.
struct DisconnectPayload {
    std::string reason;
    std::any detailInfo;
};

class MultiplayerSession : public Trackable {
public:
    using RealTimePlayer = Protocol::RealTime::RealTimePlayer;

    Event<> OnCurrentPlayerWin, OnCurrentPlayerLose;
    /// The argument of OnPlayerRemoved is the record that the server has sent, not the one that was in the list.
    Event<const RealTimePlayer&> OnPlayerAdded, OnPlayerRemoved;
    Event<> OnPingChanged;
    Event<const DisconnectedInfo&> OnDisconnected;

    MultiplayerSession(Ref<IRealTimeServerConnection> connection,
                       const Protocol::RealTime::PlayerIsConnectedEventPayload& payload);
    virtual ~MultiplayerSession() = default;
    /// From now on the session stays as it is.
    void UnsubscribeRealtimeEvents();

    /// The players who are still in the match, in the order in which they came.
    const std::vector<RealTimePlayer>& GetPlayers() const { return playersInGame; }
    int AlivePlayersCount() const { return int(playersInGame.size()); }

    /// The last latency in milliseconds.
    std::int32_t Ping() const { return currentPing; }
    /// By the server's clock. The earliest instant until a countdown starts.
    Instant CloseLobbyTime() const { return closeLobbyTime; }
    /// By the unscaled clock of the game, in seconds. 0 until the server has announced the start.
    double StartGameTime() const { return startGameTime; }
    /// Whether a countdown of the lobby was ever called off.
    bool LobbyCanceled() const { return lobbyCanceled; }
    bool IsDisconnected() const { return disconnectedInfo.has_value(); }
    const std::optional<Vexa::DisconnectedInfo>& DisconnectedInfo() const { return disconnectedInfo; }

protected:
    virtual void AddPlayer(const RealTimePlayer& player);
    /// Removes the first player with this name.
    virtual void RemovePlayer(const RealTimePlayer& player);

    // These handle the events of the link.
    virtual void PlayerConnectHandler(const Protocol::RealTime::PlayerConnectedEventPayload& payload);
    virtual void PlayerDisconnectHandler(const Protocol::RealTime::PlayerLostEventPayload& payload);
    virtual void LobbyCountDownStartHandler(float seconds);
    virtual void ClosingLobbyCancelHandler() { lobbyCanceled = true; }
    virtual void BattleStartHandler(float seconds);
    virtual void PingHandler(std::int32_t latency);
    virtual void BattleLeaderboardUpdateHandler(const IRealTimeServerConnection::Players&) {}
    virtual void CurrentPlayerLoseHandler() { OnCurrentPlayerLose(); }
    virtual void CurrentPlayerWinHandler() { OnCurrentPlayerWin(); }
    virtual void PrizeDrawAchievedHandler(const std::string&) {}
    virtual void VantorSessionReceivedHandler(const Protocol::RealTime::VantorSessionResultEventPayload&) {}
    virtual void DisconnectFromServerHandler(const Vexa::DisconnectedInfo& info);

private:
    void SubscribeToRealtimeEvents();
    /// Calls the function with each event of the link that the session follows, and with the method that handles it.
    template <class Function>
    void ForEachRealtimeEvent(Function function);

    std::vector<RealTimePlayer> playersInGame;
    Instant closeLobbyTime = Instant::min();
    std::int32_t currentPing = 0;
    bool lobbyCanceled = false;
    double startGameTime = 0;
    Ref<IRealTimeServerConnection> realTimeServer;
    std::optional<Vexa::DisconnectedInfo> disconnectedInfo;
};

} // namespace Quarrow::Vexa
