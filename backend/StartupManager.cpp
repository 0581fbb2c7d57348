/*
 * Applies the run settings in a routine when the instance starts, then sets a flag on which
 * WaitForStartup waits.
 */
#include "backend/StartupManager.h"

#include "backend/AppInfo.h"
#include "runtime/device/Host.h"
#include "runtime/window/Window.h"

namespace Quarrow::Vexa {

namespace {

constexpr int framesPerSecond = 60;
constexpr int mostFramesForAdvertisingId = 3;

const Registered<StartupManager> registeredStartupManager;

} // namespace

Routine StartupManager::ApplyRunSettings() {
    Host& host = Host::Current();
    if (Window::Exists())
        Window::Current().SetTargetFrameRate(framesPerSecond);
    host.KeepAwake(true);
    // The number of frames is limited, so that a device that never supplies the id can't hold up
    // the start.
    for (int frames = 0; frames < mostFramesForAdvertisingId && !host.Status().advertisingId.IsInitialized(); ++frames)
        co_await NextFrame();
    host.KeepAwake(true);
}

Routine StartupManager::WaitForStartup() {
    Instantiate();
    co_await Until([] { return Instance().IsStartupCompleted(); });
}

Routine StartupManager::Start() {
    co_await ApplyRunSettings();
    AppInfo::Log();
    // This comes last, because WaitForStartup may end as soon as it is true.
    isStartupCompleted = true;
}

} // namespace Quarrow::Vexa
