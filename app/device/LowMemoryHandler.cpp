/*
 * When memory runs low, purges the bundle cache and then waits in a routine until unused assets
 * are unloaded; a pause merely asks for that unloading and waits for nothing.
 */
#include "app/device/LowMemoryHandler.h"

#include "app/log/L.h"
#include "backend/content/BundleManager.h"
#include "runtime/device/Lifecycle.h"

namespace Quarrow::Vexa {

namespace {
const Registered<LowMemoryHandler> registeredLowMemoryHandler;
}

void LowMemoryHandler::OnStart() {
    Lifecycle::Current().OnLowMemory.Add(this, &LowMemoryHandler::HandleLowMemory);
}

void LowMemoryHandler::HandleLowMemory() {
    L::Warning("Low Memory Warning Received!!!");
    // A warning that arrives while a clean-up still runs is only logged, so two clean-ups never
    // overlap.
    if (!cleanUp.IsRunning())
        cleanUp = StartRoutine(CleanUp());
}

Routine LowMemoryHandler::CleanUp() {
    BundleManager::Instance().PurgeCache();
    co_await BundleManager::Instance().WaitForUnloadUnusedAssets();
}

void LowMemoryHandler::OnPause(bool paused) {
    if (!paused)
        return;
    L::Class("Paused");
    BundleManager::Instance().NeedsUnloadUnusedAssets();
}

} // namespace Quarrow::Vexa
