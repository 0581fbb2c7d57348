// Waits that ignore the scale of time, and a function that starts a routine and tells whether it has to wait.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

using WaitForRealtimeSeconds = RealSeconds;

namespace CoroutineUtil {

/// Waits in unscaled time. A duration of 0 or less costs no frame.
Routine WaitForSeconds(double duration);

} // namespace CoroutineUtil

namespace FastNullRoutineExtensions {

/// Starts a routine. The handle is empty if the routine has ended in its first step.
inline RoutineHandle StartRoutine_FastNull(Component& owner, Routine routine) {
    const RoutineHandle started = owner.StartRoutine(std::move(routine));
    return started.IsRunning() ? started : RoutineHandle();
}

} // namespace FastNullRoutineExtensions

} // namespace Quarrow::Vexa
