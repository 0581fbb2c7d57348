// The link to a game server over TCP. It streams the player's inputs, and passes on what the server tells.
#pragma once

#include "base/StandstillWatch.h"
#include "protocol/protocol_matchmaker.h"
#include "realtime/connection/IRealTimeServerConnection.h"
#include "realtime/connection/InputStream.h"
#include "realtime/transport/ConnectionClient.h"
#include "realtime/transport/TCPConnectivityTracker.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// After a loss, the link connects anew and sends again what the server may not have. It tries once a second at most,
/// and stops trying when the time for that is over. The end of the player's game changes nothing about this, but once
/// the server has told the result, a lost link stays lost.
class GameLiftConnection : public Component, public IRealTimeServerConnection {
public:
    enum class ConnectionState {
        Initialized,
        /// For the first time. The server hasn't let the player in yet.
        Connecting,
        Reconnecting,
        /// The server has taken the player back, and gets the inputs again that it hasn't acknowledged.
        Resending,
        Connected,
        /// As Connected, after the end of the player's game.
        GameOver,
        /// For good.
        Closed
    };

    bool IsConnected() const override;
    Ticks Silence() const override;
    std::string PlayerId() const override;
    std::string PlayerSessionId() const override { return matchmakerInfo.playerSessionId; }
    std::string CleanPlayerSessionId() const override;
    /// The server's address and the short id of the match.
    std::string AnalyticsDetails() const;

    void Setup() override;
    void Destroy() override;
    void ConnectToServer(const Protocol::MatchMaker::MatchMakerInfo& info,
                         const Protocol::RealTime::PlayerAnalyticsInfo& analyticsInfo, std::int32_t reconnectTimeoutMs,
                         Action successCallback, Action failCallback) override;

    void NotifyLobbyDisconnect() override { SendNow(Protocol::RealTime::ClientEventType::LobbyDisconnect); }
    void NotifyGameDisconnect() override { SendNow(Protocol::RealTime::ClientEventType::InGameExit); }
    void NotifyStartGame() override { SendNow(Protocol::RealTime::ClientEventType::LobbyStart); }
    /// Inputs are still taken afterwards, because an input that ends the game is reported after the end.
    void NotifyGameOver(std::int32_t step, bool didWin) override;
    void NotifyChangeStep(std::int32_t step) override;
    void NotifyPlayerInput(const Engine::DravixEvent& dravixEvent,
                           const std::optional<VEXA::DravixGesture::GestureMetadata>& metadata) override;
    void NotifyNewDiagnosticPayload(const Protocol::RealTime::DiagnosticPayload& payload) override;
    void NotifyScore(std::int32_t score) override;

protected:
    void Update() override;
    /// Makes the transport of the next connection. It tells the tracker when it hears of the server.
    virtual std::unique_ptr<IConnectionLibrary> CreateConnectionLibrary(TCPConnectivityTracker& tracker);

private:
    using ClientEventType = Protocol::RealTime::ClientEventType;
    using ClientMessagePayload = Protocol::RealTime::ClientMessagePayload;

    void SetState(ConnectionState state);
    bool IsRestoring() const;
    /// Called when the link works, again or for the first time.
    void EnterPlay();

    void CreateConnectionClient();
    void DestroyConnectionClient();
    void UnsubscribeConnectCallbacks() { connectSuccessCallback = connectFailureCallback = {}; }
    ClientMessagePayload DescribePlayer(const Protocol::RealTime::PlayerAnalyticsInfo& analyticsInfo) const;
    /// Sends one event past the queue of the inputs. It isn't sent again after a loss.
    void SendNow(const ClientMessagePayload& payload);
    void SendNow(ClientEventType type);
    void SendPing();
    void SendResentBatch();
    void SendBatch();
    /// Adds a sign of life to the inputs.
    void SendDoNothing(std::int32_t step);

    void MonitorKeepaliveTimeout(std::int32_t timeoutMs);
    void PeerDisconnectedEventHandler(DisconnectedReason reason, const std::string& details,
                                      LibraryDisconnectedReason libraryReason);
    bool ShouldReconnect() const;
    void IncrementReconnectCount();
    void ResetReconnectCount() { reconnectCount = 0; }
    void TryToReconnect();
    void DisconnectAndCloseNow(DisconnectedReason reason, const std::string& details = {},
                               LibraryDisconnectedReason libraryReason = LibraryDisconnectedReason::Custom);
    Routine DestroySoon();

    void HandleMessage(const Protocol::RealTime::ServerMessage& message);
    void HandleServerError(const Protocol::RealTime::RealTimeError& error);
    void HandlePlayerIsConnected(const Protocol::RealTime::PlayerIsConnectedEventPayload& payload);
    void HandlePlayerIsReconnected(const Protocol::RealTime::PlayerIsReconnectedPayload& payload);
    void HandleLobbyReset();
    void HandleLobbyCountdown(const Protocol::RealTime::LobbyCountdownEventPayload& payload);
    void HandleGameCountdown(const Protocol::RealTime::GameCountdownEventPayload& payload);
    void HandlePlayerLost(const Protocol::RealTime::PlayerLostEventPayload& payload);
    void HandleScoreUpdate(const Protocol::RealTime::ScoreUpdateEventPayload& payload);
    void HandleVantorSessionResult(const Protocol::RealTime::VantorSessionResultEventPayload& result);
    void HandlePrizeDrawAchieved(const Protocol::RealTime::PrizeDrawAchievedPayload& payload);
    void HandleMessagePayloadAck(const Protocol::RealTime::MessagePayloadAckPayload& payload);
    float SecondsUntil(std::int32_t closesInMillis) const;

    ConnectionState connectionState = ConnectionState::Initialized;
    Action connectSuccessCallback, connectFailureCallback;
    Protocol::MatchMaker::MatchMakerInfo matchmakerInfo;
    StandstillWatch standstill; // of the game
    TCPConnectivityTracker connectivityTracker;
    InputStream inputs{connectivityTracker};
    /// Shared, since it may be destroyed from inside its own events. Null between a loss and the next attempt.
    std::shared_ptr<ConnectionClient> client;
    bool isGameStarted = false, isGameOver = false, hasResult = false;
    std::int16_t clientPlayerBattlePosition = -1;
    std::int32_t networkLatency = 0, heartbeatSteps = 0;
    int reconnectCount = 0; // since the link last worked

    // These are points in time by the monotonic clock.
    std::optional<Ticks> lastPing, previousBatch, previousResentBatch, previousAttempt, endOfLobbyTime;
    Ticks lastAppForegroundTime{}, lastMessageTime{}, nextReconnectTimeout{};
    Ticks reconnectTimeout{};
    bool isClosing = false;
};

} // namespace Quarrow::Vexa
