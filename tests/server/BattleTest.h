// Battles on a scripted clock, with clients that play and speak as the game does.
#pragma once

#include "server/Matches.h"

#include <gtest/gtest.h>

#include <deque>

namespace Quarrow::Local {

using RealTime::ClientEventType;
using RealTime::ClientMessage;
using RealTime::ClientMessagePayload;
using RealTime::RealTimeErrorReason;
using WireInput = RealTime::DravixEventType;

/// The game of one player. It streams its inputs, keeps them until the server has them, and lists the players by name.
class BattleClient : public Trackable {
public:
    BattleClient(std::string playerId, std::shared_ptr<const Engine::DravixData> rules)
        : playerId(std::move(playerId)), rules(std::move(rules)) {}

    void Take(const ServerMessage& message, Ticks now);
    /// Plays until now, and returns what is to be sent.
    std::vector<ClientMessagePayload> Update(Ticks now);
    ClientMessagePayload Input(std::int32_t step, WireInput type);

    std::size_t Count(ServerEventType type) const { return std::size_t(std::ranges::count(events, type)); }
    bool Has(ServerEventType type) const { return Count(type) > 0; }
    /// The names of the players who are still listed, the own one included.
    std::vector<std::string> Names() const;

    const std::string playerId;
    const std::shared_ptr<const Engine::DravixData> rules;
    std::optional<LinkId> link;
    std::string playerSessionId;
    int stepsBetweenInputs = 8; // 0 if the test sends the inputs
    bool givesUp = false;       // and drops every piece where it appears
    /// Called at the start of the game. What it returns is called after each step, and plays in place of the scripted
    /// player. May be empty.
    std::function<std::function<void()>(Engine::DravixEngine&)> makeHands{};

    std::vector<ServerEventType> events;
    std::vector<RealTimePlayer> players;
    std::int32_t seed = 0;
    std::int16_t seat = -1;
    std::optional<RealTimeErrorReason> error;
    std::vector<std::int64_t> result; // rank, points and position
    std::vector<RealTimePlayer> scores;
    std::vector<std::string> draws; // the ids of the prizes
    std::optional<Ticks> lobbyCloses, gameStarts;
    std::optional<Engine::DravixEngine> engine;

private:
    void StartGame();
    void Remove(const RealTimePlayer& player);

    std::optional<Engine::ScriptedPlayer> player;
    std::function<void()> hands;
    std::int32_t payloadId = 0, lastStamp = -1;
    std::deque<ClientMessagePayload> waiting, unconfirmed;
    Ticks nextBatch{};
    bool isStopped = false;
};

class BattleTest : public testing::Test {
protected:
    BattleTest();

    /// Makes the matches with the present settings at the first call.
    Matches& Server();
    /// Does what is left to store.
    void EndServer() { matches.reset(); }
    BattleClient& AddPlayer(const std::string& playerId, std::string_view ruleSet = "battle");
    /// The ticket that the player gets from the matchmaker.
    RealTime::PlayerConnectEventPayload Ticket(const std::string& playerId, const std::string& name);
    /// Searches and connects.
    BattleClient& Join(const std::string& name);
    void Connect(BattleClient& client, const RealTime::PlayerConnectEventPayload& ticket);
    void Reconnect(BattleClient& client);
    void CutLink(BattleClient& client);
    void Send(BattleClient& client, std::vector<ClientMessagePayload> events);
    void Send(BattleClient& client, ClientEventType type) { Send(client, {{type, Config::DateTimeUTC(0), -1}}); }
    /// Lets time pass in the server's ticks.
    void Pass(std::chrono::milliseconds time);
    /// Lets time pass until the condition holds, or ten minutes have passed.
    bool PassUntil(const std::function<bool()>& condition);

    Ticks now{std::chrono::hours(1)};
    std::shared_ptr<const Config::Data> config;
    MatchSettings settings;
    std::optional<CupSettings> cupSettings; // none where there are only battles
    Matchmaker matchmaker{[this] { return now; }};
    std::vector<std::unique_ptr<BattleClient>> clients;
    /// May change what a client sends. When it returns false, the server can't read that, and the link ends.
    std::function<bool(const BattleClient&, ClientMessage&)> disturb = [](auto&&...) { return true; };
    /// What the backend was told.
    std::vector<RealTime::UpdatePlayerResultPayload> results;
    std::vector<RealTime::UpdateGameResultRequest> games;

private:
    void Deliver();

    std::optional<Matches> matches;
    std::uint64_t lastLink = 0;
};

} // namespace Quarrow::Local
