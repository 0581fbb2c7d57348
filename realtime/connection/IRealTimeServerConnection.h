// The link to a game server, as the rest of the game sees it: events for what the server tells, and operations for what
// the player does. It restores itself after a loss.
#pragma once

#include "base/Instant.h"
#include "realtime/connection/DisconnectedInfo.h"

#include <optional>
#include <string>
#include <vector>

namespace VEXA::DravixGesture {
struct GestureMetadata;
}

namespace VEXA::Protocol::MatchMaker {
struct MatchMakerInfo;
}

namespace Quarrow::Vexa {

namespace Engine {
struct DravixEvent;
}

/// One link serves one match. Everything happens on the main thread.
class IRealTimeServerConnection {
public:
    using Players = std::vector<Protocol::RealTime::RealTimePlayer>;

    Event<const Protocol::RealTime::PlayerConnectedEventPayload&> OnLobbyPlayerConnect;
    Event<const Protocol::RealTime::PlayerLostEventPayload&> OnLobbyPlayerDisconnect;
    /// The seconds until the lobby closes.
    Event<float> OnClosingLobbyStart;
    Event<> OnClosingLobbyCancel;
    /// The seconds until the game starts.
    Event<float> OnBattleStart;
    Event<> OnMatchAlreadyStartedReceived;
    Event<> OnCurrentPlayerWin;
    Event<> OnCurrentPlayerLose;
    Event<const Players&> OnBattleLeaderboardUpdate;
    /// The id of the prize draw.
    Event<const std::string&> OnPrizeDrawAchieved;
    Event<const Protocol::RealTime::VantorSessionResultEventPayload&> OnVantorSessionReceived;
    /// The server has let this player in.
    Event<const Protocol::RealTime::PlayerIsConnectedEventPayload&> OnCurrentPlayerConnected;
    /// The latency in milliseconds.
    Event<std::int32_t> OnReceivePing;
    /// Whether a lost link is being restored now. Raised at every change of the link's state.
    Event<bool> OnReconnecting;
    /// The number of packets, the time, the type of the last packet and the packets a second.
    Event<std::int32_t, float, const std::string&, float> OnPacketMetricsUpdate;
    /// The link has ended for good.
    Event<const DisconnectedInfo&> OnNetworkDisconnected;

    virtual bool IsConnected() const = 0;
    /// For how long the server has said nothing. Zero once the link has ended.
    virtual Ticks Silence() const = 0;
    /// The local player's id.
    virtual std::string PlayerId() const = 0;
    /// The id of the player's seat, which matchmaking has given. It is a secret: it belongs in no log.
    virtual std::string PlayerSessionId() const = 0;
    /// The same without the matchmaker's prefix.
    virtual std::string CleanPlayerSessionId() const = 0;

    virtual void Setup() = 0;
    /// Ends the link. The last messages still go out.
    virtual void Destroy() = 0;
    /// Connects, and from then on restores a lost link for as long as `reconnectTimeoutMs` allows.
    virtual void ConnectToServer(const Protocol::MatchMaker::MatchMakerInfo& matchmakerInfo,
                                 const Protocol::RealTime::PlayerAnalyticsInfo& analyticsInfo,
                                 std::int32_t reconnectTimeoutMs, Action successCallback, Action failCallback) = 0;

    virtual void NotifyLobbyDisconnect() = 0;
    /// The player quits the running game.
    virtual void NotifyGameDisconnect() = 0;
    virtual void NotifyGameOver(std::int32_t step, bool didWin) = 0;
    virtual void NotifyStartGame() = 0;
    virtual void NotifyChangeStep(std::int32_t step) = 0;
    /// An input that the engine has applied, with the touch behind it if there was one.
    virtual void NotifyPlayerInput(const Engine::DravixEvent& dravixEvent,
                                   const std::optional<VEXA::DravixGesture::GestureMetadata>& metadata) = 0;
    virtual void NotifyNewDiagnosticPayload(const Protocol::RealTime::DiagnosticPayload& payload) = 0;
    virtual void NotifyScore(std::int32_t score) = 0;

protected:
    ~IRealTimeServerConnection() = default;
};

} // namespace Quarrow::Vexa
