// The game of a cup: timed gates, which all players go through at the same time. A player is out at the end of a gate
// whose penalty finds no room on the board, and wins by coming through the last one.
#pragma once

#include "server/battle/Contest.h"
#include "server/cup/Cups.h"

namespace Quarrow::Local {

class CupGame final : public Contest {
public:
    /// The time that the game's own countdown takes on the players' screens, at least.
    static constexpr std::chrono::milliseconds countdown{3000};

    struct Game {
        std::int32_t seed, stepsPerSecond;
        std::shared_ptr<const Config::Data> config;
    };

    /// Starts the countdown.
    CupGame(Room& room, ReplayService& replays, const BattleSettings& settings, Cup cup, Game game);

    /// Whether nobody plays any more, and all know what has become of them.
    bool IsOver() const { return isOver; }
    bool IsStoring() const { return false; }
    /// Tells a player who was away how things stand.
    void Brief(const Seat& seat) const;
    void Tick();

private:
    /// What the gates have done to one game.
    struct Gates : Trackable {
        int survived = 0;
        bool isBlockedOut = false, isThrough = false;
    };

    void Followed(Seat& seat) override;
    void AwardDraws(Seat& seat);
    void Award(const Seat& seat, const Config::PrizeDraw& draw);
    void Judge();
    void Finish();
    void Decide(Seat& seat, ServerEventType verdict) const;
    std::vector<Seat*> Survivors();

    const Cup cup;
    const Game game;
    std::map<std::string, Gates> gates;                 // by client id
    std::map<std::string, std::set<std::string>> drawn; // the ids of players, by the draws that they have
    Ticks nextStats{};
    bool isOver = false;
};

RealTime::ZentidePushStatsRequest StatsOf(const Room& room, const Cup& cup);

} // namespace Quarrow::Local
