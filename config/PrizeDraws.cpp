/*
 * Adds up winners times amount over the prizes of a set.
 */
#include "config/PrizeDraws.h"

#include "base/Exception.h"

#include <utility>

namespace VEXA::Config {

std::int32_t CalculateTotalAmount(const PrizeDrawSet& set, const Data& data) {
    std::int64_t total = 0;
    for (const std::string& id : set.prizes) {
        const PrizeDraw* prize = data.prizeDraws.Find(id);
        if (!prize)
            throw Quarrow::Exception("prize draw set " + set.prizeDrawSetId + " names no prize draw: " + id);
        // Checked after each prize, in 64 bits: 100000 winners of 50000 make 5000000000, which is
        // above 2147483647 and throws instead of wrapping around.
        total += std::int64_t(prize->maxWinners) * prize->amount;
        if (!std::in_range<std::int32_t>(total))
            throw Quarrow::Exception("prize draw set " + set.prizeDrawSetId + " gives more than can be counted");
    }
    return static_cast<std::int32_t>(total);
}

} // namespace VEXA::Config
