/*
 * Carries a request for a match from the search to a running session. The two public requests
 * store their callbacks through Request, the search yields a server, and ConnectTo creates the
 * link and subscribes to it before connecting. When the server lets the player in,
 * CurrentPlayerConnectedHandler builds matchData and the session and reports success; failures on
 * the way go through Fail. A set failCallback marks a request as under way, and cancelling,
 * disconnecting and late location answers all depend on it. TearDown ends the link and a waiting
 * retry.
 */
#include "realtime/match/MultiplayerManager.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/errors/ErrorManager.h"
#include "app/location/LocationManager.h"
#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "config/Labels.h"
#include "config/LocalizedText.h"
#include "config/RuleSets.h"
#include "protocol/protocol_matchmaker.h"
#include "realtime/GameSessionId.h"
#include "realtime/channel/PubNubClient.h"
#include "realtime/connection/GameLiftConnection.h"
#include "realtime/match/VantorSession.h"
#include "realtime/match/ZentideSession.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

using namespace Protocol::MatchMaker;
using namespace Protocol::RealTime;

namespace {

const Registered<MultiplayerManager> registeredMultiplayerManager;

const Config::LocalizedString MATCHMAKING_ERROR_LOCATION_TITLE = Config::Create("MATCH_ERROR_LOCATION_TITLE", "Error.");
const Config::LocalizedString MATCHMAKING_ERROR_LOCATION_DESC =
    Config::Create("MATCH_ERROR_LOCATION_DESC", "Location has changed. Try Again");
const Config::LocalizedString MATCHMAKING_ERROR_MATCH_ALREADY_STARTED =
    Config::Create("MATCHMAKING_ERROR_MATCH_ALREADY_STARTED", "The match already started.");

void ShowPopup(const std::string& title, const std::string& text, Action onClosed, const std::string& details = {}) {
    App().ErrorManager()->ErrorPopup(title, text, details, Config::GetLabel(ConfigManager::Active(), "BUTTON_OK"),
                                     std::move(onClosed));
}

} // namespace

// The callbacks of an earlier request are overwritten without being run, so its caller hears
// nothing more. TearDown comes first, so that neither the old link nor a waiting retry can act on
// the new callbacks.
void MultiplayerManager::Request(RequestType type, const PlayerAnalyticsInfo& info, SuccessCallback onSuccess,
                                 FailCallback onFail) {
    TearDown();
    ++request;
    requestType = type;
    analyticsInfo = info;
    successCallback = std::move(onSuccess);
    failCallback = std::move(onFail);
}

void MultiplayerManager::RequestVantorMatch(const PlayerAnalyticsInfo& info, SuccessCallback onSuccess,
                                            FailCallback onFail) {
    Request(RequestType::Vantor, info, std::move(onSuccess), std::move(onFail));
    // Reset here and not in FindVantorMatch, which the retries call as well; there the count would
    // never reach its limit.
    lobbyConnectRetries = 0;
    FindVantorMatch();
}

void MultiplayerManager::FindVantorMatch() {
    App().ServerConnection()->RequestVantorMatchMaking(
        [this](const MatchMakerInfo& info) {
            ConnectTo(info, ConfigManager::Active().settings->vantorDisconnectedInactivityMs);
        },
        std::bind_front(&MultiplayerManager::Fail, this));
}

void MultiplayerManager::RequestZentideMatch(const std::string& eventId, const PlayerAnalyticsInfo& info,
                                             SuccessCallback onSuccess, FailCallback onFail) {
    Request(RequestType::Zentide, info, std::move(onSuccess), std::move(onFail));
    // Kept beyond the search, because RuleSetOfRequest looks up the rules of this event once the
    // player is let in.
    requestedEventId = eventId;
    if (!App().LocationManager()->HasLocationPermission())
        return FindZentideMatch(eventId, {});
    const auto find = [this, eventId, own = request](bool, const auto& location) {
        // Two checks, for two cases. If request 4 waits for the location and request 5 begins, the
        // answer finds 4 != 5 and is dropped. A cancel leaves the number as it is but clears
        // failCallback. A request made without a fail callback would therefore stop here too.
        if (own == request && failCallback) // else the request was cancelled meanwhile
            FindZentideMatch(eventId, location);
    };
    App().LocationManager()->GetLocationInfo(find, /*showGpsErrorPopup*/ true);
}

void MultiplayerManager::FindZentideMatch(const std::string& eventId,
                                          const std::optional<Protocol::Common::GPSLocation>& location) {
    App().ServerConnection()->RequestZentideMatchMaking(
        eventId, location,
        [this](const MatchMakerInfo& found) {
            ConnectTo(found, ConfigManager::Active().settings->zentideDisconnectedInactivityMs);
        },
        std::bind_front(&MultiplayerManager::Fail, this));
}

void MultiplayerManager::CancelRequest() {
    // Clearing failCallback first marks the request as over, so a disconnect raised during the
    // steps below isn't reported as a failure. After a join it is already null, and the call does
    // nothing.
    if (!std::exchange(failCallback, nullptr))
        return;
    successCallback = nullptr;
    App().ServerConnection()->CancelMatchMaking();
    // The server has to be told while the link still exists, as TearDown destroys it.
    if (realTimeServerConnection)
        realTimeServerConnection->NotifyLobbyDisconnect();
    TearDown();
}

void MultiplayerManager::Fail(MatchMakingError error) {
    L::ClassFormat("Matchmaking has failed: {0}", int(error));
    successCallback = nullptr;
    // Both callbacks are taken out before the call, so the caller may start a new request from
    // within it without losing the new callbacks. A second failure of the same request finds none
    // and only logs.
    if (const FailCallback callback = std::exchange(failCallback, nullptr))
        callback(error);
}

void MultiplayerManager::ConnectTo(const MatchMakerInfo& info, std::int32_t reconnectTimeoutMs) {
    // Host and port joined by a colon; the result becomes the roomId of matchData when the player
    // is let in.
    serverAddress = info.ipAddress + ":" + std::to_string(info.port);
    parsedGameSessionId = ParseGameSessionId(info.gameSessionId);
    // Comes before ConnectToServer, so that the handlers are in place when the first event of the
    // link is raised.
    InitializeRealtimeConnection(CreateRealtimeServer());
    // A restart ends the link together with this manager.
    realTimeServerConnection->ConnectToServer(
        info, analyticsInfo, reconnectTimeoutMs, [] { L::Class("The game server has let the player in"); },
        std::bind_front(&MultiplayerManager::RealtimeConnectFailHandler, this));
}

Ref<IRealTimeServerConnection> MultiplayerManager::CreateRealtimeServer() const {
    return SceneObject::Create("RealtimeServer")->AddComponent<GameLiftConnection>();
}

void MultiplayerManager::InitializeRealtimeConnection(Ref<IRealTimeServerConnection> connection) {
    // Thrown before any member changes. A link that is still current must have been ended by then,
    // as Request does through TearDown, since the assignment below merely replaces it.
    if (!connection)
        throw VexaException("The provided server connection object is not implementing IRealTimeServerConnection.");
    realTimeServerConnection = connection;
    connection->Setup();
    connection->OnNetworkDisconnected.Add(this, &MultiplayerManager::DisconnectFromServerHandler);
    connection->OnCurrentPlayerConnected.Add(this, &MultiplayerManager::CurrentPlayerConnectedHandler);
    connection->OnMatchAlreadyStartedReceived.Add(this, &MultiplayerManager::MatchAlreadyStartedHandler);
    // Raised last, so the listeners get a link that is set up and already the current one.
    OnRealtimeServerCreated(connection);
}

std::string MultiplayerManager::RuleSetOfRequest() const {
    const Config::Data& data = ConfigManager::Active();
    // The lookup by at throws when the configuration lacks the event, which is why the caller
    // wraps it in Guarded.
    return requestType == RequestType::Vantor ? data.settings->defaultDravixDataVantor
                                              : data.zentideEvents.at(requestedEventId).dravixDataId;
}

void MultiplayerManager::CurrentPlayerConnectedHandler(const PlayerIsConnectedEventPayload& payload) {
    matchData = Vexa::MatchData{realTimeServerConnection, {serverAddress, payload.gameSeed, payload.maxPlayers}};
    // matchData already exists without rules at this point, so a failure in here leaves rules null
    // while the address, seed and player count stand.
    Guarded("taking over the rules of a match", [this] {
        matchData->ruleSetId = RuleSetOfRequest();
        matchData->rules = Config::CreateDravixData(ConfigManager::Active(), matchData->ruleSetId);
    });
    // The session is created before the success callback runs, so that the callback can already
    // get it from MultiplayerSession().
    if (requestType == RequestType::Vantor)
        session = std::make_shared<VantorSession>(realTimeServerConnection, payload);
    else
        session = std::make_shared<ZentideSession>(realTimeServerConnection, payload);
    // From here on the request is over: a later disconnect no longer counts as a failed request,
    // and CancelRequest has no effect.
    failCallback = nullptr;
    if (const SuccessCallback callback = std::exchange(successCallback, nullptr))
        callback(*matchData);
}

void MultiplayerManager::RealtimeConnectFailHandler() {
    Fail(MatchMakingError::RealtimeConnectionFailed);
    TearDown();
}

/// A link may also end before the server has let the player in.
void MultiplayerManager::DisconnectFromServerHandler(const DisconnectedInfo&) {
    OnRealtimeDisconnected();
    // Still set only when the player hasn't been let in. After the join, the event above is all
    // that this manager raises.
    if (failCallback)
        RealtimeConnectFailHandler();
}

void MultiplayerManager::MatchAlreadyStartedHandler() {
    // This request is tied to one event, so it fails at once. A Vantor request may search again
    // for another match.
    if (requestType == RequestType::Zentide) {
        Fail(MatchMakingError::RealtimeAlreadyStarted);
        return TearDown();
    }
    TearDown();
    const Config::Settings& settings = *ConfigManager::Active().settings;
    // With a limit of 3, the count goes 0, 1, 2 and lets three retries through; the fourth started
    // match finds 3 and fails.
    if (lobbyConnectRetries >= settings.lobbyConnectMaxRetries)
        return Fail(MatchMakingError::RealtimeAlreadyStarted);
    // The cast comes before the division and keeps the fraction: 1500 ms wait 1.5 seconds. The
    // callbacks stay set meanwhile, so CancelRequest works during the wait. The retry calls
    // FindVantorMatch rather than a new request, which would replace the callbacks and reset the
    // count.
    retryDelay = Tween::Delay(float(settings.lobbyConnectRetryDelayMs) / 1000, [this] {
                     ++lobbyConnectRetries;
                     FindVantorMatch();
                 }).OwnedBy(*this);
}

void MultiplayerManager::DestroyServerConnection() {
    if (!realTimeServerConnection)
        return;
    // The member is emptied first, so a call that comes back here during the destruction finds no
    // link and returns.
    const Ref<IRealTimeServerConnection> connection = std::exchange(realTimeServerConnection, nullptr);
    // Otherwise a link that is ended on purpose could report a disconnect, and
    // DisconnectFromServerHandler would take it for a failure.
    connection->OnNetworkDisconnected.Remove(this, &MultiplayerManager::DisconnectFromServerHandler);
    connection->Destroy();
    OnRealtimeServerDestroyed();
}

void MultiplayerManager::TearDown() {
    std::exchange(retryDelay, {}).Cancel();
    DestroyServerConnection();
}

std::shared_ptr<IPubNubConnection> MultiplayerManager::CreatePubNubConnection(const std::string& subscribeKey,
                                                                              const std::string& authKey) {
    pubNubConnection = std::make_shared<PubNubClient>();
    pubNubConnection->InitializePubNub(subscribeKey, authKey);
    return pubNubConnection;
}

void MultiplayerManager::DestroyPubNubConnection() {
    // Taken out of the member first, so the listeners of the event already find no client, and a
    // second call does nothing.
    if (const auto connection = std::exchange(pubNubConnection, nullptr)) {
        connection->TearDown();
        OnPubnubConnectionDestroyed();
    }
}

void MultiplayerManager::ShowMatchErrorPopup(MatchMakingError error, Action onClosed) const {
    // A value that no case names shows no popup, and then onClosed doesn't run either.
    switch (error) {
    case MatchMakingError::PlayerBanned:
        return ShowPlayerBannedPopup(std::move(onClosed));
    case MatchMakingError::AlreadyStarted:
        return ShowPopup("Oops", Config::LocalizedValue(MATCHMAKING_ERROR_MATCH_ALREADY_STARTED), std::move(onClosed));
    case MatchMakingError::RealtimeConnectionFailed:
    case MatchMakingError::RealtimeAlreadyStarted:
        return ShowPopup("Oops", "Something went wrong", std::move(onClosed));
    case MatchMakingError::LocationChanged:
        return ShowPopup(Config::LocalizedValue(MATCHMAKING_ERROR_LOCATION_TITLE),
                         Config::LocalizedValue(MATCHMAKING_ERROR_LOCATION_DESC), std::move(onClosed));
    }
}

void MultiplayerManager::ShowPlayerBannedPopup(Action onClosed) const {
    ShowPopup("Banned", Config::LocalizedValue(ConfigManager::Active().settings->playerBannedMessage),
              std::move(onClosed));
}

void MultiplayerManager::ShowDisconnectPopup(const std::string& details, Action onClosed) const {
    ErrorManager::LogSilentServer();
    const Config::Data& data = ConfigManager::Active();
    ShowPopup(Config::GetLabel(data, "ERROR_CONNECTION_TITLE"), Config::GetLabel(data, "ERROR_CONNECTION_DESC"),
              std::move(onClosed), details);
}

void MultiplayerManager::ShowDisconnectPopup(const DisconnectedInfo& info, Action onClosed) const {
    if (const std::optional<std::string> refusal = ExplainRefusal(info))
        ShowPopup(Config::GetLabel(ConfigManager::Active(), "ERROR_CONNECTION_TITLE"), *refusal, std::move(onClosed),
                  info.details);
    else
        ShowDisconnectPopup(info.details, std::move(onClosed));
}

std::optional<std::string> MultiplayerManager::ExplainRefusal(const DisconnectedInfo& info) {
    // The reason of the server is consulted only for a RealTimeError, the kind of disconnect that
    // HandleServerError raises with one.
    return info.reason == DisconnectedReason::RealTimeError
               ? ErrorManager::GetNetworkErrorDetail(info.realTimeErrorReason)
               : std::nullopt;
}

} // namespace Quarrow::Vexa
