// Writes the prize money of a tournament as players see it.
#pragma once

#include "app/util/FormattedTMPText.h"

namespace Quarrow::Vexa {

class PrizeDrawBag;

/// The format is a number pattern with the sign of the currency.
std::string PrizeMoney(std::int64_t amount, std::string_view currencyFormat);
/// Writes into the label what all winners get together. The label stays empty when that can't be added up.
void ShowTotalPrizeMoney(const PrizeDrawBag& prizes, const FormattedTMPText& label);
/// The same for a configured set.
void ShowTotalPrizeMoney(const std::string& prizeDrawSetId, const FormattedTMPText& label);

} // namespace Quarrow::Vexa
