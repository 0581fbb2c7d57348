// The game of a match, from the countdown to the last result. The replays alone decide who stays in, and who wins.
#pragma once

#include "server/match/Contest.h"

namespace Quarrow::Local {

class Battle final : public Contest {
public:
    static constexpr std::chrono::milliseconds countdown{5000};

    struct Game {
        std::string sessionId;
        std::int32_t seed, stepsPerSecond;
    };

    /// Starts the countdown.
    Battle(Room& room, ReplayService& replays, const MatchSettings& settings, Game game);

    void Brief(const Seat& seat) const override;

private:
    struct Place {
        std::int32_t outlastedBy = 0; // how many players, as far as is known
        bool isCertain = true;
    };
    struct Ranked {
        Seat* seat;
        std::int32_t rank; // from 0
    };

    void SendScores();
    std::vector<const Seat*> Ranking() const;
    Place PlaceOf(const Seat& seat) const;
    void Judge() override;
    void DecideWhatIsCertain();
    void Store(const std::vector<Ranked>& results);
    /// Without a response, nothing could be stored.
    void Report(const std::vector<Ranked>& results, const RealTime::UpdatePlayerResultResponse* response);

    const Game game;
    const std::int32_t players;
};

} // namespace Quarrow::Local
