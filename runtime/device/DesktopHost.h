// The Host for a Linux desktop.
#pragma once

#include "runtime/device/ChildProcess.h"
#include "runtime/device/Host.h"
#include "runtime/device/MemoryWatch.h"

namespace Quarrow::Runtime {

/// A desktop has no game services, advertising id, settings pages or third-party services: requests for them fail at
/// once or do nothing. Sharing copies to the clipboard. When the game ends, systemd takes over the scheduled
/// notifications, and shows them for as long as the user stays logged in. The location is that of the time zone's city,
/// and its service counts as switched off while the zone has none.
class DesktopHost final : public Host {
public:
    explicit DesktopHost(AppIdentity app = {});
    ~DesktopHost() override;

    const DeviceFacts& Facts() const override { return facts; }
    DeviceStatus Status() const override;
    DeviceUsage Usage() const override;

    void SignIn(SignInAction, Reply<std::string> reply) override { Send(std::move(reply), ""); }
    void Share(const Sharing& sharing, Reply<ShareResult> reply) override;
    void ShowAlert(const Alert& alert, Reply<int> reply) override;
    /// There is no dialog of the system: the game asks for the location only when the player has just agreed to share
    /// it. That is remembered.
    void RequestPermission(PermissionKind kind, Reply<Permission> reply) override;
    void OpenSettings(SettingsPage) override {}

    void RegisterChannel(const NotificationChannel&) override {}
    void Schedule(LocalNotification notification) override;
    /// Also cancels those that an earlier run has left to the system.
    void CancelNotifications() override;

    void StartLocation(float, float) override;
    void StopLocation() override { status.location.state = LocationService::State::Stopped; }

    void Vibrate(Haptic haptic) override;
    /// While the game has the focus.
    void KeepAwake(bool awake) override { keepsAwake = awake; }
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
    void LeaveNotifications() const;
    /// This file has the name with which all timers begin that show notifications after the game's end.
    std::filesystem::path NameOfTimers() const { return facts.persistentFolder / "notification-timers"; }
    std::filesystem::path LocationConsent() const { return facts.persistentFolder / "location-consent"; }
    void AllowLocation() { status.coarseLocation = status.fineLocation = Permission::Granted; }

    DeviceFacts facts;
    DeviceStatus status;
    std::vector<LocalNotification> scheduled; // their icons are paths
    std::vector<ChildProcess> launched;
    std::vector<OpenAlert> alerts;
    std::unique_ptr<Rumbler> rumbler;
    MemoryWatch memory;
    bool keepsAwake = false;
};

} // namespace Quarrow::Runtime
