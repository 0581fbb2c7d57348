// What the reminders need from the device.
#pragma once

#include "app/Names.h"
#include "base/Instant.h"

#include <string>

namespace Quarrow::Vexa {

/// A channel's id is its name here.
enum class NotificationChannelEnum { all = 0 };

/// What a notification hands to the game when it is tapped: nothing so far.
struct NotificationData {
    std::string ToString() const { return {}; }
};

struct Notification {
    std::string title, text;
    Instant fireTime; // UTC
    NotificationData notificationData{};
    NotificationChannelEnum notificationChannelEnum = NotificationChannelEnum::all;
};

class INotifications {
public:
    virtual ~INotifications() = default;

    virtual void Initialize() = 0;
    virtual void SendNotifications(const Notification& notification) = 0;
    /// Those that are scheduled, and those that are shown.
    virtual void CancelAll() = 0;
    virtual void AskForPermission(Action callback) = 0;
    virtual bool RequireToAskReceiveNotifications() const = 0;
    virtual bool IsAbleToScheduleNotifications() const = 0;
};

} // namespace Quarrow::Vexa
