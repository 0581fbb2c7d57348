/*
 * Turns the configured tournament reminders into notifications of the device.
 * ScheduleZentideNotifications drops the old schedule, then works out phase starts for the current
 * tournament and for the coming ones, and SendNotificationsForZentide subtracts the offset of each
 * reminder and hands over what still lies ahead. HandleResume goes the other way: it cancels, then
 * asks the system again for its permission. The answer is kept in systemNotificationsEnabled,
 * which scheduling relies on without asking again. Initialize must come first, because it creates
 * the `notifications` object that the other steps call.
 */
#include "app/notifications/NotificationsManager.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/notifications/AndroidNotifications.h"
#include "app/profile/ProfileManager.h"
#include "app/profile/UnsentPreferences.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/UnlockUtils.h"
#include "backend/ZentEventInfo.h"

namespace Quarrow::Vexa {

namespace {

using std::chrono::seconds;

// The pointers lead into the list of the active configuration, so use them at once and don't keep
// them beyond that configuration.
std::vector<const Config::ZentideNotification*> RemindersOf(const Config::ZentideEvent& tournament) {
    std::vector<const Config::ZentideNotification*> reminders;
    for (const Config::ZentideNotification& reminder : ConfigManager::Active().zentideNotifications)
        if (reminder.zentideEventId == tournament.zentideEventId)
            reminders.push_back(&reminder);
    return reminders;
}

// The offset is the number of seconds before the start: with a start at 18:00 and an offset of
// 3600 the reminder fires at 17:00.
Notification GetNotificationForZentide(const Config::ZentideNotification& reminder, Instant phaseStartDate) {
    return {reminder.title, reminder.text, phaseStartDate - seconds(reminder.offset)};
}

/// The next starts of its Main phase, as far ahead as reminders are scheduled.
std::vector<Instant> ComingStarts(const std::string& eventId) {
    const EventInfo next = UnlockUtils::FindForwardEventInfo({eventId}, EventPhase::Main);
    // NonEvent means that there is no start ahead, so the empty list makes the caller schedule
    // nothing.
    if (next.phase == EventPhase::NonEvent) {
        L::Group("NotificationsManager", "Event [" + eventId + "] passed and doesn't repeat. Won't notify.");
        return {};
    }
    const seconds period(ConfigManager::Active().events.at(eventId).repeatSeconds);
    // Without a period every step would give the same instant again, so an event that doesn't
    // repeat gets a single start.
    const int count = period > seconds(0) ? NotificationsManager::maxNotificationsPerEvent : 1;
    const Instant last = ServerTimeManager::GetUTC() + std::chrono::days(NotificationsManager::maxDaysToSchedule);
    std::vector<Instant> starts;
    // Both limits apply. With a period of one day and the next start in 10 hours, the starts lie
    // 10, 34 and so on up to 154 hours ahead, and the count of 7 ends the loop. With a period of 7
    // days and the next start in 2 days, the second would be 9 days ahead, so one remains. A first
    // start beyond the 7 days gives an empty list.
    for (int i = 0; i < count && next.startTime + i * period <= last; ++i)
        starts.push_back(next.startTime + i * period);
    return starts;
}

} // namespace

void NotificationsManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    notifications = std::make_unique<AndroidNotifications>();
    notifications->Initialize();
    // Forced, because the stored status begins as false: a system that forbids notifications would
    // look unchanged and analytics would never hear of it at the start.
    RefreshSystemNotificationStatus(true);
    // The screens ask for the status at the resume, and the focus comes only after it.
    App().OnResumeApplication.Add(this, [this] { RefreshSystemNotificationStatus(false); });
    // Removes what an earlier run of the game left scheduled.
    CancelAllZentideNotifications();
}

void NotificationsManager::HandleResume() {
    CancelAllZentideNotifications();
    RefreshSystemNotificationStatus(false);
}

bool NotificationsManager::ZentideNotificationsEnabled() const {
    const Profile::Player* player = ProfileManager::Player();
    return player && player->playerPreferences && player->playerPreferences->enabledZTNotifications;
}

void NotificationsManager::AskForPermission(Action callback) {
    // The status is refreshed before the callback runs, so the callback already sees the new
    // answer in SystemNotificationsEnabled. The lambda holds `this`, so the manager must outlive
    // the request.
    notifications->AskForPermission([this, callback = std::move(callback)] {
        RefreshSystemNotificationStatus(false);
        if (callback)
            callback();
    });
}

bool NotificationsManager::HasReminders(const Config::ZentideEvent& tournament) {
    return !RemindersOf(tournament).empty();
}

void NotificationsManager::EnableZTNotifications(bool enable) {
    Profile::Player* player = ProfileManager::Player();
    // Throws before anything is changed or sent.
    if (!player || !player->playerPreferences)
        throw VexaException("There are no preferences to change yet");
    Profile::PlayerPreferences& preferences = *player->playerPreferences;
    // The value is stored first and listeners are told last, so they find the new preference in
    // place. Nothing is scheduled here: CanScheduleZentideNotifications reads the preference at
    // the next pause or quit.
    preferences.enabledZTNotifications = enable;
    UnsentPreferences::Instance().Send();
    App().Analytics()->SetPreferences(preferences);
    OnZTNotificationEnableChanged(enable);
}

void NotificationsManager::RefreshSystemNotificationStatus(bool forceRefresh) {
    const bool enabled = notifications->IsAbleToScheduleNotifications();
    // The exchange stores the new status even when the method then returns early.
    if (std::exchange(systemNotificationsEnabled, enabled) == enabled && !forceRefresh)
        return;
    L::ClassFormat("System Notifications Enabled: {0}", enabled);
    enabled ? App().Analytics()->SendSystemNotificationsOn() : App().Analytics()->SendSystemNotificationsOff();
}

void NotificationsManager::ScheduleZentideNotifications() {
    L::Class("Scheduling!");
    if (!CanScheduleZentideNotifications())
        return L::ClassFormat("Can't schedule - NotificationsEnabled:{0} - ZentideNotificationsEnabled:{1}",
                              systemNotificationsEnabled, ZentideNotificationsEnabled());
    // A loss of focus followed by a quit runs this method twice. Without the cancellation the
    // second run would add the same reminders again.
    CancelAllZentideNotifications();
    totalNotifications = 0;

    // The running tournament is handled by its own start time. Those of its reminders that are
    // already due are skipped further down.
    if (const std::optional<ZentEventInfo> current = GetCurrentZentEventInfo(); current && current->zentideEvent)
        SendNotificationsForZentide(RemindersOf(*current->zentideEvent), current->startTime);
    // A schedule belongs to the first tournament that names it: another would only repeat that one's reminders.
    VEXA::OrderedSet<std::string> schedules;
    for (const auto& [id, tournament] : ConfigManager::Active().zentideEvents)
        if (schedules.insert(tournament.eventId))
            ScheduleComingOccurrences(tournament);
    L::ClassFormat("totalNotifications:{0}", totalNotifications);
}

void NotificationsManager::ScheduleComingOccurrences(const Config::ZentideEvent& tournament) {
    const std::string region = PlayerZentideRegionId();
    // A tournament of another region counts as one without reminders, so both cases end in the
    // same early return, before any starts are computed.
    const Reminders reminders = tournament.regionId == region ? RemindersOf(tournament) : Reminders();
    if (reminders.empty())
        return L::Class("No notifications for this event and user region: " + region);
    const std::vector<Instant> starts = ComingStarts(tournament.eventId);
    for (std::size_t i = 0; i < starts.size(); ++i) {
        L::ClassFormat("Attempting notification {0} for {1}", i, tournament.eventId);
        SendNotificationsForZentide(reminders, starts[i]);
    }
}

void NotificationsManager::SendNotificationsForZentide(const Reminders& reminders, Instant phaseStartDate) {
    for (const Config::ZentideNotification* reminder : reminders) {
        const Notification notification = GetNotificationForZentide(*reminder, phaseStartDate);
        const Instant now = ServerTimeManager::GetUTC();
        // With a start at 18:00, an offset of 3600 and the time now 17:30, the reminder was due at
        // 17:00 and is dropped. Others with a smaller offset can still follow, so the loop goes
        // on.
        if (notification.fireTime < now)
            continue;
        // Counts attempts: a notification that is refused or throws below is included in the
        // total.
        ++totalNotifications;
        L::ClassFormat("Notification #{0} {1} {2} {3} ({4})", totalNotifications, notification.title,
                       notification.fireTime, now, floor<seconds>(notification.fireTime - now).count());
        try {
            // A failure is logged and ends here, so that one bad notification doesn't keep the
            // rest from being scheduled.
            ScheduleANewNotification(notification);
        } catch (const std::exception& exception) {
            L::ClassFormat("Exception caught: {0}", exception.what());
        }
    }
}

void NotificationsManager::ScheduleANewNotification(const Notification& notification) {
    const bool timeTravel = ServerTimeManager::Instance().GlobalTimeTravel();
    // The clock is read again, since the fire time may have passed after the caller's check.
    // During global time travel nothing is handed to the device, whatever the fire time.
    const bool passed = notification.fireTime < ServerTimeManager::GetUTC();
    if (timeTravel || passed)
        return L::WarningFormat(
            "Not scheduling this, isGlobalTimeTravelUsed: {0}, is fireTime less than now time (check in UTC)? {1}",
            timeTravel, passed);
    notifications->SendNotifications(notification);
}

} // namespace Quarrow::Vexa
