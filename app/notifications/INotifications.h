// The device's notifications, as the game's reminders use them.
#pragma once

#include "app/Names.h"
#include "base/Instant.h"

#include <string>

namespace Quarrow::Vexa {

/// The channels. The name of an enumerator is also the id of its channel.
enum class NotificationChannelEnum { all = 0 };

/// The data that the game gets when the player taps a notification. There is none so far.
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
    /// Cancels the scheduled notifications, and removes those that are shown.
    virtual void CancelAll() = 0;
    virtual void AskForPermission(Action callback) = 0;
    virtual bool RequireToAskReceiveNotifications() const = 0;
    virtual bool IsAbleToScheduleNotifications() const = 0;
};

} // namespace Quarrow::Vexa
