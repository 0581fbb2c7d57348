// Waits for what another thread or process does.
#pragma once

#include <chrono>
#include <thread>

namespace Quarrow::Testing {

/// Checks the condition again and again, after naps that should be longer than the check takes. Gives up after a minute
/// or more, far longer than the slowest machine needs.
template <class Condition>
bool Eventually(Condition condition, std::chrono::microseconds nap = std::chrono::microseconds(200)) {
    for (int naps = 0; naps * nap < std::chrono::minutes(1); ++naps) {
        if (condition())
            return true;
        std::this_thread::sleep_for(nap);
    }
    return false;
}

} // namespace Quarrow::Testing
