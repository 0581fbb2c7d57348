/*
 * Turns amounts into text for the device's culture and writes prize totals into labels.
 */
#include "tournament/prizes/PrizeMoney.h"

#include "backend/ConfigManager.h"
#include "runtime/format/NumberFormat.h"
#include "tournament/PrizeDrawBag.h"

namespace Quarrow::Vexa {

std::string PrizeMoney(std::int64_t amount, std::string_view currencyFormat) {
    return FormatNumber(amount, currencyFormat, Culture::Device());
}

void ShowTotalPrizeMoney(const PrizeDrawBag& prizes, const FormattedTMPText& label) {
    // A total of 0 is written as money; only a missing one empties the label, past the format, so
    // no words around {0} remain.
    if (prizes.TotalAmount())
        label.SetText(PrizeMoney(*prizes.TotalAmount(), prizes.CurrencyFormat()));
    else
        label.TMPText()->SetContent("");
}

void ShowTotalPrizeMoney(const std::string& prizeDrawSetId, const FormattedTMPText& label) {
    ShowTotalPrizeMoney(PrizeDrawBag(ConfigManager::Active().prizeDrawSets.at(prizeDrawSetId)), label);
}

} // namespace Quarrow::Vexa
