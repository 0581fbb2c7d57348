// The pause between attempts that nobody waits for, such as a download ahead of need.
#pragma once

#include "runtime/core/Time.h"

#include <algorithm>

namespace Quarrow::Vexa {

/// It begins with a second, and is twice as long each time, up to a minute.
class GrowingPause {
public:
    void Begin() {
        end = Runtime::Time::RealNow() + length;
        length = std::min(2 * length, longest);
    }
    bool IsOver() const { return Runtime::Time::RealNow() >= end; }
    /// Ends the pause now. The next one is short again.
    void End() { *this = {}; }

private:
    static constexpr double longest = 60;

    double length = 1, end = 0; // in real seconds
};

} // namespace Quarrow::Vexa
