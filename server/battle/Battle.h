// The game of a match, from the countdown to the last result. The replays alone decide who stays in, and who wins.
#pragma once

#include "server/battle/BattleSettings.h"
#include "server/battle/ReplayService.h"
#include "server/battle/Room.h"

namespace Quarrow::Local {

class Battle {
public:
    static constexpr std::chrono::milliseconds countdown{5000};
    /// A person without a new step for so long is out.
    static constexpr std::chrono::seconds patience{25};
    /// A person whose game lags so far behind the clock is out, too. Who was away has time to catch up, but nobody can
    /// play in slow motion.
    static constexpr std::chrono::seconds mostLag{35};

    struct Game {
        std::string sessionId;
        std::int32_t seed, stepsPerSecond;
    };

    /// Starts the countdown. All games must have a session in the replay service.
    Battle(Room& room, ReplayService& replays, const BattleSettings& settings, Game game);

    bool HasStarted() const { return settings.elapsed() >= start; }
    /// Whether all persons have their results.
    bool IsOver() const { return isOver; }
    /// Whether results are on their way to the disk.
    bool IsStoring() const { return report || ending.valid(); }

    /// Throws an ImpossibleInput when nobody could have played like that.
    void Play(Seat& seat, const RealTime::PlayEventPayload& input);
    /// The player is out, if it isn't yet.
    void TakeOut(Seat& seat);
    /// Tells a player who was away how things stand.
    void Brief(const Seat& seat) const;
    void Tick();

private:
    struct Place {
        std::int32_t outlastedBy = 0; // how many players, as far as is known
        bool isCertain = true;
    };
    struct Ranked {
        Seat* seat;
        std::int32_t rank; // from 0
    };
    struct Report {
        std::vector<Ranked> results;
        std::future<RealTime::UpdatePlayerResultResponse> reply;
    };

    std::int64_t Clock() const; // the step at which everybody should be
    ServerMessage CountdownFor(const Seat& reader) const;
    void PlayBots();
    void Follow(Seat& seat);
    void EndGame(Seat& bot);
    void DropBot();
    void TakeOutTheLate();
    void SendScores();
    std::vector<const Seat*> Ranking() const;
    Place PlaceOf(const Seat& seat) const;
    void Judge();
    void Decide(Seat& seat, ServerEventType verdict) const;
    std::future<RealTime::UpdatePlayerResultResponse> Store(const std::vector<Ranked>& results) const;
    void TakeReply();
    void Finish();

    Room& room;
    ReplayService& replays;
    const BattleSettings& settings;
    const Game game;
    const Ticks start;
    const Config::DateTimeUTC startTime;
    const std::int32_t players;
    std::optional<Report> report{}; // that is being stored
    std::future<void> ending{};     // stores the end of the match
    Ticks nextReport{};
    int failedReports = 0;
    bool isOver = false;
};

} // namespace Quarrow::Local
