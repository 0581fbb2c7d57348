// What all matches have in common: the seats of persons and bots, the links of the persons, and the games of all.
#pragma once

#include "server/battle/BattleSettings.h"
#include "server/battle/Matchmaker.h"
#include "server/battle/ReplayService.h"
#include "server/battle/Room.h"

namespace Quarrow::Local {

class Match {
public:
    /// Everything that it is given must outlive it.
    Match(std::string gameSessionId, std::shared_ptr<const Config::Data> config, std::string ruleSetId,
          const BattleSettings& settings, Outbox& outbox);
    Match(const Match&) = delete;
    virtual ~Match() = default;

    const std::string& Id() const { return gameSessionId; }
    virtual bool IsLobby() const = 0;
    /// Whether it has nobody left to serve.
    virtual bool IsDeserted() const = 0;
    virtual bool IsStoring() const = 0;

    /// Gives a person a seat, in place of a bot if necessary. Returns false when persons have all seats. Throws when
    /// the configured rules can't be played.
    bool Join(LinkId link, const RealTime::PlayerConnectEventPayload& ticket, const Matchmaker::PlayerData& data);
    /// Whether this ticket has a seat, to which its owner may return.
    bool HasSeat(const std::string& playerSessionId) const;
    /// Gives the owner of the seat another link, and drops the old one.
    void Reconnect(LinkId link, const std::string& playerSessionId);
    void Lose(LinkId link);
    void Receive(LinkId link, const RealTime::ClientMessage& message);
    virtual void Tick() = 0;

protected:
    /// Called when a person has been welcomed.
    virtual void Joined(Seat& seat) = 0;
    /// Called when a person has come back.
    virtual void Returned(Seat& seat) = 0;
    /// The person is gone for good, and has no link any more.
    virtual void Left(Seat& seat) = 0;
    virtual bool HasStarted() const = 0;
    /// Throws an ImpossibleInput when nobody could have played like that.
    virtual void Play(Seat& seat, const RealTime::PlayEventPayload& input) = 0;

    void Leave(Seat& seat);
    /// Frees a seat of the lobby.
    void Free(Seat& seat);
    /// Lets those go who have been away for too long.
    void DropTheAbsent();
    /// From now on bots come one after the other, until shortly before the end of the lobby. The best of them have
    /// `mostSkill`.
    void InviteBots(Ticks lobbyTime, double mostSkill);
    /// Lets those in who are due so long after the lobby has opened.
    void LetBotsIn(Ticks sinceOpening);
    static ServerMessage LobbyCountdown(Ticks left);

    const std::string gameSessionId, ruleSetId;
    const BattleSettings& settings;
    Outbox& outbox;
    const std::shared_ptr<const Config::Data> config;
    const std::int32_t seed;
    Engine::SeededRandom random;
    Room room;
    ReplayService replays;

private:
    void AddBot();
    bool RemoveBot();
    void Take(Seat& seat, const RealTime::ClientMessagePayload& input);
    void SetUpGame(const std::string& clientId);

    double mostSkill = 0;             // of the bots
    std::vector<int> bots;            // the numbers of those that may still come
    std::vector<Ticks> botArrivals{}; // since the lobby has opened; the next one comes last
};

} // namespace Quarrow::Local
