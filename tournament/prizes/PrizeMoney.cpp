#include "tournament/prizes/PrizeMoney.h"

#include "backend/ConfigManager.h"
#include "config/PrizeDraws.h"
#include "runtime/format/NumberFormat.h"

namespace Quarrow::Vexa {

std::string PrizeMoney(std::int64_t amount, std::string_view currencyFormat) {
    return FormatNumber(amount, currencyFormat, Culture::Device());
}

std::string TotalPrizeMoney(const Config::PrizeDrawSet& prizeDrawSet) {
    return PrizeMoney(CalculateTotalAmount(prizeDrawSet, ConfigManager::Active()), prizeDrawSet.currencyFormat);
}

std::string TotalPrizeMoney(const std::string& prizeDrawSetId) {
    return TotalPrizeMoney(ConfigManager::Active().prizeDrawSets.at(prizeDrawSetId));
}

} // namespace Quarrow::Vexa
