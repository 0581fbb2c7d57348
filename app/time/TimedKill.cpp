#include "app/time/TimedKill.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<TimedKill> registeredTimedKill;

void TimedKill::Fields(FieldList& f) {
    f("seconds", &TimedKill::seconds);
}

Routine TimedKill::KillLater() {
    co_await Seconds(seconds);
    Object().Send("Kill");
}

} // namespace Quarrow::Vexa
