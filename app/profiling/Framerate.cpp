/*
 * Turns the time between successive LateUpdate calls into frame rates and keeps them in a ring,
 * from which the mean and deviation are computed when asked for. A new sample clears both cached
 * values.
 */
#include "app/profiling/Framerate.h"

#include "runtime/scene/ComponentType.h"

#include <cmath>

namespace Quarrow::Vexa {

namespace {

const Registered<Framerate> registeredFramerate;

template <class Term>
float MeanOf(std::span<const float> samples, Term term) {
    double sum = 0;
    for (const float sample : samples)
        sum += term(sample);
    return samples.empty() ? 0 : float(sum / double(samples.size()));
}

} // namespace

void Framerate::Setup() {
    timer.Start();
    timerLast = timer.Elapsed();
}

float Framerate::Average() const {
    if (!average)
        average = MeanOf(Filled(), std::identity());
    return *average;
}

// Divides by the number of samples: rates of 50 and 70 have the mean 60 and the deviation 10.
float Framerate::StdDev() const {
    if (!stddev)
        stddev = std::sqrt(MeanOf(Filled(), [mean = Average()](float rate) { return (rate - mean) * (rate - mean); }));
    return *stddev;
}

void Framerate::LateUpdate() {
    const Ticks now = timer.Elapsed();
    const std::chrono::duration<double> length = now - std::exchange(timerLast, now);
    // A length of zero would make the rate infinite.
    if (length.count() <= 0)
        return;
    samples[index] = float(1 / length.count());
    // After slot 59 comes slot 0, which holds the oldest rate by then.
    index = (index + 1) % samples.size();
    max = std::min(max + 1, samples.size());
    average = stddev = std::nullopt;
}

} // namespace Quarrow::Vexa
