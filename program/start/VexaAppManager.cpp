/*
 * Starts the application in stages and then chooses the first screen. The managers for errors,
 * pools and views come first, so that a loading popup or a message can be shown while the rest is
 * missing. The backend's session follows, and after it the managers that need the player's profile
 * and the configuration. Trouble from the program's start ends the sequence early with a popup
 * that offers only to quit. The first screen depends on the install, the notifications and the
 * time of the last prompt.
 */
#include "program/start/VexaAppManager.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/WelkoManager.h"
#include "app/core/CoroutineManager.h"
#include "app/device/AnticheatManager.h"
#include "app/errors/ErrorManager.h"
#include "app/location/LocationManager.h"
#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "app/media/AvatarManager.h"
#include "app/media/SpriteDatabaseManager.h"
#include "app/notifications/NotificationsManager.h"
#include "app/polling/PollingManager.h"
#include "app/pools/VexaPoolManager.h"
#include "app/profile/ProfileManager.h"
#include "app/profile/UnsentPreferences.h"
#include "app/profiling/Framerate.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIGenericPopupController.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/StartupManager.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/ThriftServer.h"
#include "backend/requests/ThriftServerConnection.h"
#include "backend/video/VideoManager.h"
#include "game/input/GestureController.h"
#include "game/input/PlayerInputManager.h"
#include "game/session/MinigameManager.h"
#include "program/start/AnalyticsWiring.h"
#include "program/start/StartTrouble.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/Preferences.h"
#include "runtime/format/Format.h"
#include "tournament/ZentideManager.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/first-run/UILoadingController.h"
#include "ui/screens/first-run/UIOnboardingScreenController.h"
#include "ui/screens/first-run/UITurnOnNotificationsPopupController.h"

namespace Quarrow::Vexa {
namespace {

const Registered<VexaAppManager> registeredVexaAppManager;

constexpr std::string_view lastPromptKey = "LastNotificationPopupTrigger";

// Managers made with plain CreateManager skip Initialize here. The data's type can be given for
// managers that take more than the common settings.
template <class T, class TData = ManagerData>
Ref<T> CreateInitialized(const TData& data = {}) {
    const Ref<T> manager = AppManager::CreateManager<T>();
    manager->Initialize(data);
    return manager;
}

// Without preferences, the defaults of the data apply.
AudioManagerData AudioSettingsOf(const Profile::Player& player) {
    AudioManagerData data;
    if (player.playerPreferences) {
        data.soundEnabled = player.playerPreferences->enabledSound;
        data.musicEnabled = player.playerPreferences->enabledMusic;
    }
    return data;
}

// Reads the active configuration at each call, so that a later call gets the avatars of a changed
// configuration.
AvatarManagerData ConfiguredAvatars() {
    return {{}, ConfigManager::Active().avatars};
}

// The "O" format with the invariant culture can be read back exactly, whatever the device's
// language. TryShowTurnOnNotificationsPopup relies on that.
void NotePromptTime(Instant time) {
    Preferences::SetString(lastPromptKey, FormatDate(time, "O", Culture::Invariant()));
}

} // namespace

// As a coroutine, this gives control back at each co_await, so frames go on while it waits. The
// order of the stages matters, as each uses managers from those before.
Routine VexaAppManager::LoadManagers() {
    CreateScreenManagers();
    const Ref<UILoadingController> loading =
        uiManager->ShowPopup<UILoadingController>(std::make_shared<UIModel>(ViewModelID::UILoadingView), true);
    co_await Seconds(1);
    // Only the screen managers exist at this point, and they are enough for the popup. The routine
    // ends here, so no session is opened and managersLoaded isn't set.
    if (StartTrouble::Exists()) {
        const StartTrouble& trouble = StartTrouble::Current();
        ShowQuitPopup(trouble.title, trouble.advice, "Quit");
        co_return;
    }

    CreateEarlyManagers();
    co_await StartupManager::ApplyRunSettings();

    CreateBackend();
    LogAppInfo();
    // Both steps are awaited before the late managers are made, because those read the player and
    // the active configuration as they are created.
    co_await thriftServer->InitSession();
    co_await authManager->PerformPostAuthUpdate();

    CreateLateManagers();
    WireAnalytics(*analytics, *uiManager);
    ApplyHapticsDefault();
    managersLoaded = true;

    co_await Until([&] { return loading->IsPlayingAnimation(); });
    uiManager->ClosePopup(loading);
    ShowFirstScreen();
}

// The view manager is given the pool manager, so the pools have to exist first.
void VexaAppManager::CreateScreenManagers() {
    errorManager = CreateInitialized<Vexa::ErrorManager>();
    poolManager = CreateInitialized<VexaPoolManager>();
    uiManager = CreateInitialized<Vexa::UIManager>(UIManagerData{{}, poolManager});
}

void VexaAppManager::CreateEarlyManagers() {
    spriteDatabaseManager = CreateInitialized<Vexa::SpriteDatabaseManager>();
    coroutineManager = CreateInitialized<Vexa::CoroutineManager>();
    videoManager = CreateInitialized<Vexa::VideoManager>();
    welko = CreateInitialized<WelkoManager>();
    // Analytics receives the manager made just above, and so can't be created before it.
    analytics = CreateInitialized<AnalyticsManager>(AnalyticsManagerData{{}, true, welko});
    analytics->SubscribeToApplicationPause(*this);
}

void VexaAppManager::CreateBackend() {
    authManager = CreateInitialized<Vexa::AuthManager>();
    thriftServer = CreateManager<Vexa::ThriftServer>();
    // Subscribed before LoadManagers opens the session, so that maintenance announced during that
    // call already reaches the player.
    thriftServer->OnMaintenanceModeActivated.Add(this, &VexaAppManager::ShowQuitPopup);
}

void VexaAppManager::CreateLateManagers() {
    serverConnection = CreateManager<Server::ThriftServerConnection>();
    Guarded("unsent preferences", [] { UnsentPreferences::Instance().TakeUp(); });
    framerate = CreateManager<Vexa::Framerate>();
    framerate->Setup();
    audioManager = CreateInitialized<AudioManager>(AudioSettingsOf(*ProfileManager::Player()));
    anticheatManager = CreateInitialized<Vexa::AnticheatManager>();
    gestureController = CreateManager<Vexa::GestureController>();
    // The view manager dates from the first stage, so its object is there to become the parent.
    gestureController->Object().SetParent(uiManager->Object());
    playerInputManager = CreateManager<Vexa::PlayerInputManager>();
    minigameManager = CreateInitialized<Vexa::MinigameManager>();
    zentideManager = CreateInitialized<Vexa::ZentideManager>();
    multiplayerManager = CreateInitialized<Vexa::MultiplayerManager>();
    notificationsManager = CreateInitialized<Vexa::NotificationsManager>();
    avatarManager = CreateInitialized<Vexa::AvatarManager>(ConfiguredAvatars());
    // Initialize runs again at each change of the configuration, so the avatar manager must bear
    // repeated calls. It owns the subscription as well.
    ConfigManager::Instance().OnChanged.Add(avatarManager.Get(),
                                            [avatars = avatarManager] { avatars->Initialize(ConfiguredAvatars()); });
    pollingManager = CreateInitialized<Vexa::PollingManager>();
    locationManager = CreateInitialized<Vexa::LocationManager>();
}

// Acts only if vibration is on and the device can't do it. The preference is then switched off and
// sent on, so the profile matches what the device does.
void VexaAppManager::ApplyHapticsDefault() {
    if (!VibrationEnabled() || IsHapticsSupported())
        return;
    ProfileManager::Player()->playerPreferences->enabledHaptics = false;
    UnsentPreferences::Instance().Send();
}

// The prompt for notifications goes first, and its own handler leads on to the next screen.
// Onboarding is for a fresh install that can't schedule reminders; other players go on to the name
// or home screen.
void VexaAppManager::ShowFirstScreen() {
    if (TryShowTurnOnNotificationsPopup())
        return;
    const bool canRemind = notificationsManager->CanScheduleZentideNotifications();
    L::Notifications(Format("Fresh Install: {0} Notifications Enabled: {1}", authManager->IsFreshInstall(), canRemind));
    if (authManager->IsFreshInstall() && !canRemind)
        uiManager->ShowScreen<UIOnboardingScreenController>(ViewModelID::UIOnboardingScreenView);
    else
        ShowNameOrHomeScreen();
}

// Returns true if the popup was shown, and the caller must then show no screen itself.
bool VexaAppManager::TryShowTurnOnNotificationsPopup() {
    const Instant now = ServerTimeManager::Instance().GetUTC();
    const std::optional<Instant> lastTime = ParseRoundTripDate(Preferences::GetString(lastPromptKey));
    // With no earlier time to count from, the wait begins now. A first start therefore never
    // prompts.
    if (!lastTime) {
        NotePromptTime(now);
        return false;
    }
    if (notificationsManager->CanScheduleZentideNotifications())
        return false;

    // Fractions of a minute count: with a delay of 60, a prompt 60.5 minutes ago allows a new one,
    // but one exactly 60 minutes ago doesn't.
    const double minutes = std::chrono::duration<double, std::ratio<60>>(now - *lastTime).count();
    const double delay = ConfigManager::Active().settings->showTurnOnNotificationModalDelayMinutes;
    L::Notifications(
        Format("Try Show Notificatins TimeDiffMinutes: {0} NotificationDelayMinutes: {1}", minutes, delay));
    // In this form, a delay that is not a number also shows nothing, since a comparison with it is
    // false.
    if (!(minutes > delay))
        return false;

    uiManager->ShowPopup<UITurnOnNotificationsPopupController>(ViewModelID::UITurnOnNotificationsPopupView)
        ->Setup([](Ref<UITurnOnNotificationsPopupController> popup) {
            // The next screen is shown before the popup closes, so the popup isn't taken away with
            // nothing chosen beneath it.
            ShowNameOrHomeScreen();
            App().UIManager()->ClosePopup(popup);
        });
    // The time is noted when the popup appears, not when it is answered, so the delay starts anew
    // whatever the player does.
    NotePromptTime(now);
    return true;
}

void VexaAppManager::ResetApp() {
    ShowHomeScreen();
    AppManager::ResetApp();
}

// Needs only the error manager from the first stage, so it works for trouble at the start as well
// as for maintenance later. The parameters have to fit the maintenance event, which calls this
// directly. The popup's action asks the program to quit.
void VexaAppManager::ShowQuitPopup(const std::string& title, const std::string& message, const std::string& action) {
    errorManager->ShowErrorPopup(std::make_shared<UIGenericPopupModel>(AssetIdOf(ViewModelID::UIGenericPopupView),
                                                                       title, message, action, Lifecycle::RequestQuit));
}

} // namespace Quarrow::Vexa
