/*
 * Shows an object that the scene assigns, either when a version is low enough or on request, and
 * can ask the app to quit.
 */
#include "backend/ForceUpdateBehaviour.h"

#include "runtime/core/Log.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/FieldList.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

namespace {

const Registered<CheckVersion, ForceUpdateBehaviour> registeredForceUpdateBehaviour;

} // namespace

void CheckVersion::Fields(FieldList& f) {
    f("target", &CheckVersion::target);
}

void CheckVersion::VersionCheck(int version) {
    // With checkVersion at 153, version 153 still shows the target, while 154 leaves it as it is.
    if (checkVersion >= version)
        target->SetActive(true);
}

void ForceUpdateBehaviour::Fields(FieldList& f) {
    f("panel", &ForceUpdateBehaviour::panel);
}

void ForceUpdateBehaviour::Active() {
    panel->SetActive(true);
}

void ForceUpdateBehaviour::Quit() {
    Log::Info("Calling quit");
    Lifecycle::RequestQuit();
}

} // namespace Quarrow::Vexa
