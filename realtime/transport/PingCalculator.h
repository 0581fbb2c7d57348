// Averages the latest round-trip times.
#pragma once

#include <cstdint>
#include <queue>
#include <vector>

namespace Quarrow::Vexa {

/// Each end belongs to the oldest start that has none yet.
class PingCalculator {
public:
    /// Throws unless there is at least one sample.
    explicit PingCalculator(std::int32_t sampleCount);

    void StartMeasure();
    /// Returns the average with the new time, in milliseconds, or 0 when no measure has been started.
    std::int32_t EndMeasure();

private:
    std::vector<std::int64_t> samples;
    std::size_t sampleIndex = 0, sampleCount = 0;
    std::queue<std::int64_t> pingQueue; // when the measures started, in Unix milliseconds
};

} // namespace Quarrow::Vexa
