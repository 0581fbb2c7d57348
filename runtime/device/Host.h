// The services of the device, such as alerts, sharing and notifications. Only the main thread may use them:
//
//     const Alert alert{"Leave?", "The game is lost.", {"Stay", "Leave"}};
//     Host::Current().ShowAlert(alert, {this, [this](int button) { ... }});
#pragma once

#include "base/Event.h"
#include "runtime/core/Service.h"
#include "runtime/device/HostRecords.h"

#include <functional>

namespace Quarrow::Runtime {

/// The callback for the answer to a request. It is called exactly once, at the start of a later frame, unless its owner
/// has been destroyed by then.
template <class Answer>
class Reply {
public:
    Reply(const Trackable* owner, std::function<void(Answer)> callback)
        : life(owner->Life()), callback(std::move(callback)) {}
    Reply(Reply&&) = default;
    Reply& operator=(Reply&&) = default;

private:
    friend class Host;

    std::weak_ptr<const void> life;
    std::function<void(Answer)> callback;
};

/// The program makes a host and hands it to the Loop. It is a DesktopHost, or a test's own.
class Host : public Service<Host> {
public:
    /// Raised when a notification falls due while the game runs.
    Event<const LocalNotification&> OnNotification;

    virtual ~Host() = default;

    virtual const DeviceFacts& Facts() const = 0;
    virtual DeviceStatus Status() const = 0;
    /// Queries the system at each call, so don't call it every frame.
    virtual DeviceUsage Usage() const = 0;

    /// The token that opens the player's account, stored where only this user can read it. Empty if there is none.
    virtual std::string DeviceToken() const;
    /// Returns false if the token can't be stored. A previous token isn't overwritten: its file is renamed.
    virtual bool StoreDeviceToken(std::string_view token);
    virtual void DeleteDeviceToken();

    /// Answers with the token of the game services, or with an empty text if there is none.
    virtual void SignIn(SignInAction action, Reply<std::string> reply) = 0;
    virtual void Share(const Sharing& sharing, Reply<ShareResult> reply) = 0;
    /// Answers with the index of the pressed button, or with Alert::dismissed. The game goes on meanwhile.
    virtual void ShowAlert(const Alert& alert, Reply<int> reply) = 0;
    virtual void RequestPermission(PermissionKind kind, Reply<Permission> reply) = 0;

    /// Only http and https addresses can be opened.
    virtual bool CanOpenUrl(std::string_view url) const;
    /// Opens the address in a browser, and returns false if that fails.
    bool OpenUrl(const std::string& url) { return CanOpenUrl(url) && OpenInBrowser(url); }
    virtual void OpenSettings(SettingsPage page) = 0;

    virtual void RegisterChannel(const NotificationChannel& channel) = 0;
    virtual void Schedule(LocalNotification notification) = 0;
    virtual void CancelNotifications() = 0;

    /// Status tells the state of the service and the position. Both parameters are in metres.
    virtual void StartLocation(float accuracy, float updateDistance) = 0;
    virtual void StopLocation() = 0;

    virtual void Vibrate(Haptic haptic) = 0;
    /// Sets whether the screen stays on while nobody touches it.
    virtual void KeepAwake(bool awake) = 0;
    virtual void Tell(OutsideCall call, std::string_view first = {}, std::string_view second = {}) = 0;

    void BeginFrame();

protected:
    Host() = default;

    virtual bool OpenInBrowser(const std::string& url) = 0;
    /// Called once a frame, to check on open alerts, scheduled notifications and the like.
    virtual void Poll() {}

    template <class Answer>
    void Send(Reply<Answer> reply, std::type_identity_t<Answer> answer) {
        answers.push_back([life = reply.life, callback = std::move(reply.callback), answer = std::move(answer)] {
            if (!life.expired() && callback)
                callback(answer);
        });
    }
    /// A notification isn't shown any later than this, as after the sleep of a laptop: what it announces may be over.
    static constexpr std::chrono::minutes longestDelay{1};

    /// Removes the notifications that are due, and returns those that aren't late. OnNotification is then raised for
    /// each of these.
    std::vector<LocalNotification> TakeDue(std::vector<LocalNotification>& scheduled);

private:
    std::filesystem::path TokenFile() const { return Facts().persistentFolder / "device-token"; }

    std::vector<std::function<void()>> answers;
};

} // namespace Quarrow::Runtime
