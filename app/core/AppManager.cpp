/*
 * Registers the application object, makes managers from templates and takes the application down
 * for a restart. Creation starts LoadManagers as a routine, which here only waits for a frame and
 * which a subclass can override. Pauses and resumes go out as events, and a resume may then also
 * renew the server's time.
 */
#include "app/core/AppManager.h"

#include "analytics/WelkoManager.h"
#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/polling/PollingManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/AppInfo.h"
#include "backend/ServerTimeManager.h"
#include "backend/requests/IServerConnection.h"
#include "backend/requests/NetworkStatusManager.h"
#include "protocol/profile.h"
#include "runtime/device/Host.h"
#include "runtime/scene/Resources.h"

namespace Quarrow::Vexa {

void AppManager::OnCreate() {
    MonoSingleton::OnCreate();
    NetworkStatusManager::Instance().ResetForRestart();
    StartRoutine(LoadManagers());
}

Routine AppManager::LoadManagers() {
    co_await NextFrame();
}

Component& AppManager::CreateManager(const ComponentType& type) {
    const Ref<SceneObject> original = Resources::LoadTemplate("Managers/" + type.Name());
    if (!original) {
        L::Group("AppManager", "No template found for " + type.Name() + ", creating a default one");
        return SceneObject::Create(type.Name())->AddComponent(type);
    }
    // The exact type is compared, so a template that holds only a class derived from the wanted
    // one ends in the exception below.
    for (const auto& component : original->Components())
        if (&component->Type() == &type)
            return *Instantiate(Ref(*component));
    throw VexaException("The template Managers/" + type.Name() + " has no " + type.Name());
}

void AppManager::RestartApp() {
    StartRoutine(Restart());
}

/// The application object goes with the scene and no earlier, so that no frame runs without one.
Routine AppManager::Restart() {
    if (welko)
        co_await welko->Stop();
    if (pollingManager)
        pollingManager->Object().Destroy();
    // OnCreate made the object survive loads. Left so, it would stay registered, and the next
    // scene's application object couldn't take its place.
    Object().SetSurvivesLoads(false);
    LoadInitScene();
}

void AppManager::OnPause(bool paused) {
    if (paused)
        return OnPauseApplication();
    OnResumeApplication();
    // The listeners run first, so one that calls ResetServerTimeOnResume during the event still
    // affects this resume.
    ResetServerTime();
}

void AppManager::ResetServerTime() {
    // Reading the flag also clears it, so one request serves one resume.
    if (!std::exchange(resetServerTimeOnResume, false))
        return;
    ServerTimeManager::Instance().ResetSamples();
    serverConnection->RequestPlayerPoll([app = Ref(this)] { app->OnResetServerTime(); });
}

bool AppManager::VibrationEnabled() const {
    const Profile::Player* player = ProfileManager::Player();
    return player && player->playerPreferences && player->playerPreferences->enabledHaptics;
}

bool AppManager::IsHapticsSupported() const {
    return Host::Current().Facts().canVibrate;
}

void AppManager::LogAppInfo() const {
    AppInfo::Log();
}

} // namespace Quarrow::Vexa
