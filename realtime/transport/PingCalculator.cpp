/*
 * Measures round trips as pairs of start and end, and averages the latest of them in a ring of
 * fixed size. Starts wait in a queue, so several may be open at once.
 */
#include "realtime/transport/PingCalculator.h"

#include "app/Names.h"
#include "app/core/VexaException.h"
#include "runtime/core/Time.h"

#include <numeric>

namespace Quarrow::Vexa {

namespace {

std::int64_t UnixMilliseconds() {
    return std::chrono::floor<std::chrono::milliseconds>(Time::DeviceUtc().time_since_epoch()).count();
}

} // namespace

PingCalculator::PingCalculator(std::int32_t sampleCount) {
    // With no slots, the remainder in EndMeasure would divide by zero.
    if (sampleCount < 1)
        throw VexaException("An average needs at least one sample");
    samples.resize(std::size_t(sampleCount));
}

void PingCalculator::StartMeasure() {
    pingQueue.push(UnixMilliseconds());
}

std::int32_t PingCalculator::EndMeasure() {
    if (pingQueue.empty())
        return 0;
    samples[sampleIndex] = UnixMilliseconds() - pingQueue.front();
    pingQueue.pop();
    // Must precede the wrap, or a full ring would never count its last slot. With 3 slots, 30, 50
    // and 40 give 30, 40 and 40, and then 100 replaces 30 and gives 63.
    sampleCount = std::max(sampleCount, ++sampleIndex);
    sampleIndex %= samples.size();
    const auto measured = samples.begin() + std::ptrdiff_t(sampleCount);
    return std::int32_t(std::accumulate(samples.begin(), measured, std::int64_t(0)) / std::int64_t(sampleCount));
}

} // namespace Quarrow::Vexa
