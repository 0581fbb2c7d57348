// Measures how smoothly a battle runs, for the game server.
#pragma once

#include "app/Names.h"
#include "protocol/protocol_realtime.h"

#include <array>

namespace Quarrow::Vexa {

/// One object serves one game.
class DiagnosticsStats {
public:
    static constexpr int MAX_TIME_DELTAS = 60;

    /// Notes how long a frame has taken, in seconds. Returns whether another 60 frames are complete.
    bool FrameUpdate(float deltaTime);
    /// Sums up the last 60 frames, and adds the memory and the battery as they are now.
    Protocol::RealTime::DiagnosticPayload GenerateDiagnosticPayload(std::int32_t step) const;

private:
    std::array<float, MAX_TIME_DELTAS> timeDeltas{};
    std::size_t timeDeltasIndex = 0;
};

} // namespace Quarrow::Vexa
