/*
 * Checks the unscaled clock once per frame until the duration has passed since the routine's first
 * step.
 */
#include "app/time/CoroutineUtil.h"

#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

Routine CoroutineUtil::WaitForSeconds(double duration) {
    const double start = Time::UnscaledNow();
    while (Time::UnscaledNow() - start < duration)
        co_await NextFrame();
}

} // namespace Quarrow::Vexa
