// The games of a match, which have a common clock. It follows their replays, plays the bots, takes out whoever is away
// or too slow, and stores the results.
#pragma once

#include "server/match/DiskQueue.h"
#include "server/match/ReplayService.h"
#include "server/match/Room.h"

namespace Quarrow::Local {

class Contest {
public:
    /// A person without a new step for so long is out.
    static constexpr std::chrono::seconds patience{25};
    /// A person whose game lags so far behind the clock is out, too. Who was away has time to catch up, but nobody can
    /// play in slow motion.
    static constexpr std::chrono::seconds mostLag{35};

    Contest(const Contest&) = delete;
    virtual ~Contest() = default;

    void Tick();
    /// Whether the person's game has begun. Who hasn't made an input yet may have missed the start, and begins late.
    bool HasBegun(const Seat& seat) const;
    /// Whether nobody plays any more, and nothing is left to store.
    bool IsOver() const { return isDecided && storing.IsEmpty(); }
    /// Whether results are on their way to the disk.
    bool IsStoring() const { return storing.IsRunning(); }
    /// Whether all persons have gone, and can't come back.
    bool IsLeft() const;
    /// Throws an ImpossibleInput when nobody could have played like that.
    void Play(Seat& seat, const RealTime::PlayEventPayload& input);
    /// The player is out, unless the player's game is over already.
    void TakeOut(Seat& seat);
    /// Tells a player who was away how things stand.
    virtual void Brief(const Seat& seat) const;

protected:
    /// All games must have a session in the replay service.
    Contest(Room& room, ReplayService& replays, const MatchSettings& settings, std::int32_t stepsPerSecond,
            std::chrono::milliseconds countdown);

    /// Called when the replay of a game has gone on.
    virtual void Followed(Seat&) {}
    /// Tells the players how things stand. Called in each tick until it has decided the contest.
    virtual void Judge() = 0;

    ServerMessage CountdownFor(const Seat& reader) const;
    /// Tells the person the verdict, which stays what it is at first.
    void Decide(Seat& seat, ServerEventType verdict) const;
    void EndGame(Seat& bot);

    Room& room;
    ReplayService& replays;
    const MatchSettings& settings;
    const Ticks start;
    const Config::DateTimeUTC startTime;
    bool isDecided = false; // nobody plays any more
    DiskQueue storing;      // its work may outlive the derived object

private:
    std::int64_t Clock() const; // the step at which everybody should be
    /// Takes over how far the replay has come.
    void Follow(Seat& seat);
    void PlayBots();
    /// Ends the game of one bot. Ending all at once would take long.
    void DropBot();
    void TakeOutTheLate();

    const std::int32_t stepsPerSecond;
};

} // namespace Quarrow::Local
