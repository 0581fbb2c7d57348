/*
 * Sends the message once, after a wait that OnEnable can start again.
 */
#include "app/time/TimedKill.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<TimedKill> registeredTimedKill;

void TimedKill::Fields(FieldList& f) {
    f("seconds", &TimedKill::seconds);
}

void TimedKill::OnEnable() {
    // The handle is still empty before OnStart, which begins the first wait itself.
    if (waiting && !waiting.IsRunning() && !hasKilled)
        waiting = StartRoutine(KillLater());
}

Routine TimedKill::KillLater() {
    co_await Seconds(seconds);
    hasKilled = true;
    Object().Send("Kill");
}

} // namespace Quarrow::Vexa
