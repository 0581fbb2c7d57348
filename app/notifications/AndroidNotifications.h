// Schedules notifications through the host, all on one channel.
#pragma once

#include "app/notifications/INotifications.h"

namespace Quarrow::Vexa {

class AndroidNotifications final : public INotifications, public Trackable {
public:
    void Initialize() override;
    void SendNotifications(const Notification& notification) override;
    void CancelAll() override;
    /// Calls back at once, without a dialog.
    void AskForPermission(Action callback) override;
    bool RequireToAskReceiveNotifications() const override { return false; }
    bool IsAbleToScheduleNotifications() const override;
};

} // namespace Quarrow::Vexa
