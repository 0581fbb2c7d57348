/*
 * Ends an effect in two steps: KillUp relays "Kill" to the parent object, where KillToDestroy only
 * sets a flag, which its next Update turns into Destroy.
 */
#include "themes/effects/Kill.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<KillToDestroy> registeredKillToDestroy;
const Registered<KillUp> registeredKillUp;

void KillToDestroy::Fields(FieldList& f) {
    PoolableObject::Fields(f);
    f.Operation("Kill", &KillToDestroy::Kill);
}

void KillToDestroy::Update() {
    if (killed)
        Destroy();
}

void KillUp::Fields(FieldList& f) {
    f.Operation("Kill", &KillUp::Kill);
}

void KillUp::Kill() {
    const Call kill{Object().Parent(), "Kill", {}};
    kill();
}

} // namespace Quarrow::Vexa
