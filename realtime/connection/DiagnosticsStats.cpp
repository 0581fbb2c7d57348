/*
 * Keeps the latest frame times in a ring of fixed size and condenses them into a payload with
 * mean, spread and extremes. FrameUpdate fills the ring and tells when it is full, which is the
 * moment to generate a payload.
 */
#include "realtime/connection/DiagnosticsStats.h"

#include "runtime/device/Host.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace Quarrow::Vexa {

bool DiagnosticsStats::FrameUpdate(float deltaTime) {
    timeDeltas[timeDeltasIndex] = deltaTime;
    timeDeltasIndex = (timeDeltasIndex + 1) % timeDeltas.size();
    // The index returns to 0 on the 60th call, then on the 120th, and so on.
    return timeDeltasIndex == 0;
}

Protocol::RealTime::DiagnosticPayload DiagnosticsStats::GenerateDiagnosticPayload(std::int32_t step) const {
    // The divisor is the full size even if fewer frames were noted: after 30 frames of 0.02
    // seconds the mean would be 0.01 and the minimum 0.
    const double mean = std::accumulate(timeDeltas.begin(), timeDeltas.end(), 0.0) / MAX_TIME_DELTAS;
    const double squares = std::accumulate(timeDeltas.begin(), timeDeltas.end(), 0.0, [mean](double sum, double time) {
        return sum + (time - mean) * (time - mean);
    });
    const auto [shortest, longest] = std::ranges::minmax(timeDeltas);
    const DeviceUsage usage = Host::Current().Usage();

    Protocol::RealTime::DiagnosticPayload payload;
    payload.step = step;
    payload.frameTime = mean;
    // This is the deviation of the whole set: 30 frames of 0.01 and 30 of 0.03 give a mean of 0.02
    // and a deviation of 0.01.
    payload.frameTimeStddev = std::sqrt(squares / MAX_TIME_DELTAS);
    payload.deltaMin = shortest;
    payload.deltaMax = longest;
    // The game has no heap for scripts, so monoHeapSize and monoUsedSize stay zero.
    payload.usedHeapSize = usage.heapUsedBytes;
    payload.totalAllocatedMemory = usage.heapUsedBytes;
    payload.totalReservedMemory = usage.heapReservedBytes;
    payload.batteryLevel = usage.battery;
    return payload;
}

} // namespace Quarrow::Vexa
