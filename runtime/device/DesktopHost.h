// The Host for a Linux desktop.
#pragma once

#include "runtime/device/ChildProcess.h"
#include "runtime/device/Host.h"

namespace Quarrow::Runtime {

/// A desktop has no game services, advertising id, location, settings pages or third-party services: requests for them
/// fail at once or do nothing. Sharing copies to the clipboard. Notifications are shown only while the game runs.
class DesktopHost final : public Host {
public:
    DesktopHost();
    ~DesktopHost() override;

    const DeviceFacts& Facts() const override { return facts; }
    DeviceStatus Status() const override { return status; }
    DeviceUsage Usage() const override;

    void SignIn(SignInAction, Reply<std::string> reply) override { Send(std::move(reply), ""); }
    void Share(const Sharing& sharing, Reply<ShareResult> reply) override;
    void ShowAlert(const Alert& alert, Reply<int> reply) override;
    void RequestPermission(PermissionKind kind, Reply<Permission> reply) override {
        Send(std::move(reply), status.PermissionFor(kind));
    }
    void OpenSettings(SettingsPage) override {}

    void RegisterChannel(const NotificationChannel&) override {}
    void Schedule(LocalNotification notification) override { scheduled.push_back(std::move(notification)); }
    void CancelNotifications() override { scheduled.clear(); }

    void StartLocation(float, float) override { status.location.state = LocationService::State::Failed; }
    void StopLocation() override { status.location.state = LocationService::State::Stopped; }

    void Vibrate(Haptic haptic) override;
    void KeepAwake(bool awake) override;
    void Tell(OutsideCall, std::string_view, std::string_view) override {}

private:
    class Rumbler;
    struct OpenAlert {
        ChildProcess process;
        int buttonCount;
        Reply<int> reply;
    };

    bool OpenInBrowser(const std::string& url) override { return Launch({"xdg-open", url}); }
    void Poll() override;
    bool Launch(std::vector<std::string> arguments);
    void AnswerClosedAlerts();

    DeviceFacts facts;
    DeviceStatus status;
    std::vector<LocalNotification> scheduled;
    std::vector<ChildProcess> launched;
    std::vector<OpenAlert> alerts;
    std::unique_ptr<Rumbler> rumbler;
};

} // namespace Quarrow::Runtime
