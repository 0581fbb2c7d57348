/*
 * Keeps two lists: the prizes that a tournament offers, copied from the configuration when the bag
 * is made, and those that the player has got. An award copies a prize from the first list to the
 * second, found by its id or by the player's place on the leaderboard. Round prizes need both the
 * award and the end of their round, in either order, and finishedRounds lets the later of the two
 * raise OnPrizeDrawAchieved.
 */
#include "tournament/PrizeDrawBag.h"

#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "config/PrizeDraws.h"
#include "runtime/core/Log.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

namespace {
constexpr std::string_view prizeDrawLogGroup = "PrizeDraw";
} // namespace

PrizeDrawBag::PrizeDrawBag(const Config::PrizeDrawSet& set) : prizeDrawSet(set) {
    for (const std::string& id : prizeDrawSet.prizes)
        if (const Config::PrizeDraw* prizeDraw = ConfigManager::Active().prizeDraws.Find(id))
            allPrizeDraws.push_back(*prizeDraw);
    Guarded("adding up the prizes of a tournament",
            [this] { totalAmount = CalculateTotalAmount(prizeDrawSet, ConfigManager::Active()); });
}

void PrizeDrawBag::AchievePrizeDraw(const std::string& prizeDrawId) {
    L::Group(prizeDrawLogGroup, "PrizeDraw:" + prizeDrawId + " Notified");
    const auto found = std::ranges::find(allPrizeDraws, prizeDrawId, &Config::PrizeDraw::prizeDrawId);
    if (found == allPrizeDraws.end()) {
        L::Error(prizeDrawLogGroup, "Triggered PrizeDraw:" + prizeDrawId + " is not valid currently.");
        L::Error(prizeDrawLogGroup, Format("Elements: {0}", allPrizeDraws.size()));
        for (const Config::PrizeDraw& valid : allPrizeDraws)
            L::Error(prizeDrawLogGroup, "- " + std::string(valid.prizeDrawId));
        return;
    }
    if (std::ranges::count(currentPrizeDraws, prizeDrawId, &Config::PrizeDraw::prizeDrawId) > 0)
        return L::Error(prizeDrawLogGroup, "The PrizeDraw:" + prizeDrawId + " is already triggered.");
    currentPrizeDraws.push_back(*found);
    // With finishedRounds at 2, a prize for round 2 is announced at once, while one for round 3
    // waits in currentPrizeDraws for TriggerAchievementForFinishRound(3).
    if (found->type != Config::PrizeDrawType::Round || found->value <= finishedRounds)
        OnPrizeDrawAchieved(*found);
}

void PrizeDrawBag::TriggerAchievementForFinishRound(int round) {
    // Kept even if no prize is found below, so that an award which arrives after its round is
    // still announced.
    finishedRounds = round;
    const auto found = std::ranges::find_if(currentPrizeDraws, [round](const Config::PrizeDraw& prizeDraw) {
        return prizeDraw.type == Config::PrizeDrawType::Round && prizeDraw.value == round;
    });
    if (found != currentPrizeDraws.end())
        OnPrizeDrawAchieved(*found);
}

void PrizeDrawBag::CheckLeaderboardPrizeDraws(const Rows& positions) {
    const std::string& gamerId = ProfileManager::Player()->basicInfo.value().gamerId;
    const auto own =
        std::ranges::find_if(positions, [&](const auto& row) { return row.player && row.player->gamerId == gamerId; });
    if (own == positions.end())
        return;
    // The rows must be in order from first place, and positions count from 0. The clamp keeps the
    // iterator inside the list when it holds fewer rows than the position says.
    const auto before = positions.begin() + std::clamp<std::ptrdiff_t>(own->position, 0, std::ssize(positions));
    // A row that doesn't tell counts as eligible. At position 3 with one ineligible row ahead, the
    // player ranks 3 - 1 = 2, which wins if there are three winning places.
    const auto passedOver =
        std::count_if(positions.begin(), before, [](const auto& row) { return !row.eligible.value_or(true); });
    for (const Config::PrizeDraw& prizeDraw : allPrizeDraws)
        if (prizeDraw.type == Config::PrizeDrawType::Top
            && own->position - passedOver < Config::WinningPlaces(prizeDraw)) {
            currentPrizeDraws.push_back(prizeDraw);
            OnPrizeDrawAchieved(prizeDraw);
        }
}

PrizeDrawBag::PrizeDraws InSortOrder(PrizeDrawBag::PrizeDraws prizeDraws) {
    std::ranges::stable_sort(prizeDraws, {}, &Config::PrizeDraw::sortOrder);
    return prizeDraws;
}

} // namespace Quarrow::Vexa
