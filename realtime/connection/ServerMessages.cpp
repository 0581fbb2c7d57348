// What the link to a game server does with the messages of the server.
#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "app/log/RealtimeConnectionLogUtils.h"
#include "app/profile/ProfileManager.h"
#include "realtime/RealTimePlayer.h"
#include "realtime/connection/GameLiftConnection.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

namespace {

/// Passes the payload on. A message without it is dropped.
template <class Payload, class Handler>
void Pass(const std::optional<Payload>& payload, const Handler& handler) {
    // The handler may be an event itself, as OnLobbyPlayerConnect is in HandleMessage, since all
    // that is asked of it is to take the payload in a call.
    if (payload)
        return handler(*payload);
    L::ErrorRealTimeConnection("A message came without its " + std::string(Payload::Type.name));
}

/// Why the leaderboard can't be shown, or empty.
std::string FaultOf(const IRealTimeServerConnection::Players& players) {
    constexpr std::size_t most = 5;
    const auto isLocal = [](const RealTimePlayer& player) { return IsLocalPlayer(player, *ProfileManager::Player()); };
    // The count is judged first, so six players are a fault even with the local one among them,
    // whose line in the list then carries a "*". With five or fewer only the presence of the local
    // player counts, so an empty list is a fault too.
    if (players.size() > most) {
        std::string fault = "The amount of players for the leaderboard is " + std::to_string(players.size());
        for (const RealTimePlayer& player : players)
            fault += "\n- " + player.name + (isLocal(player) ? "*" : "") + " (" + player.playerID + ")";
        return fault;
    }
    return std::ranges::any_of(players, isLocal) ? "" : "Local player was not found on the leaderboard list";
}

} // namespace

void GameLiftConnection::HandleMessage(const ServerMessage& message) {
    // Messages may still come in after HandleServerError or a disconnect has closed the link. They
    // are skipped before anything changes, so the listeners hear no more of them.
    if (connectionState == ConnectionState::Closed)
        return L::ClassFormat("ConnectionAlreadyClosed Skip HandleMessage {0}", VEXA::NameOf(message.eventType));
    // Set ahead of the branches below, so that an error or a Ping counts as a sign of life just as
    // a game event does.
    lastMessageTime = Time::Monotonic();
    // An error goes before the event type: whatever else the message carries is not looked at.
    if (message.error)
        return HandleServerError(*message.error);

    const auto handler = [this](auto method) { return std::bind_front(method, this); };
    switch (message.eventType) {
    case ServerEventType::PlayerConnected:
        return Pass(message.playerConnectedEventPayload, OnLobbyPlayerConnect);
    case ServerEventType::PlayerIsConnected:
        return Pass(message.playerIsConnectedEventPayload, handler(&GameLiftConnection::HandlePlayerIsConnected));
    case ServerEventType::LobbyCountdown:
        return Pass(message.lobbyCountdownEventPayload, handler(&GameLiftConnection::HandleLobbyCountdown));
    case ServerEventType::LobbyReset:
        return HandleLobbyReset();
    case ServerEventType::GameCountdown:
        return Pass(message.gameCountdownEventPayload, handler(&GameLiftConnection::HandleGameCountdown));
    case ServerEventType::PlayerLost:
        return Pass(message.playerLostEventPayload, handler(&GameLiftConnection::HandlePlayerLost));
    case ServerEventType::ScoreUpdate:
        return Pass(message.scoreUpdateEventPayload, handler(&GameLiftConnection::HandleScoreUpdate));
    case ServerEventType::YouLost:
        return OnCurrentPlayerLose();
    case ServerEventType::YouWin:
        return OnCurrentPlayerWin();
    case ServerEventType::PrizeDrawAchieved:
        return Pass(message.prizeDrawAchievedPayload, handler(&GameLiftConnection::HandlePrizeDrawAchieved));
    case ServerEventType::PlayerIsReconnected:
        return Pass(message.playerIsReconnectedPayload, handler(&GameLiftConnection::HandlePlayerIsReconnected));
    case ServerEventType::MessagePayloadAck:
        return Pass(message.messagePayloadAckPayload, handler(&GameLiftConnection::HandleMessagePayloadAck));
    case ServerEventType::VantorSessionResult:
        return Pass(message.vantorSessionResultPayload, handler(&GameLiftConnection::HandleVantorSessionResult));
    // These four have done their work by renewing lastMessageTime above. They return, so that they
    // don't reach the log line that OutOfSync breaks out to.
    case ServerEventType::Pong:
    case ServerEventType::End:
    case ServerEventType::PlayerAssigned:
    case ServerEventType::Ping:
        return;
    case ServerEventType::OutOfSync:
        break;
    }
    // Besides OutOfSync, a value that no case names ends up here. The switch has no default, which
    // lets a compiler warn when a new event type lacks its case.
    L::Class("- Not handled!: " + VEXA::NameOf(message.eventType));
}

void GameLiftConnection::HandleServerError(const RealTimeError& error) {
    // Has to be read before SetState replaces the state, because it decides below who is told of
    // the error.
    const bool wasConnecting = connectionState == ConnectionState::Connecting;
    SetState(ConnectionState::Closed);
    L::ErrorRealTimeConnection(Format("GameliftConnection HandleError : Server Error: Reason: {0} - Details: {1}",
                                      VEXA::NameOf(error.reason), std::string(error.errorDetails)));
    // Only this event is raised here, neither the failure callback nor OnNetworkDisconnected, so
    // that MultiplayerManager can look for another match instead of giving up the request.
    if (wasConnecting && error.reason == RealTimeErrorReason::MatchAlreadyStarted)
        return OnMatchAlreadyStartedReceived();
    const Action callback = connectFailureCallback; // the call may destroy this link
    // The error is reported in one of two ways: to the callback while the link was still
    // connecting, otherwise to the listeners of the disconnect. A connecting link without a
    // callback takes the second way.
    if (wasConnecting && callback)
        callback();
    else
        OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::RealTimeError, error.errorDetails, error.reason));
    // The player reads this first, since it lies above the popups of the listeners, which lead home.
    if (error.reason == RealTimeErrorReason::EngineHashMismatch)
        App().ErrorManager()->ErrorPopup("Network error", "engine mismatch", "", "OK");
}

/// The link already works when the listeners hear of it, so that they may also end it.
void GameLiftConnection::HandlePlayerIsConnected(const PlayerIsConnectedEventPayload& payload) {
    connectivityTracker.ResetTimestamps();
    // Assigned from right to left: the client's player and the link's own field both hold the
    // position before any listener runs.
    clientPlayerBattlePosition = client->RealTimePlayer().battlePosition = payload.boardPosition;
    EnterPlay();
    // Runs ahead of the event on which MultiplayerManager creates the session, so this callback
    // can't count on the new session yet.
    if (const Action callback = connectSuccessCallback)
        callback();
    OnCurrentPlayerConnected(payload);
}

void GameLiftConnection::HandlePlayerIsReconnected(const PlayerIsReconnectedPayload& payload) {
    // The server is in the game, but this link never handled the GameCountdown that sets
    // isGameStarted and brings the players and the start. Play can't be resumed without them, so
    // the link closes before any reconnect state is reset.
    if (payload.isGameStateStarted && !isGameStarted) {
        RealtimeConnectionLogUtils::LogError("ReconnectMissedGameCountdown", AnalyticsDetails());
        return DisconnectAndCloseNow(DisconnectedReason::ReconnectMissedGameCountdown);
    }
    ResetReconnectCount();
    endOfLobbyTime.reset(); // a countdown to the game that follows tells only what is left of it
    connectivityTracker.ResetTimestamps();
    inputs.Resend();
    // Asked after Resend: a count above 0 leads to the Resending state, and only with 0 does play
    // go on at once.
    if (inputs.ToResend() > 0)
        SetState(ConnectionState::Resending);
    else
        EnterPlay();
}

float GameLiftConnection::SecondsUntil(std::int32_t closesInMillis) const {
    // The message has already travelled for a while, so the latency comes off: 5000 ms with a
    // latency of 120 gives 4.88 seconds. Widening to 64 bits first keeps the subtraction from
    // overflowing. The result is negative when the latency is the larger, as 100 and 120 give
    // -0.02.
    return float(std::int64_t(closesInMillis) - networkLatency) / 1000;
}

void GameLiftConnection::HandleLobbyReset() {
    // Without this, a later game countdown would be measured against a lobby end that no longer
    // holds.
    endOfLobbyTime.reset();
    OnClosingLobbyCancel();
}

void GameLiftConnection::HandleLobbyCountdown(const LobbyCountdownEventPayload& payload) {
    const float seconds = SecondsUntil(payload.closesInMillis);
    // Kept as a point on the monotonic clock, for HandleGameCountdown to compare with. The float
    // must be rounded explicitly, as it doesn't convert to whole ticks by itself. A further
    // countdown simply replaces the time.
    endOfLobbyTime = Time::Monotonic() + std::chrono::round<Ticks>(std::chrono::duration<float>(seconds));
    OnClosingLobbyStart(seconds);
}

void GameLiftConnection::HandleGameCountdown(const GameCountdownEventPayload& payload) {
    // The game starts once per link; a repeated countdown must not start the battle again.
    if (isGameStarted)
        return;
    if (endOfLobbyTime) {
        const Ticks expectedStart = *endOfLobbyTime + std::chrono::milliseconds(payload.closesInMillis);
        // Coming to the foreground after the start means that the countdown ran out while the app
        // was away. With a lobby end at 100 s and 5000 ms to go, the start is expected at 105 s: a
        // return at 110 s aborts, one at 103 s or exactly 105 s plays on. Without a known lobby
        // end, as after a reconnect, the check is left out.
        if (lastAppForegroundTime > expectedStart) {
            const auto seconds = [](Ticks time) { return std::chrono::duration<double>(time).count(); };
            L::ClassFormat("HandleGameCountdown AbortExpiredGameCountdown lastAppForeground {0} > expectedStart {1} "
                           "(lobby ended {2}",
                           seconds(lastAppForegroundTime), seconds(expectedStart), seconds(*endOfLobbyTime));
            return DisconnectAndCloseNow(DisconnectedReason::AbortExpiredGameCountdown);
        }
    }
    isGameStarted = true;
    Players players;
    for (const auto& [slot, player] : payload.playersInGame)
        players.push_back(player);
    // The listeners get the players before the start, so the leaderboard is filled when the battle
    // begins.
    OnBattleLeaderboardUpdate(players);
    OnBattleStart(SecondsUntil(payload.closesInMillis));
}

void GameLiftConnection::HandlePlayerLost(const PlayerLostEventPayload& payload) {
    // Asked first, so that the payload isn't turned into text for nothing.
    if (L::Enabled())
        L::Class("srvMsg:\n" + payload.ToString());
    OnLobbyPlayerDisconnect(payload);
}

void GameLiftConnection::HandleScoreUpdate(const ScoreUpdateEventPayload& payload) {
    // A faulty list is dropped whole and logged, so the listeners keep the leaderboard of the last
    // good update.
    if (const std::string fault = FaultOf(payload.playersInGame); fault.empty())
        OnBattleLeaderboardUpdate(payload.playersInGame);
    else
        L::ErrorRealTimeConnection(fault);
}

void GameLiftConnection::HandleVantorSessionResult(const VantorSessionResultEventPayload& result) {
    // Set before the event, so a listener that ends the link finds the result already noted.
    hasResult = true;
    OnVantorSessionReceived(result);
}

void GameLiftConnection::HandlePrizeDrawAchieved(const PrizeDrawAchievedPayload& payload) {
    const auto& zentide = ProfileManager::Player()->zentideInfo;
    // A player without zentideInfo counts as not eligible. The draw is then logged and the
    // listeners don't hear of it.
    if (zentide && zentide->eligible)
        OnPrizeDrawAchieved(payload.prizeDrawID);
    else
        L::ErrorRealTimeConnection("Received PrizeDraw:" + payload.prizeDrawID + " from server when non eligible.");
}

void GameLiftConnection::HandleMessagePayloadAck(const MessagePayloadAckPayload& payload) {
    // Acknowledge goes first, so that the log shows what is still to be acknowledged after this
    // message.
    const std::int32_t count = inputs.Acknowledge(payload.payloadId);
    RealtimeConnectionLogUtils::LogResendUpdate(count, inputs.ToAcknowledge(), payload.payloadId, "Acknowledged",
                                                AnalyticsDetails());
}

} // namespace Quarrow::Vexa
