// A stopwatch in seconds.
#pragma once

#include "app/Names.h"
#include "runtime/core/Time.h"

#include <utility>

namespace Quarrow::Vexa {

class SystemClock {
public:
    void Start() { clock.Start(); }
    void Stop() { clock.Stop(); }
    /// Stops the clock and sets it to zero.
    void Reset() { *this = {}; }

    double GetElapsedTime() const { return InSeconds(clock.Elapsed()); }
    /// The seconds since the last call, or since the start.
    double GetDeltaTime() {
        const Ticks total = clock.Elapsed();
        return InSeconds(total - std::exchange(lastTotal, total));
    }

private:
    static double InSeconds(Ticks span) { return std::chrono::duration<double>(span).count(); }

    Stopwatch clock;
    Ticks lastTotal{};
};

} // namespace Quarrow::Vexa
