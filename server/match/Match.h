// What all matches have in common: the seats of persons and bots, the links of the persons, and the way from a lobby
// into a contest.
#pragma once

#include "base/StandstillWatch.h"
#include "server/match/Contest.h"
#include "server/match/Matchmaker.h"

namespace Quarrow::Local {

class Match {
public:
    /// Everything that it is given must outlive it.
    Match(std::string gameSessionId, std::shared_ptr<const Config::Data> config, std::string ruleSetId,
          const MatchSettings& settings, Outbox& outbox);
    Match(const Match&) = delete;
    virtual ~Match() = default;

    const std::string& Id() const { return gameSessionId; }
    /// Whether it takes newcomers. Those who come after a new configuration would play by other rules.
    bool IsOpen() const { return !contest && config == settings.config(); }
    /// Whether it has nobody left to serve.
    bool IsDeserted() const;
    bool IsStoring() const { return contest && contest->IsStoring(); }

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

protected:
    /// Called until there is a contest, which this may start.
    virtual void TickLobby() = 0;
    /// Called when a person has come to the lobby.
    virtual void Joined(Seat& seat) = 0;
    /// Called when a person has left the lobby.
    virtual void Left(const RealTimePlayer&) {}
    /// Tells when the lobby closes, if that is known.
    virtual void TellCountdown(const Seat& seat) const = 0;

    /// From now on bots come one after the other, until shortly before the end of the lobby.
    void InviteBots(Ticks lobbyTime);
    /// Lets those in who are due so long after the lobby has opened.
    void LetBotsIn(Ticks sinceOpening);
    static ServerMessage LobbyCountdown(Ticks left);

    const std::string gameSessionId, ruleSetId;
    const MatchSettings& settings;
    const std::shared_ptr<const Config::Data> config;
    const std::int32_t seed;
    Engine::SeededRandom random;
    Room room;
    ReplayService replays;
    std::unique_ptr<Contest> contest{};

private:
    void Leave(Seat& seat);
    /// Gives everybody the whole time again to be heard.
    void ForgetSilence();
    /// Lets those go who have been away for too long.
    void DropTheAbsent();
    void AddBot();
    bool RemoveBot();
    void Take(Seat& seat, const RealTime::ClientMessagePayload& input);
    void SetUpGame(const std::string& clientId);

    Outbox& outbox;
    StandstillWatch standstill;       // of the server
    double mostSkill = 0;             // that of the best bots
    std::vector<int> bots;            // the numbers of those that may still come
    std::vector<Ticks> botArrivals{}; // since the lobby has opened; the next one comes last
};

} // namespace Quarrow::Local
