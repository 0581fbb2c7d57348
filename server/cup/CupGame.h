// The game of a cup: timed gates, which all players go through at the same time. A player is out at the end of a gate
// whose penalty finds no room on the board, and wins by coming through the last one.
#pragma once

#include "server/cup/CupSettings.h"
#include "server/match/Contest.h"

#include <set>

namespace Quarrow::Local {

class CupGame final : public Contest {
public:
    /// The time that the game's own countdown takes on the players' screens, at least.
    static constexpr std::chrono::milliseconds countdown{3000};

    struct Rules {
        std::int32_t seed, stepsPerSecond;
    };

    /// Starts the countdown.
    CupGame(Room& room, ReplayService& replays, const MatchSettings& settings, const CupSettings& cupSettings, Cup cup,
            Rules rules);

private:
    /// What the gates have done to one game.
    struct Gates : Trackable {
        std::int32_t reached = 0, survived = 0;
        bool isBlockedOut = false, isThrough = false;
    };
    /// When a person has got to a prize, and with how many points.
    struct Arrival {
        std::int32_t step, score;
        bool isSettled = false; // whether it is known if the person wins it
    };
    struct Prize {
        const Config::PrizeDraw* draw;
        std::map<std::int16_t, Arrival> arrivals{}; // by the numbers of the seats
    };

    /// Notes how the game gets through the gates, and to which prizes.
    void Watch(const Seat& seat);
    void Followed(Seat& seat) override;

    /// The player has come through this gate, or has so many points.
    void NoteArrival(const Seat& seat, Config::PrizeDrawType type, std::int32_t value);
    /// Whether the person is among the first to have got to the prize, as many as it has winners. Unknown while that
    /// depends on games whose replays are behind.
    std::optional<bool> IsAmongTheFirst(const Seat& seat, const Prize& prize) const;
    void AwardDraws();
    /// Whether it is still open who wins a prize that the player has got to.
    bool MayWinMore(const Seat& seat) const;
    void AwardDrawsOfWinners(const Cups::Rows& ranking);
    void Award(Seat& seat, const Config::PrizeDraw& draw);
    /// The player is told how to claim the prize.
    bool Note(const std::string& playerId, const Config::PrizeDraw& draw);
    void HandOutPrizes();

    void Judge() override;
    void Finish();
    RealTime::UpdatePlayerResultRequest Results() const;

    const CupSettings& cupSettings;
    const Cup cup;
    const Rules rules;
    Engine::SeededRandom random;
    std::vector<Prize> prizes;
    std::map<std::string, Gates> gates;                 // by client id
    std::map<std::string, std::set<std::string>> drawn; // the ids of players, by the draws that they have
    RealTime::ZentideUpdatePrizeDrawPoolRequest pool;   // those that aren't stored yet
    Ticks nextStats{};
};

RealTime::ZentidePushStatsRequest StatsOf(const Room& room, const Cup& cup);

} // namespace Quarrow::Local
