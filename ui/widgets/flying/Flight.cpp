/*
 * Runs a timed flight as a routine, with one pose a frame.
 */
#include "ui/widgets/flying/Flight.h"

#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

Routine Fly(float seconds, std::function<void(float elapsed)> pose, Action onLanded) {
    // The pose sees only times below `seconds`; if that is 0 or less, the flight just lands.
    for (float elapsed = 0; elapsed < seconds; elapsed += Time::Delta()) {
        pose(elapsed);
        co_await NextFrame();
    }
    if (onLanded)
        onLanded();
}

} // namespace Quarrow::Vexa
