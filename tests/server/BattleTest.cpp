/*
 * Plays battles between simulated clients and a real Matches object, with no network and on a
 * clock that moves only when a test lets time pass. Pass() advances the clock in ticks; at each
 * one the clients play their engines up to the present and hand over batches of inputs, the server
 * ticks, and Deliver() carries its messages back into BattleClient::Take. A client starts its
 * engine from the seed and countdown that it was sent, and keeps its inputs until they are
 * acknowledged, so that they can be sent again after a reconnect. What the matches would store is
 * collected in results and games.
 */
#include "tests/server/BattleTest.h"

#include "config/DateTimes.h"
#include "config/RuleSets.h"
#include "protocol/Encodings.h"
#include "server/Disk.h"

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;

namespace {

// One second of play, as the engines run at 60 steps a second.
constexpr int heartbeatSteps = 60;
constexpr std::size_t mostInBatch = 12, mostFrameBytes = 16384;
// Added to the announced start, so a client begins 40 ms after the moment that the countdown
// gives.
constexpr auto latency = 40ms;

} // namespace

// The client

void BattleClient::Remove(const RealTimePlayer& one) {
    const auto found = std::ranges::find(players, one.name, &RealTimePlayer::name);
    if (found != players.end())
        players.erase(found);
}

std::vector<std::string> BattleClient::Names() const {
    std::vector<std::string> names;
    for (const RealTimePlayer& one : players)
        names.push_back(one.name);
    return names;
}

void BattleClient::Take(const ServerMessage& message, Ticks now) {
    if (message.error) {
        // An error is kept apart and doesn't count as an event, so Count() and Has() don't see it.
        error = message.error->reason;
        return;
    }
    events.push_back(message.eventType);
    switch (message.eventType) {
    case ServerEventType::PlayerIsConnected:
        seed = message.playerIsConnectedEventPayload->gameSeed;
        seat = message.playerIsConnectedEventPayload->boardPosition;
        for (const auto& [position, one] : message.playerIsConnectedEventPayload->playersInGame)
            players.push_back(one);
        break;
    case ServerEventType::PlayerConnected:
        players.push_back(*message.playerConnectedEventPayload->player);
        break;
    case ServerEventType::PlayerLost:
        Remove(*message.playerLostEventPayload->player);
        break;
    case ServerEventType::LobbyCountdown:
        lobbyCloses = now + std::chrono::milliseconds(message.lobbyCountdownEventPayload->closesInMillis);
        break;
    case ServerEventType::LobbyReset:
        lobbyCloses.reset();
        break;
    case ServerEventType::GameCountdown:
        // The first countdown settles the start. Later ones must not move it, because the engine's
        // steps are counted from it.
        if (!gameStarts)
            gameStarts = now + latency + std::chrono::milliseconds(message.gameCountdownEventPayload->closesInMillis);
        break;
    case ServerEventType::ScoreUpdate:
        scores = message.scoreUpdateEventPayload->playersInGame;
        break;
    case ServerEventType::MessagePayloadAck:
        // One acknowledgement covers everything up to its id: 5 clears 3, 4 and 5 at once.
        std::erase_if(unconfirmed, [&](const auto& input) {
            return input.payloadId <= message.messagePayloadAckPayload->payloadId;
        });
        break;
    case ServerEventType::PlayerIsReconnected:
        // What was sent but not confirmed goes ahead of what is still waiting, which keeps the ids
        // in order: 4 and 5 unconfirmed before 6 and 7 waiting.
        waiting.insert(waiting.begin(), unconfirmed.begin(), unconfirmed.end());
        unconfirmed.clear();
        break;
    case ServerEventType::PrizeDrawAchieved:
        draws.push_back(message.prizeDrawAchievedPayload->prizeDrawID);
        break;
    case ServerEventType::YouLost:
    case ServerEventType::YouWin:
        // Ends the stepping in Update(). Inputs that are already waiting are still sent.
        isStopped = true;
        break;
    case ServerEventType::VantorSessionResult:
        result = {message.vantorSessionResultPayload->sessionRank,
                  message.vantorSessionResultPayload->leaderboardPoints,
                  message.vantorSessionResultPayload->leaderboardPosition};
        break;
    default:
        break;
    }
}

ClientMessagePayload BattleClient::Input(std::int32_t step, WireInput type) {
    // Any input counts as a sign of life, so the next heartbeat is measured from here. Ids start
    // at 1, apart from the -1 of messages that aren't inputs.
    lastStamp = step;
    ClientMessagePayload payload(ClientEventType::Play, Config::DateTimeUTC(0), ++payloadId);
    payload.playEventPayload = PlayEventPayload(step, type, seat);
    return payload;
}

void BattleClient::StartGame() {
    engine.emplace(rules, seed);
    player.emplace(*engine);
    if (makeHands)
        hands = makeHands(*engine);
    auto& bus = engine->Observables();
    // The handlers capture this, so the client has to stay at its address once the game has begun.
    // With lastStamp at -1 the first heartbeat comes at step 60, as 60 - (-1) = 61 is more than
    // 60.
    bus.OnAdvanceStep.Add(this, [this](std::int32_t step) {
        if (step - lastStamp > heartbeatSteps)
            waiting.push_back(Input(step, WireInput::DoNothing));
    });
    bus.OnApplyDravixEvent.Add(this, [this](const Engine::DravixEvent& applied) {
        // The engine and the protocol have separate enums, which are matched by name. A type
        // without a namesake in the protocol would leave nothing to dereference.
        waiting.push_back(Input(applied.step, *VEXA::ValueOf<WireInput>(ToString(applied.type))));
    });
    bus.OnGameOver.Add(this, [this](auto) { waiting.push_back(Input(engine->Step(), WireInput::DoNothing)); });
    // The game is over for this client when the gate blocks it out or was the last one. A final
    // DoNothing tells the server the step at which it stopped.
    bus.OnFinishGate.Add(this, [this](int gate, int gates, auto, int, bool willBlockOut) {
        isStopped = willBlockOut || gate == gates;
        if (isStopped)
            waiting.push_back(Input(engine->Step(), WireInput::DoNothing));
    });
}

std::vector<ClientMessagePayload> BattleClient::Update(Ticks now) {
    if (stepsBetweenInputs == 0)
        return {};
    if (!engine && gameStarts && now >= *gameStarts)
        StartGame();
    if (player)
        player->givesUp = givesUp;
    // Catches up with the clock: 100 ms after the start the bound is 100 ms * 60 / 1 s = 6, so the
    // engine advances until its step is 6. This goes on without a link too, and the inputs pile up
    // in waiting.
    while (engine && !isStopped && !engine->IsGameOver() && engine->Step() < (now - *gameStarts) * 60 / 1s) {
        engine->AdvanceStep();
        if (hands)
            hands();
        else if (engine->Step() % stepsBetweenInputs == 0)
            player->Act();
    }
    if (!link || waiting.empty() || now < nextBatch)
        return {};
    nextBatch = now + 200ms;
    // At most 12 inputs leave every 200 ms, so 30 waiting ones take three batches of 12, 12 and 6.
    const auto end = waiting.begin() + std::ptrdiff_t(std::min(mostInBatch, waiting.size()));
    std::vector<ClientMessagePayload> batch(waiting.begin(), end);
    waiting.erase(waiting.begin(), end);
    unconfirmed.insert(unconfirmed.end(), batch.begin(), batch.end());
    return batch;
}

// The server around it

BattleTest::BattleTest()
    : config(std::make_shared<const Config::Data>(
          VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, ContentOf(CONTENT "/config.bin")))) {
    matchmaker.OpenServer("127.0.0.1", 1);
    // These functions read the clock and the configuration when they are called, so a test can
    // change either one while matches are running.
    settings.elapsed = [this] { return now; };
    settings.now = [this] { return Instant(now); };
    settings.config = [this] { return config; };
    settings.seed = [] { return 7; };
    settings.storePlayerResults = [this](const UpdatePlayerResultRequest& request, std::int32_t players) {
        // Encoding comes before anything is recorded, so an incomplete request leaves no trace in
        // results.
        VEXA::Encode(VEXA::Encoding::Compact, request); // throws when it lacks something
        UpdatePlayerResultResponse response(true);
        for (const UpdatePlayerResultPayload& one : request.updatePlayerResultPayloads) {
            results.push_back(one);
            const int rank = one.updatePlayerResultVantorPayload->position;
            // Points are the number of players less the position, as the backend reckons them: 100
            // players and position 2 give 98. The 41 is a fixed leaderboard position that tests
            // can recognise.
            response.leaderboardInfo[one.playerID] = UpdatePlayerResultLeaderboardInfo(players - rank, 41);
        }
        return response;
    };
    settings.storeGameResult = [this](const UpdateGameResultRequest& request) {
        VEXA::Encode(VEXA::Encoding::Compact, request);
        games.push_back(request);
    };
}

Matches& BattleTest::Server() {
    // After EndServer() the next call makes new matches from the settings as they are then.
    return matches ? *matches : matches.emplace(matchmaker, settings, cupSettings);
}

PlayerConnectEventPayload BattleTest::Ticket(const std::string& playerId, const std::string& name) {
    const auto search = matchmaker.Search(playerId, {name, false, std::string("owl")});
    const auto info = matchmaker.TicketOf(playerId, search.value(), config);
    // Braced values are evaluated from left to right, so value() has checked info before the
    // arrows below use it.
    return {playerId,
            info.value().playerSessionId,
            std::string(Engine::DravixEngine::Hash),
            info->gameSessionId,
            DeviceAnalyticsInfo(std::string("1.0"), std::string("android")),
            PlayerAnalyticsInfo(std::string("instance"))};
}

BattleClient& BattleTest::AddPlayer(const std::string& playerId, std::string_view ruleSet) {
    // Clients are held by pointer, so the references given out stay valid when more are added.
    return *clients.emplace_back(std::make_unique<BattleClient>(playerId, Config::CreateDravixData(*config, ruleSet)));
}

BattleClient& BattleTest::Join(const std::string& name) {
    BattleClient& client = AddPlayer("id-" + std::to_string(clients.size()));
    Connect(client, Ticket(client.playerId, name));
    return client;
}

void BattleTest::Connect(BattleClient& client, const PlayerConnectEventPayload& ticket) {
    client.link = LinkId{++lastLink};
    client.playerSessionId = ticket.playerSessionID;
    ClientMessagePayload connect(ClientEventType::PlayerConnect, Config::DateTimeUTC(0), -1);
    connect.playerConnectEventPayload = ticket;
    Send(client, {connect});
}

void BattleTest::Reconnect(BattleClient& client) {
    // A new link id with the old session id is what makes this a return. The server isn't told
    // that a former link ended; CutLink() does that.
    client.link = LinkId{++lastLink};
    ClientMessagePayload reconnect(ClientEventType::PlayerReconnect, Config::DateTimeUTC(0), -1);
    reconnect.PlayerReconnectEventPayload = PlayerReconnectEventPayload(client.playerSessionId);
    Send(client, {reconnect});
}

void BattleTest::CutLink(BattleClient& client) {
    // The link is cleared before the server hears of the loss, so nothing more is delivered to it.
    // The client must have a link.
    Server().Lose(*std::exchange(client.link, std::nullopt));
}

void BattleTest::Send(BattleClient& client, std::vector<ClientMessagePayload> events) {
    ASSERT_TRUE(client.link);
    ClientMessage message(std::move(events));
    if (!disturb(client, message))
        return CutLink(client);
    Server().Receive(*client.link, message);
    Deliver();
}

void BattleTest::Deliver() {
    for (const Outgoing& outgoing : Server().TakeOutgoing()) {
        std::optional<ServerMessage> message;
        if (outgoing.message) {
            // Messages go through the real encoding and back, so clients see what would survive
            // the wire, and the size of each frame can be checked.
            const std::string frame = VEXA::Encode(VEXA::Encoding::Compact, *outgoing.message);
            EXPECT_LE(frame.size(), mostFrameBytes);
            message = VEXA::Decode<ServerMessage>(VEXA::Encoding::Compact, frame);
        }
        for (const auto& client : clients) {
            if (!client->link || std::ranges::count(outgoing.links, *client->link) == 0)
                continue;
            if (message)
                client->Take(*message, now);
            // Comes after Take, so that the client still gets the message that closes its link,
            // such as an error.
            if (outgoing.closes)
                CutLink(*client);
        }
    }
}

void BattleTest::Pass(std::chrono::milliseconds time) {
    constexpr auto tick = 20ms;
    // Time is rounded up to whole ticks: 50 ms pass as three ticks, which is 60 ms. Clients act
    // before the server ticks, so their inputs count in the same tick.
    for (; time > 0ms; time -= tick) {
        now += tick;
        for (const auto& client : clients)
            if (auto inputs = client->Update(now); !inputs.empty())
                Send(*client, std::move(inputs));
        Server().Tick();
        Deliver();
    }
}

bool BattleTest::PassUntil(const std::function<bool()>& condition) {
    // The condition is tested before the first tick as well, so no time passes when it already
    // holds.
    for (const Ticks end = now + 10min; now < end && !condition();)
        Pass(20ms);
    return condition();
}

} // namespace Quarrow::Local
