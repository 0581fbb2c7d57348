// A scripted device for tests: every answer can be set, and every call is recorded.
#pragma once

#include "runtime/device/Host.h"
#include "runtime/stage/TemporaryFolder.h"

#include <optional>

namespace Quarrow::Testing {

/// At first it answers like a desktop with free space in its cache.
class ScriptedHost final : public Runtime::Host {
public:
    /// The device's folders are below `home`, or below a temporary folder if that is empty.
    explicit ScriptedHost(std::filesystem::path home = {});

    Runtime::DeviceFacts facts;
    Runtime::DeviceStatus status;
    Runtime::DeviceUsage usage{.freeCacheMegabytes = 4 << 20};

    // What the device and its user will answer. These are read when an answer is given, and `status` changes with them.
    std::string signInToken; // without one, signing in fails
    Runtime::ShareResult shareResult{true, ""};
    int alertButton = 0;
    /// The user's answer to a request for a permission that is still undecided.
    Runtime::Permission permissionAnswer = Runtime::Permission::Granted;
    Runtime::LocationService::State locationOnStart = Runtime::LocationService::State::Running;
    bool keepsDeviceToken = true, hasBrowser = true;

    /// While this is set, answers are held back until ReleaseAnswers.
    bool holdsAnswers = false;
    void ReleaseAnswers();

    /// The calls that did something, since the last TakeCalls. Each is its name and its arguments with "|" between
    /// them, as in "OpenUrl|https://vexa.example/terms" or "Vibrate|LightImpact".
    std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }
    /// The notifications that are still to come, and those that have been shown.
    std::vector<Runtime::LocalNotification> scheduled, shown;

    const Runtime::DeviceFacts& Facts() const override { return facts; }
    Runtime::DeviceStatus Status() const override { return status; }
    Runtime::DeviceUsage Usage() const override { return usage; }
    bool StoreDeviceToken(std::string_view token) override;
    void DeleteDeviceToken() override;
    void SignIn(Runtime::SignInAction action, Runtime::Reply<std::string> reply) override;
    void Share(const Runtime::Sharing& sharing, Runtime::Reply<Runtime::ShareResult> reply) override;
    void ShowAlert(const Runtime::Alert& alert, Runtime::Reply<int> reply) override;
    void RequestPermission(Runtime::PermissionKind kind, Runtime::Reply<Runtime::Permission> reply) override;
    bool CanOpenUrl(std::string_view url) const override { return hasBrowser && Host::CanOpenUrl(url); }
    void OpenSettings(Runtime::SettingsPage page) override;
    void RegisterChannel(const Runtime::NotificationChannel& channel) override;
    void Schedule(Runtime::LocalNotification notification) override;
    void CancelNotifications() override;
    void StartLocation(float accuracy, float updateDistance) override;
    void StopLocation() override;
    void Vibrate(Runtime::Haptic haptic) override;
    void KeepAwake(bool awake) override;
    void Tell(Runtime::OutsideCall call, std::string_view first = {}, std::string_view second = {}) override;

private:
    bool OpenInBrowser(const std::string& url) override;
    void Poll() override;
    template <class... Parts>
    void Record(std::string_view name, const Parts&... parts);
    template <class Answer, class Decide>
    void Respond(Runtime::Reply<Answer> reply, Decide decide);

    std::optional<TemporaryFolder> ownHome;
    std::vector<std::string> calls;
    std::vector<std::function<void()>> held;
};

} // namespace Quarrow::Testing
