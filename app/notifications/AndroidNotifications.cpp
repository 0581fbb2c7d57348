/*
 * Passes notifications on to the host and keeps no record of them. Initialize registers the
 * channel that every notification names, so it must run before the first is sent. Notifications
 * that arrive are only logged.
 */
#include "app/notifications/AndroidNotifications.h"

#include "app/device/NativeToolkit.h"
#include "app/log/L.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

namespace {

// Scheduling refers to the channel by this id, so registration and SendNotifications must use the
// same object.
const NotificationChannel channel{.id = "all",
                                  .name = "Default notifications",
                                  .description = "All generic notifications will be set here",
                                  .important = true};

void LogReceived(const LocalNotification& received) {
    L::ClassFormat("Notification received : \n title: {0}\n body: {1}\n channel: {2}", received.title, received.text,
                   received.channel);
}

} // namespace

void AndroidNotifications::Initialize() {
    Host::Current().RegisterChannel(channel);
    Host::Current().OnNotification.Add(this, LogReceived);
}

void AndroidNotifications::SendNotifications(const Notification& notification) {
    Host::Current().Schedule({.title = notification.title,
                              .text = notification.text,
                              .fireTime = notification.fireTime,
                              .channel = channel.id,
                              .data = notification.notificationData.ToString(),
                              .smallIcon = "icon_0",
                              .largeIcon = "icon_1"});
}

void AndroidNotifications::CancelAll() {
    Host::Current().CancelNotifications();
}

void AndroidNotifications::AskForPermission(Action callback) {
    // An empty callback is allowed and simply skipped.
    if (callback)
        callback();
}

bool AndroidNotifications::IsAbleToScheduleNotifications() const {
    // Android lets the user switch off a single channel or all notifications of the app, so both
    // must be enabled.
    return Host::Current().Status().notificationChannelEnabled && NativeToolkit::AreAndroidNotificationsEnabled();
}

} // namespace Quarrow::Vexa
