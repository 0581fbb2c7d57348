// Writes the prize money of a tournament as players see it.
#pragma once

#include "app/Names.h"

namespace VEXA::Config {
struct PrizeDrawSet;
}

namespace Quarrow::Vexa {

/// The format is a number pattern with the sign of the currency.
std::string PrizeMoney(std::int64_t amount, std::string_view currencyFormat);
/// What all winners of the configured set get together.
std::string TotalPrizeMoney(const Config::PrizeDrawSet& prizeDrawSet);
std::string TotalPrizeMoney(const std::string& prizeDrawSetId);

} // namespace Quarrow::Vexa
