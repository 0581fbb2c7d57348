/*
 * Registers two components that destroy their own object: one at creation, if a switch matches the
 * host's system, the other at its start, unconditionally.
 */
#include "app/device/DestroyOnBuild.h"

#include "runtime/device/Host.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {
const Registered<DestroyOnBuild, DestroyOnProduction> registeredDestroyOnBuild;
}

void DestroyOnBuild::Fields(FieldList& f) {
    f("editorDestroy", &DestroyOnBuild::editorDestroy);
    f("IosDestroy", &DestroyOnBuild::iosDestroy)("AndroidDestroy", &DestroyOnBuild::androidDestroy);
}

void DestroyOnBuild::OnCreate() {
    const std::string& system = Host::Current().Facts().system;
    // Only the beginning is compared, so a system name with a version after "Android" matches too.
    if ((iosDestroy && system.starts_with("iOS")) || (androidDestroy && system.starts_with("Android")))
        Object().Destroy();
}

void DestroyOnProduction::OnStart() {
    Object().Destroy();
}

} // namespace Quarrow::Vexa
