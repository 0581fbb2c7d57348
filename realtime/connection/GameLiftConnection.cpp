/*
 * Runs one player's link to a game server as a state machine that Update drives. ConnectToServer
 * makes a client and introduces the player; after that Update pings, sends inputs in batches,
 * polls for events and watches for silence. A loss, whether reported by the transport or found
 * through silence, ends in PeerDisconnectedEventHandler, which chooses between a new attempt, the
 * caller's failure callback and closing. Each attempt gets a new client, while the input stream
 * and the connectivity tracker live on and carry unacknowledged inputs across.
 */
#include "realtime/connection/GameLiftConnection.h"

#include "analytics/WelkoManager.h"
#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/log/RealtimeConnectionLogUtils.h"
#include "app/profile/ProfileManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "base/Enumeration.h"
#include "config/DateTimes.h"
#include "engine/DravixEngine.h"
#include "protocol/config.h"
#include "realtime/ClientMessagePayload.h"
#include "realtime/GameSessionId.h"
#include "realtime/transport/TCPClientLibrary.h"
#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

const Registered<GameLiftConnection> registeredGameLiftConnection;

namespace {

constexpr std::int32_t millisecondsBetweenAttempts = 1000;

/// The present settings, which a new configuration may replace in the middle of a match.
const Config::Settings& Settings() {
    return *ConfigManager::Active().settings;
}

// Without a previous time it is due at once. The end of the period counts: with a previous time of
// 5000 ms and a period of 1000, it is due from 6000 on.
bool IsDue(std::optional<Ticks> previous, std::int32_t periodMs) {
    return !previous || Time::Monotonic() - *previous >= std::chrono::milliseconds(periodMs);
}

ClientMessagePayload MakePayload(ClientEventType type) {
    return CreateClientMessagePayload(type, Config::FromDateTime(Time::DeviceUtc()));
}

ExtraInfo DescribeDevice() {
    const Profile::PlayerPreferences& preferences = *ProfileManager::Player()->playerPreferences;
    ExtraInfo info(AppInfo::Instance().Model());
    info.screenWidth = std::int16_t(Screen::Width());
    info.screenHeight = std::int16_t(Screen::Height());
    info.vibrationEnabled = App().VibrationEnabled();
    info.sensitivity = preferences.touchSensitivity;
    info.themeId = preferences.selectedTheme;
    info.musicEnabled = preferences.enabledMusic;
    info.soundEnabled = preferences.enabledSound;
    return info;
}

} // namespace

bool GameLiftConnection::IsConnected() const {
    return connectionState == ConnectionState::Connected || connectionState == ConnectionState::GameOver;
}

Ticks GameLiftConnection::Silence() const {
    return connectionState == ConnectionState::Closed ? Ticks() : Time::Monotonic() - lastMessageTime;
}

std::string GameLiftConnection::PlayerId() const {
    return client ? client->RealTimePlayer().playerID : "";
}

// An id of psess-12ab gives 12ab, and one without the prefix is returned unchanged.
std::string GameLiftConnection::CleanPlayerSessionId() const {
    constexpr std::string_view prefix = "psess-";
    const std::string id = PlayerSessionId();
    return id.starts_with(prefix) ? id.substr(prefix.size()) : id;
}

std::string GameLiftConnection::AnalyticsDetails() const {
    return matchmakerInfo.ipAddress + ":" + std::to_string(matchmakerInfo.port) + "|"
           + ParseGameSessionId(matchmakerInfo.gameSessionId).value_or("");
}

void GameLiftConnection::SetState(ConnectionState state) {
    connectionState = state;
    OnReconnecting(IsRestoring());
}

// Resending counts too, because new inputs are still held back: SendBatch needs IsConnected, which
// is false in both states.
bool GameLiftConnection::IsRestoring() const {
    return connectionState == ConnectionState::Reconnecting || connectionState == ConnectionState::Resending;
}

// isGameOver outlives a loss, so a game that ended while the link was down comes back as GameOver
// and not as Connected.
void GameLiftConnection::EnterPlay() {
    SetState(isGameOver ? ConnectionState::GameOver : ConnectionState::Connected);
}

void GameLiftConnection::Setup() {
    heartbeatSteps = Settings().realtimeHeartbeatSteps;
    App().OnResumeApplication.Add(this, [this] { lastAppForegroundTime = Time::Monotonic(); });
}

void GameLiftConnection::ConnectToServer(const Protocol::MatchMaker::MatchMakerInfo& info,
                                         const PlayerAnalyticsInfo& analyticsInfo, std::int32_t reconnectTimeoutMs,
                                         Action successCallback, Action failCallback) {
    SetState(ConnectionState::Connecting);
    connectivityTracker.ResetTimestamps();
    lastMessageTime = Time::Monotonic();
    ResetReconnectCount();
    connectSuccessCallback = std::move(successCallback);
    connectFailureCallback = std::move(failCallback);
    matchmakerInfo = info;
    // This is a span, not a deadline; IncrementReconnectCount adds it to the time of the first
    // loss. With 30000 ms from the caller and 5000 ms of allowed inactivity it is 35 seconds.
    reconnectTimeout =
        std::chrono::milliseconds(reconnectTimeoutMs) + std::chrono::milliseconds(Settings().peerInactivityMs);
    // matchmakerInfo has to be set by now, since the client and the analytics details are built
    // from it. The client in turn has to exist before DescribePlayer, which reads the player's id
    // from it.
    CreateConnectionClient();
    SendNow(DescribePlayer(analyticsInfo));
}

std::unique_ptr<IConnectionLibrary> GameLiftConnection::CreateConnectionLibrary(TCPConnectivityTracker& tracker) {
    auto library = std::make_unique<TCPClientLibrary>(tracker);
    library->SetAnalyticsDetails(AnalyticsDetails());
    return library;
}

void GameLiftConnection::CreateConnectionClient() {
    client = std::make_shared<ConnectionClient>(matchmakerInfo, CreateConnectionLibrary(connectivityTracker),
                                                connectivityTracker);
    client->OnMessageReceivedEvent.Add(this, &GameLiftConnection::HandleMessage);
    client->OnNetworkErrorEvent.Add(this, [](const std::string& error) { L::Class("NETWORK ERRROR: " + error); });
    client->OnNetworkReceiveUnconnectedEvent.Add(
        this, [](const std::string& reason) { L::Class("Network Unconnected Event : " + reason); });
    client->OnNetworkLatencyEvent.Add(this, [this](std::int32_t latency) {
        networkLatency = latency;
        OnReceivePing(latency);
    });
    client->OnPeerDisconnect.Add(this, [this](LibraryDisconnectedReason reason, const std::string& details) {
        PeerDisconnectedEventHandler(DisconnectedReason::Library, details, reason);
    });
}

void GameLiftConnection::DestroyConnectionClient() {
    // The member is null before Destroy runs, so whatever that call sets off already finds no
    // client.
    if (const std::shared_ptr<ConnectionClient> old = std::exchange(client, nullptr))
        old->Destroy();
}

ClientMessagePayload GameLiftConnection::DescribePlayer(const PlayerAnalyticsInfo& analyticsInfo) const {
    ClientMessagePayload payload = MakePayload(ClientEventType::PlayerConnect);
    payload.playerConnectEventPayload
        .emplace(client->RealTimePlayer().playerID, matchmakerInfo.playerSessionId,
                 std::string(Engine::DravixEngine::Hash), matchmakerInfo.gameSessionId,
                 WelkoManager::GetDeviceAnalyticsInfo(), analyticsInfo)
        .extraInfo = DescribeDevice();
    return payload;
}

// Without a client the message is dropped, not queued. What has to survive a loss belongs in the
// input stream.
void GameLiftConnection::SendNow(const ClientMessagePayload& payload) {
    if (client)
        client->Send({&payload, 1});
}

void GameLiftConnection::SendNow(ClientEventType type) {
    SendNow(MakePayload(type));
}

void GameLiftConnection::Update() {
    // While the game stood still nothing was polled, so that time says nothing about the server.
    // If it counted as silence, a pause of 20 seconds against a limit of 5 could pass for a lost
    // link.
    if (standstill.HasStoodStill(Time::Monotonic())) {
        connectivityTracker.ResetTimestamps();
        lastMessageTime = Time::Monotonic();
    }
    // This second reference keeps the client alive until PollEvents returns, even if one of its
    // events makes the link drop it.
    const std::shared_ptr<ConnectionClient> polled = client;
    if (polled && connectionState != ConnectionState::Closed) {
        SendPing();
        // Resent inputs are older than the queued ones and go first. Once none are left,
        // SendResentBatch enters play, and SendBatch can send new inputs in the same call.
        SendResentBatch();
        SendBatch();
        polled->PollEvents();
        // The state is read again, since the events just polled may have changed it and with it
        // the timeout that applies.
        if (connectionState == ConnectionState::Connecting || connectionState == ConnectionState::Reconnecting)
            MonitorKeepaliveTimeout(Settings().clientSocketSetupTimeoutMs);
        else if (IsConnected())
            MonitorKeepaliveTimeout(Settings().peerInactivityMs);
    }
    // A loss found just above leaves the client null, so a new attempt can start in this same
    // call. While an attempt has a client, no second one is started beside it.
    if (connectionState == ConnectionState::Reconnecting && !client)
        TryToReconnect();
}

void GameLiftConnection::SendPing() {
    const bool isAccepted = IsConnected() || connectionState == ConnectionState::Resending;
    if (!isAccepted || !IsDue(lastPing, Settings().clientPingRateMs))
        return;
    SendNow(ClientEventType::Ping);
    lastPing = Time::Monotonic();
}

void GameLiftConnection::SendResentBatch() {
    if (connectionState != ConnectionState::Resending)
        return;
    // Play resumes once the last batch has been handed over, without waiting for acknowledgements.
    // With 30 inputs the batches are 12, 12 and 6, and the call after those finds none left. The
    // check precedes the rate limit, which therefore doesn't delay the change.
    if (inputs.ToResend() == 0) {
        connectivityTracker.ResetTimestamps();
        return EnterPlay();
    }
    if (!IsDue(previousResentBatch, Settings().clientSendBatchRateMs))
        return;
    L::ClassFormat("ResendMessagesForReconnect {0} ({1})", inputs.ToResend(), inputs.ToAcknowledge());
    previousResentBatch = Time::Monotonic();
    client->Send(inputs.TakeResentBatch());
}

void GameLiftConnection::SendBatch() {
    if (!IsConnected() || !IsDue(previousBatch, Settings().clientSendBatchRateMs))
        return;
    // An empty batch doesn't move previousBatch, so the first input after a quiet spell needn't
    // wait for a new period.
    if (const InputStream::Batch batch = inputs.TakeBatch(); !batch.empty()) {
        previousBatch = Time::Monotonic();
        RealtimeConnectionLogUtils::LogResendUpdate(std::int32_t(batch.size()), inputs.ToAcknowledge(),
                                                    batch.back().payloadId, "Sent", AnalyticsDetails());
        client->Send(batch);
    }
}

void GameLiftConnection::SendDoNothing(std::int32_t step) {
    inputs.Add(step, DravixEventType::DoNothing, clientPlayerBattlePosition);
}

void GameLiftConnection::NotifyPlayerInput(const Engine::DravixEvent& dravixEvent,
                                           const std::optional<VEXA::DravixGesture::GestureMetadata>& metadata) {
    // The wire has other numbers for the inputs, but the same names.
    if (const auto type = VEXA::ValueOf<DravixEventType>(Engine::ToString(dravixEvent.type)))
        inputs.Add(dravixEvent.step, *type, clientPlayerBattlePosition, metadata);
}

// Signs of life count as inputs too, so they come at intervals, and not while the player acts
// often enough. With heartbeatSteps at 60 and the last input at step 100, step 160 adds nothing
// and step 161 adds one.
void GameLiftConnection::NotifyChangeStep(std::int32_t step) {
    if (step - inputs.LastMoveStep() > heartbeatSteps)
        SendDoNothing(step);
}

void GameLiftConnection::NotifyNewDiagnosticPayload(const DiagnosticPayload& payload) {
    inputs.AddDiagnostics(payload);
}

void GameLiftConnection::NotifyScore(std::int32_t score) {
    if (client) {
        client->RealTimePlayer().score = score;
    } else {
        L::Class("client is null");
        L::Class("client.RealTimePlayer is null");
    }
}

void GameLiftConnection::NotifyGameOver(std::int32_t step, bool didWin) {
    if (connectionState == ConnectionState::Closed)
        return L::ClassFormat("NotifyGameOver skipped connection already closed; step: {0} didWin: {1}", step, didWin);
    // Queued even while the link is down, so that the stream still reaches the last step once it
    // is restored.
    SendDoNothing(step);
    isGameOver = true;
    if (connectionState == ConnectionState::Connected)
        EnterPlay();
}

void GameLiftConnection::MonitorKeepaliveTimeout(std::int32_t timeoutMs) {
    const Ticks lastReceive = connectivityTracker.LastReceiveTimestamp();
    if (!IsDue(lastReceive, timeoutMs))
        return;
    const Ticks silence = Time::Monotonic() - lastReceive;
    RealtimeConnectionLogUtils::LogError("KeepaliveTimeout",
                                         Format("Nothing has come since {0}, for {1} ms", Time::DeviceUtc() - silence,
                                                silence / std::chrono::milliseconds(1)));
    // Without this the same silence would be reported again at the next call, for instance while
    // the state stays Connecting after the failure callback.
    connectivityTracker.ResetTimestamps();
    PeerDisconnectedEventHandler(DisconnectedReason::KeepaliveTimeout, "", LibraryDisconnectedReason::Custom);
}

void GameLiftConnection::PeerDisconnectedEventHandler(DisconnectedReason reason, const std::string& details,
                                                      LibraryDisconnectedReason libraryReason) {
    RealtimeConnectionLogUtils::LogDisconnect(DisconnectedInfo(reason, details, libraryReason).details,
                                              AnalyticsDetails());
    // Reconnecting and Resending count as well as a working link, so a failed attempt comes
    // through here again and leads to the next one, until ShouldReconnect refuses.
    if (!hasResult && (IsConnected() || IsRestoring())) {
        if (!ShouldReconnect())
            return DisconnectAndCloseNow(DisconnectedReason::AbortReconnect, details);
        L::Class("Will Reconnect");
        IncrementReconnectCount();
        DestroyConnectionClient();
        return SetState(ConnectionState::Reconnecting);
    }
    const Action callback = connectFailureCallback; // the call may destroy this link
    if (connectionState == ConnectionState::Connecting && callback) {
        L::ClassFormat("Calling connectFailureCallback for disconnect reason {0} {1} {2}", NameOf(reason),
                       NameOf(libraryReason), details);
        return callback();
    }
    DisconnectAndCloseNow(reason, details, libraryReason);
}

bool GameLiftConnection::ShouldReconnect() const {
    const Ticks now = Time::Monotonic();
    // At the first loss nextReconnectTimeout is unset or left from an earlier loss, so it mustn't
    // be compared yet.
    if (reconnectCount == 0 || now <= nextReconnectTimeout)
        return true;
    const auto seconds = [](Ticks time) { return std::chrono::duration<double>(time).count(); };
    RealtimeConnectionLogUtils::LogError(
        "AbortReconnect", Format("Attempt {0} now {1} exceeds timeout {2} ({3})", reconnectCount, seconds(now),
                                 seconds(nextReconnectTimeout), seconds(reconnectTimeout)));
    return false;
}

// The first loss sets the deadline, and further failures don't move it. With a loss at 100 s and a
// reconnectTimeout of 35 s, an attempt that fails at 120 s is followed by another, and one that
// fails at 136 s ends the link.
void GameLiftConnection::IncrementReconnectCount() {
    if (reconnectCount++ == 0)
        nextReconnectTimeout = Time::Monotonic() + reconnectTimeout;
}

void GameLiftConnection::TryToReconnect() {
    if (!IsDue(previousAttempt, millisecondsBetweenAttempts))
        return;
    RealtimeConnectionLogUtils::LogReconnect("Attempt " + std::to_string(reconnectCount), AnalyticsDetails());
    previousAttempt = Time::Monotonic();
    connectivityTracker.ResetTimestamps();
    CreateConnectionClient();
    client->RealTimePlayer().battlePosition = clientPlayerBattlePosition;

    ClientMessagePayload payload = MakePayload(ClientEventType::PlayerReconnect);
    payload.PlayerReconnectEventPayload.emplace(matchmakerInfo.playerSessionId);
    SendNow(payload);
}

/// The listeners still see the state from before.
void GameLiftConnection::DisconnectAndCloseNow(DisconnectedReason reason, const std::string& details,
                                               LibraryDisconnectedReason libraryReason) {
    // isClosing covers the time in which the listeners run and the state isn't Closed yet. A
    // listener that causes another close ends up here, and OnNetworkDisconnected isn't raised
    // twice.
    if (connectionState == ConnectionState::Closed || std::exchange(isClosing, true))
        return L::Class("DisconnectAndCloseNow skipped, connection already Closed");
    Guarded("the end of the link", [&] { OnNetworkDisconnected(DisconnectedInfo(reason, details, libraryReason)); });
    SetState(ConnectionState::Closed);
}

void GameLiftConnection::Destroy() {
    L::Class("Calling Destroy()!");
    // Those of OnReconnecting and OnVantorSessionReceived stay.
    const auto dropListeners = [](auto&... events) { (events.Clear(), ...); };
    dropListeners(OnLobbyPlayerConnect, OnLobbyPlayerDisconnect, OnClosingLobbyStart, OnClosingLobbyCancel,
                  OnBattleStart, OnMatchAlreadyStartedReceived, OnCurrentPlayerWin, OnCurrentPlayerLose,
                  OnBattleLeaderboardUpdate, OnPrizeDrawAchieved, OnCurrentPlayerConnected, OnReceivePing,
                  OnPacketMetricsUpdate, OnNetworkDisconnected);
    UnsubscribeConnectCallbacks();
    StartRoutine(DestroySoon());
}

Routine GameLiftConnection::DestroySoon() {
    // Closed comes first, so that Update stops sending and polling at once, while the client lives
    // on for its delay to let the last messages out.
    SetState(ConnectionState::Closed);
    if (client) {
        L::ClassFormat("Destroying client after delay {0} seconds!", client->DestroyDelay());
        co_await RealSeconds(client->DestroyDelay());
        L::Class("Destroy client now");
        DestroyConnectionClient();
    }
    Object().Destroy();
}

} // namespace Quarrow::Vexa
