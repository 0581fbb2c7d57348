// Waits that the scale of time has no say in, and a start that tells whether a routine had anything to wait for.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

using WaitForRealtimeSeconds = RealSeconds;

namespace CoroutineUtil {

/// Of unscaled time. It costs no frame for a duration of 0 or less.
Routine WaitForSeconds(double duration);

} // namespace CoroutineUtil

namespace FastNullRoutineExtensions {

/// An empty handle for a routine that ends in its first step.
inline RoutineHandle StartRoutine_FastNull(Component& owner, Routine routine) {
    const RoutineHandle started = owner.StartRoutine(std::move(routine));
    return started.IsRunning() ? started : RoutineHandle();
}

} // namespace FastNullRoutineExtensions

} // namespace Quarrow::Vexa
