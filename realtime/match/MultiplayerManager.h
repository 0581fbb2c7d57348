// Turns the wish to play against others into a joined match: it has a game server found, connects to it, and creates
// the session of the mode when the server lets the player in.
#pragma once

#include "app/core/BaseManager.h"
#include "backend/requests/IServerConnection.h"
#include "realtime/channel/IPubNubConnection.h"
#include "realtime/match/MatchData.h"
#include "realtime/match/MultiplayerSession.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Vexa {

/// A request ends in one of its two callbacks, unless it is cancelled. A new request takes the place of the one before,
/// and ends its link.
class MultiplayerManager : public BaseManager<> {
public:
    using MatchMakingError = Server::MatchMakingError;
    using SuccessCallback = std::function<void(const Vexa::MatchData&)>;
    using FailCallback = std::function<void(MatchMakingError)>;
    using PlayerAnalyticsInfo = Protocol::RealTime::PlayerAnalyticsInfo;

    Event<Ref<IRealTimeServerConnection>> OnRealtimeServerCreated;
    Event<> OnRealtimeServerDestroyed, OnRealtimeDisconnected, OnPubnubConnectionDestroyed;

    void RequestVantorMatch(const PlayerAnalyticsInfo& info, SuccessCallback onSuccess, FailCallback onFail);
    /// Takes the device's location along, if the player lets it be known.
    void RequestZentideMatch(const std::string& eventId, const PlayerAnalyticsInfo& info, SuccessCallback onSuccess,
                             FailCallback onFail);
    /// Gives up the request that is under way, and the seat if there is one already. Neither callback runs.
    void CancelRequest();

    /// Subscribes to a link, which becomes the current one, and sets it up. Throws when there is no link.
    void InitializeRealtimeConnection(Ref<IRealTimeServerConnection> connection);
    /// Ends the link, if there is one. The lobby's controller calls this when the player leaves before the game, and
    /// from then on it is up to the game's controller.
    void DestroyServerConnection();
    /// Also gives up a retry that is still to come.
    void TearDown();

    /// Makes a client for the channel of a tournament, in place of the one before.
    std::shared_ptr<IPubNubConnection> CreatePubNubConnection(const std::string& subscribeKey,
                                                              const std::string& authKey);
    /// Does nothing when there is no client.
    void DestroyPubNubConnection();
    /// Null when there is no client.
    const std::shared_ptr<IPubNubConnection>& PubNubConnection() const { return pubNubConnection; }

    // The callback runs when the player closes the popup.
    void ShowMatchErrorPopup(MatchMakingError error, Action onClosed = {}) const;
    void ShowPlayerBannedPopup(Action onClosed = {}) const;
    /// Tells that the connection to a match is lost, and what to do.
    void ShowDisconnectPopup(const std::string& details, Action onClosed) const;
    /// The same, but where the server has refused the player, the popup tells why.
    void ShowDisconnectPopup(const DisconnectedInfo& info, Action onClosed) const;
    /// Why the server has refused the player. None when it hasn't, or when no text is configured.
    static std::optional<std::string> ExplainRefusal(const DisconnectedInfo& info);

    /// Null when there is no link.
    const Ref<IRealTimeServerConnection>& RealtimeServer() const { return realTimeServerConnection; }
    // What follows describes the last match that was joined, also after its end.
    const std::optional<Vexa::MatchData>& MatchData() const { return matchData; }
    const std::optional<std::string>& ParsedGameSessionId() const { return parsedGameSessionId; }
    const std::shared_ptr<Vexa::MultiplayerSession>& MultiplayerSession() const { return session; }

private:
    enum class RequestType { Vantor, Zentide };

    void Request(RequestType type, const PlayerAnalyticsInfo& info, SuccessCallback onSuccess, FailCallback onFail);
    void FindVantorMatch();
    void FindZentideMatch(const std::string& eventId, const std::optional<Protocol::Common::GPSLocation>& location);
    std::string RuleSetOfRequest() const;
    void ConnectTo(const Protocol::MatchMaker::MatchMakerInfo& info, std::int32_t reconnectTimeoutMs);
    Ref<IRealTimeServerConnection> CreateRealtimeServer() const;
    void Fail(MatchMakingError error);

    void CurrentPlayerConnectedHandler(const Protocol::RealTime::PlayerIsConnectedEventPayload& payload);
    void RealtimeConnectFailHandler();
    void MatchAlreadyStartedHandler();
    void DisconnectFromServerHandler(const DisconnectedInfo& info);

    // These belong to the latest request, which is under way as long as there is a failCallback.
    SuccessCallback successCallback;
    FailCallback failCallback;
    PlayerAnalyticsInfo analyticsInfo;
    RequestType requestType = RequestType::Vantor;
    std::string requestedEventId; // of a tournament
    std::int32_t lobbyConnectRetries = 0;
    Tween retryDelay;
    int request = 0; // the number of the latest request
    std::shared_ptr<IPubNubConnection> pubNubConnection;
    std::string serverAddress;
    Ref<IRealTimeServerConnection> realTimeServerConnection;
    std::optional<Vexa::MatchData> matchData;
    std::optional<std::string> parsedGameSessionId;
    std::shared_ptr<Vexa::MultiplayerSession> session;
};

} // namespace Quarrow::Vexa
