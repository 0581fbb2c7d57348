/*
 * Writes a result as text with a label before each value, for reading rather than parsing back.
 */
#include "engine/TrialResult.h"

#include <sstream>

namespace Quarrow::Vexa::Engine {

std::string ToString(const TrialResult& result) {
    std::ostringstream text;
    // Keeps the global locale from changing the decimal point or grouping digits, so 1000 stays
    // 1000.
    text.imbue(std::locale::classic());
    text << "TrialResult:\ngate:" << result.gate << "\ntotalGates:" << result.totalGates
         << "\nprogress:" << result.progress << "\nduration:" << result.duration
         << "\ninitialNumberOfPlayers:" << result.initialNumberOfPlayers
         << "\nfinalNumberOfPlayers:" << result.finalNumberOfPlayers;
    return text.str();
}

} // namespace Quarrow::Vexa::Engine
