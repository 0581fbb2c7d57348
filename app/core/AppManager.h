// The root of the running application. Everybody reaches the managers through it:
//
//     App().Audio()->PlaySound(id, 1);
#pragma once

#include "app/core/BaseManager.h"
#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

class AnalyticsManager;
class AnticheatManager;
class AudioManager;
class AuthManager;
class AvatarManager;
class CoroutineManager;
class ErrorManager;
class Framerate;
class GestureController;
class LocationManager;
class MinigameManager;
class MultiplayerManager;
class NotificationsManager;
class PlayerInputManager;
class PollingManager;
class SpriteDatabaseManager;
class ThriftServer;
class UIManager;
class VexaPoolManager;
class VideoManager;
class WelkoManager;
class ZentideManager;
namespace Server {
class IServerConnection;
}

class AppManager : public MonoSingleton<AppManager> {
public:
    Event<> OnPauseApplication, OnResumeApplication;
    /// Raised when the server has told its time again, after a resume that ResetServerTimeOnResume asked for.
    Event<> OnResetServerTime;
    Event<> OnResetAppToHome;

    // The managers, in the order in which the start makes them. Each is null until then.
    const Ref<Vexa::ErrorManager>& ErrorManager() const { return errorManager; }
    const Ref<VexaPoolManager>& PoolManager() const { return poolManager; }
    const Ref<Vexa::UIManager>& UIManager() const { return uiManager; }
    const Ref<Vexa::SpriteDatabaseManager>& SpriteDatabaseManager() const { return spriteDatabaseManager; }
    const Ref<Vexa::CoroutineManager>& CoroutineManager() const { return coroutineManager; }
    const Ref<Vexa::VideoManager>& VideoManager() const { return videoManager; }
    const Ref<WelkoManager>& Welko() const { return welko; }
    const Ref<AnalyticsManager>& Analytics() const { return analytics; }
    const Ref<Vexa::AuthManager>& AuthManager() const { return authManager; }
    const Ref<Vexa::ThriftServer>& ThriftServer() const { return thriftServer; }
    const Ref<Server::IServerConnection>& ServerConnection() const { return serverConnection; }
    const Ref<Vexa::Framerate>& Framerate() const { return framerate; }
    const Ref<AudioManager>& Audio() const { return audioManager; }
    const Ref<Vexa::AnticheatManager>& AnticheatManager() const { return anticheatManager; }
    const Ref<Vexa::GestureController>& GestureController() const { return gestureController; }
    const Ref<Vexa::PlayerInputManager>& PlayerInputManager() const { return playerInputManager; }
    const Ref<Vexa::MinigameManager>& MinigameManager() const { return minigameManager; }
    const Ref<Vexa::ZentideManager>& ZentideManager() const { return zentideManager; }
    const Ref<Vexa::MultiplayerManager>& MultiplayerManager() const { return multiplayerManager; }
    const Ref<Vexa::NotificationsManager>& NotificationsManager() const { return notificationsManager; }
    const Ref<Vexa::AvatarManager>& AvatarManager() const { return avatarManager; }
    const Ref<Vexa::PollingManager>& PollingManager() const { return pollingManager; }
    const Ref<Vexa::LocationManager>& LocationManager() const { return locationManager; }
    bool ManagersLoaded() const { return managersLoaded; }

    bool IsPlayAgain() const { return isPlayAgain; }
    void SetIsPlayAgain(bool value) { isPlayAgain = value; }

    /// Makes an object with the manager T: a copy of the template "Managers/T", or a plain object where there is no
    /// such template. The object stands at the root of the scene, and the caller initialises the manager.
    template <std::derived_from<Component> T>
    static Ref<T> CreateManager() {
        return static_cast<T&>(CreateManager(ComponentType::Of<T>()));
    }

    /// Sends the player home.
    virtual void ResetApp() { OnResetAppToHome(); }
    /// Loads the scene anew, with a new application object and new managers. The uploads to the collector end first,
    /// which takes a frame or two. The singleton services survive.
    void RestartApp();
    /// Makes the next resume forget the server's time and ask for it again.
    void ResetServerTimeOnResume() { resetServerTimeOnResume = true; }

    bool VibrationEnabled() const;
    bool IsHapticsSupported() const;
    void LogAppInfo() const;

protected:
    void OnCreate() override;
    void OnPause(bool paused) override;

    virtual void LoadInitScene() = 0;
    virtual void ShowFirstScreen() {}
    virtual Routine LoadManagers();

    Ref<Vexa::ErrorManager> errorManager;
    Ref<VexaPoolManager> poolManager;
    Ref<Vexa::UIManager> uiManager;
    Ref<Vexa::SpriteDatabaseManager> spriteDatabaseManager;
    Ref<Vexa::CoroutineManager> coroutineManager;
    Ref<Vexa::VideoManager> videoManager;
    Ref<WelkoManager> welko;
    Ref<AnalyticsManager> analytics;
    Ref<Vexa::AuthManager> authManager;
    Ref<Vexa::ThriftServer> thriftServer;
    Ref<Server::IServerConnection> serverConnection;
    Ref<Vexa::Framerate> framerate;
    Ref<AudioManager> audioManager;
    Ref<Vexa::AnticheatManager> anticheatManager;
    Ref<Vexa::GestureController> gestureController;
    Ref<Vexa::PlayerInputManager> playerInputManager;
    Ref<Vexa::MinigameManager> minigameManager;
    Ref<Vexa::ZentideManager> zentideManager;
    Ref<Vexa::MultiplayerManager> multiplayerManager;
    Ref<Vexa::NotificationsManager> notificationsManager;
    Ref<Vexa::AvatarManager> avatarManager;
    Ref<Vexa::PollingManager> pollingManager;
    Ref<Vexa::LocationManager> locationManager;
    bool managersLoaded = false;

private:
    static Component& CreateManager(const ComponentType& type);
    Routine Restart();
    void ResetServerTime();

    bool isPlayAgain = false, resetServerTimeOnResume = false;
};

/// The application object. Throws when there is none.
inline AppManager& App() {
    return *AppManager::Instance();
}

} // namespace Quarrow::Vexa
