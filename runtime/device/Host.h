// Every service of the device, for the main thread:
//
//     const Alert alert{"Leave?", "The game is lost.", {"Stay", "Leave"}};
//     Host::Current().ShowAlert(alert, {this, [this](int button) { ... }});
#pragma once

#include "base/Event.h"
#include "runtime/core/Service.h"
#include "runtime/device/HostRecords.h"

#include <functional>

namespace Quarrow::Runtime {

/// Where an answer goes. It arrives exactly once, at the start of a later frame, unless its owner is gone by then.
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

/// The program makes one, a DesktopHost or a test's, and hands it to the Loop.
class Host : public Service<Host> {
public:
    /// A notification whose time came while the game ran.
    Event<const LocalNotification&> OnNotification;

    virtual ~Host() = default;

    virtual const DeviceFacts& Facts() const = 0;
    virtual DeviceStatus Status() const = 0;
    /// Asks the system anew: not for every frame.
    virtual DeviceUsage Usage() const = 0;

    /// The key to the player's account, kept where only this user can read it. Empty when there is none.
    virtual std::string DeviceToken() const;
    /// False when it can't be kept. The one before is put aside, in a file beside it.
    virtual bool StoreDeviceToken(std::string_view token);
    virtual void DeleteDeviceToken();

    /// Answers with the token of the game services, or with an empty text.
    virtual void SignIn(SignInAction action, Reply<std::string> reply) = 0;
    virtual void Share(const Sharing& sharing, Reply<ShareResult> reply) = 0;
    /// Answers with the index of the button, or Alert::dismissed. The game goes on meanwhile.
    virtual void ShowAlert(const Alert& alert, Reply<int> reply) = 0;
    virtual void RequestPermission(PermissionKind kind, Reply<Permission> reply) = 0;

    /// Only http and https addresses can be opened.
    virtual bool CanOpenUrl(std::string_view url) const;
    /// False when it can't.
    bool OpenUrl(const std::string& url) { return CanOpenUrl(url) && OpenInBrowser(url); }
    virtual void OpenSettings(SettingsPage page) = 0;

    virtual void RegisterChannel(const NotificationChannel& channel) = 0;
    virtual void Schedule(LocalNotification notification) = 0;
    virtual void CancelNotifications() = 0;

    /// Status tells how it goes. Both distances are in metres.
    virtual void StartLocation(float accuracy, float updateDistance) = 0;
    virtual void StopLocation() = 0;

    virtual void Vibrate(Haptic haptic) = 0;
    /// Whether the screen stays on while nobody touches it.
    virtual void KeepAwake(bool awake) = 0;
    virtual void Tell(OutsideCall call, std::string_view first = {}, std::string_view second = {}) = 0;

    void BeginFrame();

protected:
    Host() = default;

    virtual bool OpenInBrowser(const std::string& url) = 0;
    /// Looks after what is under way, once a frame.
    virtual void Poll() {}

    template <class Answer>
    void Send(Reply<Answer> reply, std::type_identity_t<Answer> answer) {
        answers.push_back([life = reply.life, callback = std::move(reply.callback), answer = std::move(answer)] {
            if (!life.expired() && callback)
                callback(answer);
        });
    }
    /// Takes out the notifications whose time has come, and tells the game of them.
    std::vector<LocalNotification> TakeDue(std::vector<LocalNotification>& scheduled);

private:
    std::filesystem::path TokenFile() const { return Facts().persistentFolder / "device-token"; }

    std::vector<std::function<void()>> answers;
};

} // namespace Quarrow::Runtime
