// One match: a lobby that fills with persons and bots, and then their battle.
#pragma once

#include "server/battle/Battle.h"
#include "server/battle/Matchmaker.h"

namespace Quarrow::Local {

class Match {
public:
    /// Everything that it is given must outlive it.
    Match(std::string gameSessionId, const BattleSettings& settings, Matchmaker& matchmaker, Outbox& outbox);

    const std::string& Id() const { return gameSessionId; }
    bool IsLobby() const { return !battle; }
    /// Whether it has nobody left to serve.
    bool IsDeserted() const;
    bool IsStoring() const { return battle && battle->IsStoring(); }

    /// Gives a person a seat, in place of a bot if necessary. Returns false when persons have all seats. Throws when
    /// the configured rules can't be played.
    bool Join(LinkId link, const RealTime::PlayerConnectEventPayload& ticket, const Matchmaker::PlayerData& data);
    /// Whether this ticket has a seat, to which its owner may return.
    bool HasSeat(const std::string& playerSessionId) const;
    /// Gives the owner of the seat another link, and drops the old one.
    void Reconnect(LinkId link, const std::string& playerSessionId);
    void Lose(LinkId link);
    void Receive(LinkId link, const RealTime::ClientMessage& message);
    void Tick();

private:
    void StartCountdown();
    ServerMessage Countdown() const;
    void AddBot();
    bool RemoveBot();
    void Take(Seat& seat, const RealTime::ClientMessagePayload& input);
    void Leave(Seat& seat);
    void SetUpGame(const std::string& clientId);

    const std::string gameSessionId;
    const BattleSettings& settings;
    Matchmaker& matchmaker;
    Outbox& outbox;
    const std::shared_ptr<const Config::Data> config;
    const std::int32_t seed;
    Engine::SeededRandom random;
    Room room;
    ReplayService replays;

    std::optional<Ticks> lobbyCloses{};     // while the countdown runs
    std::vector<Ticks> botArrivals{};       // the next one comes last
    std::vector<std::string_view> botNames; // that are still free
    std::vector<std::string> avatars;
    std::optional<Battle> battle{};
};

} // namespace Quarrow::Local
