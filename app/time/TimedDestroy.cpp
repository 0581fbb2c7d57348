/*
 * Starts a wait on each enabling and destroys the object when it ends.
 */
#include "app/time/TimedDestroy.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<TimedDestroy> registeredTimedDestroy;

void TimedDestroy::Fields(FieldList& f) {
    PoolableObject::Fields(f);
    f("seconds", &TimedDestroy::seconds);
}

void TimedDestroy::OnCreate() {
    PoolableObject::OnCreate();
    // ResetForPool restores this value after a user of the object has changed the field.
    baseSeconds = seconds;
}

void TimedDestroy::OnEnable() {
    // Only the latest enabling counts, so an earlier wait must not finish.
    waiting.Stop();
    waiting = StartRoutine(DestroyLater());
}

Routine TimedDestroy::DestroyLater() {
    co_await Seconds(seconds);
    Destroy();
}

} // namespace Quarrow::Vexa
