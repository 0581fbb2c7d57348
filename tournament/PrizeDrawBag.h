// The prizes of a tournament that the player has entered, and which of them are the player's by now.
#pragma once

#include "app/Names.h"
#include "protocol/config.h"
#include "protocol/protocol_leaderboard.h"

namespace Quarrow::Vexa {

/// Has copies of the configured records, so that a new configuration changes nothing.
class PrizeDrawBag {
public:
    using PrizeDraws = std::vector<Config::PrizeDraw>;
    using Rows = std::vector<Protocol::Leaderboard::LeaderboardPositionInfo>;

    /// Raised when the player has won something.
    Event<const Config::PrizeDraw&> OnPrizeDrawAchieved;

    /// Skips prizes that the configuration lacks.
    explicit PrizeDrawBag(const Config::PrizeDrawSet& prizeDrawSet);

    const PrizeDraws& AllPrizeDraws() const { return allPrizeDraws; }
    /// Those that the player has, in the order in which they came.
    const PrizeDraws& CurrentPrizeDraws() const { return currentPrizeDraws; }
    const std::string& CurrencyFormat() const { return prizeDrawSet.currencyFormat; }
    /// What all winners get together. None when that can't be added up.
    const std::optional<std::int32_t>& TotalAmount() const { return totalAmount; }

    /// The server has awarded this prize. One for a gate isn't announced before that gate ends.
    void AchievePrizeDraw(const std::string& prizeDrawId);
    /// Announces the prize for this gate, if the server has awarded it already. Gates count from 1.
    void TriggerAchievementForFinishRound(int round);
    /// Awards the prizes for the top of the final leaderboard. Players who can't win prizes are passed over.
    void CheckLeaderboardPrizeDraws(const Rows& positions);

private:
    Config::PrizeDrawSet prizeDrawSet;
    std::optional<std::int32_t> totalAmount;
    PrizeDraws allPrizeDraws, currentPrizeDraws;
    int finishedRounds = 0;
};

/// The prizes by the order in which lists show them.
PrizeDrawBag::PrizeDraws InSortOrder(PrizeDrawBag::PrizeDraws prizeDraws);

} // namespace Quarrow::Vexa
