// A player's result in one gate.
#pragma once

#include <cstdint>
#include <string>

namespace Quarrow::Vexa::Engine {

struct TrialResult {
    std::int32_t gate = 0;
    std::int32_t totalGates = 0;
    float progress = 0;
    float duration = 0;
    std::int32_t initialNumberOfPlayers = 0;
    std::int32_t finalNumberOfPlayers = 0;
};

/// Each field is on its own line.
std::string ToString(const TrialResult& result);

} // namespace Quarrow::Vexa::Engine
