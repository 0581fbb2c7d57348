// Reminds the player of the tournaments of the coming week. The reminders are scheduled at each pause and at the end of
// the game, and cancelled at each resume and start: while the game is in front there are none.
#pragma once

#include "app/core/BaseManager.h"
#include "app/notifications/INotifications.h"

namespace VEXA::Config {
struct ZentideEvent;
struct ZentideNotification;
} // namespace VEXA::Config

namespace Quarrow::Vexa {

class NotificationsManager : public BaseManager<> {
public:
    static constexpr int maxDaysToSchedule = 7, maxNotificationsPerEvent = 7;

    Event<bool> OnZTNotificationEnableChanged;

    /// The analytics manager must exist before this.
    void Initialize(const ManagerData& settings) override;

    /// Whether the system allows notifications, as seen at the last start, resume or request for permission.
    bool SystemNotificationsEnabled() const { return systemNotificationsEnabled; }
    /// Whether the player wants reminders. False before there is a profile.
    bool ZentideNotificationsEnabled() const;
    bool CanScheduleZentideNotifications() const { return systemNotificationsEnabled && ZentideNotificationsEnabled(); }

    bool DoWeNeedToAskForNotificationPermission() const { return notifications->RequireToAskReceiveNotifications(); }
    void AskForPermission(Action callback = {});
    /// Whether there are reminders of this tournament.
    static bool HasReminders(const Config::ZentideEvent& tournament);
    /// Changes the player's preference, and tells the server and analytics.
    void EnableZTNotifications(bool enable);
    /// Asks the system again whether it allows notifications. Analytics is told if that has changed or the refresh is
    /// forced.
    void RefreshSystemNotificationStatus(bool forceRefresh);

    void ScheduleZentideNotifications();
    void CancelAllZentideNotifications() { notifications->CancelAll(); }

private:
    using Reminders = std::vector<const Config::ZentideNotification*>;

    /// Whoever works in another window needs the reminders as well.
    void OnFocus(bool focused) override { focused ? HandleResume() : ScheduleZentideNotifications(); }
    void OnQuit() override { ScheduleZentideNotifications(); }
    void HandleResume();
    void ScheduleComingOccurrences(const Config::ZentideEvent& tournament);
    void SendNotificationsForZentide(const Reminders& reminders, Instant phaseStartDate);
    void ScheduleANewNotification(const Notification& notification);

    std::unique_ptr<INotifications> notifications;
    int totalNotifications = 0;
    bool systemNotificationsEnabled = false;
};

} // namespace Quarrow::Vexa
