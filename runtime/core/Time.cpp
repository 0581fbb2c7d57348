/*
 * Advances the frame times once per frame and adds up stopwatch stretches.
 */
#include "runtime/core/Time.h"

#include <algorithm>

namespace Quarrow::Runtime {

void Time::BeginFrame() {
    const double before = unscaledNow;
    unscaledNow = RealNow();
    unscaledDelta = float(unscaledNow - before);
    // The limit applies before the scale: a stall of 1 s at scale 2 gives 0.5 s.
    delta = std::min(unscaledDelta, longestDelta) * scale;
    now += delta;
    ++frameCount;
}

void Stopwatch::Start() {
    // Read before `since` moves, so starting a running stopwatch loses no time.
    before = Elapsed();
    since = Time::Monotonic();
    running = true;
}

void Stopwatch::Stop() {
    before = Elapsed();
    running = false;
}

} // namespace Quarrow::Runtime
