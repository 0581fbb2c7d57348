// The plain values that pass between the game and its Host.
#pragma once

#include "base/Instant.h"

#include <filesystem>
#include <limits>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

struct AppIdentity {
    /// The servers and the configuration know the game under this platform, so it is the same on every device.
    static constexpr std::string_view platform = "Android";

    std::string name = "Vexa";
    std::string packageName = "com.quarrow.vexa";
    std::string version = "1.0.0";
    int buildNumber = 1;
};

/// Facts about the game and the device that stay the same while the game runs.
struct DeviceFacts {
    AppIdentity app;
    bool isMobile = false, canVibrate = false;
    std::string maker, model;
    std::string system, systemVersion; // "Debian GNU/Linux 12 (bookworm)", "12"
    std::string processor;
    std::string graphicsName, graphicsVersion; // empty until the first frame with a window
    int memoryMegabytes = 0;
    std::string uniqueId; // random, but the same at every start; must not be logged
    std::string locale = "en_US";
    std::string language = "English"; // its English name, or "Unknown"
    /// The game's own folders, which exist from the start. The system may empty the cache folder between two starts.
    std::filesystem::path persistentFolder, cacheFolder;
};

enum class Permission { Denied, Granted, ShouldAsk };
enum class PermissionKind { Notifications, CoarseLocation, FineLocation };

struct AdvertisingId {
    enum class State { NotInitialized, NotAvailable, OptedOut, Known };
    State state = State::NotAvailable;
    std::string id;

    bool IsInitialized() const { return state != State::NotInitialized; }
    /// Returns the id, or the argument for the reason why there is none.
    std::string Or(std::string optedOut, std::string notAvailable, std::string notInitialized) const;
};

struct GameServices {
    bool available = false, signedIn = false, shouldSignInByItself = false;
};
enum class SignInAction { SignIn, RefreshToken, SignOut };

struct LocationService {
    enum class State { Stopped, Initializing, Running, Failed };
    bool enabledByUser = false;
    State state = State::Stopped;
    double latitude = 0, longitude = 0; // the last known position
};

/// Settings and states that the player or the system may change at any time.
struct DeviceStatus {
    AdvertisingId advertisingId;
    GameServices gameServices;
    LocationService location;
    Permission notifications = Permission::Granted;
    Permission coarseLocation = Permission::ShouldAsk, fineLocation = Permission::ShouldAsk;
    bool notificationChannelEnabled = true;

    Permission& PermissionFor(PermissionKind kind);
};

struct DeviceUsage {
    std::int64_t heapUsedBytes = 0, heapReservedBytes = 0;
    std::int64_t residentBytes = 0;                           // of the whole process
    int freeCacheMegabytes = std::numeric_limits<int>::max(); // also if unknown
    float battery = -1;                                       // from 0 to 1, or -1 if unknown
};

/// Something to share with another app: a text with a link, or a file.
struct Sharing {
    std::string title, text, pickerTitle, link{};
    std::filesystem::path file{};
};

struct ShareResult {
    bool completed = false;
    std::string info; // where it was shared, or why that failed; empty if the player cancelled
};

struct Alert {
    /// The answer if the alert was closed without pressing a button.
    static constexpr int dismissed = -1;

    std::string title, message;
    std::vector<std::string> buttons;
};

enum class SettingsPage { App, Notifications, Location };
enum class Haptic { LightImpact, MediumImpact, HeavyImpact };

struct NotificationChannel {
    std::string id, name, description;
    bool important = true;
};

struct LocalNotification {
    std::string title, text;
    Instant fireTime; // UTC
    std::string channel{}, data{};
    std::string smallIcon{}, largeIcon{}; // the names of pictures in "sprites/notifications"
};

/// Calls to third-party services, which never answer. A comment names the texts that Host::Tell takes with the call.
enum class OutsideCall {
    StartBotDetection, // environment, build flavour
    OpenBotContext,    // name
    SetCorrelationId,  // id
    SetBotParameter,   // key, value
    CloseBotContext,
    SetUpThirdParties
};

} // namespace Quarrow::Runtime
