// Notifications as the host gives them, all on one channel.
#pragma once

#include "app/notifications/INotifications.h"

namespace Quarrow::Vexa {

class AndroidNotifications final : public INotifications, public Trackable {
public:
    void Initialize() override;
    void SendNotifications(const Notification& notification) override;
    void CancelAll() override;
    /// There is no dialog: it calls back at once.
    void AskForPermission(Action callback) override;
    bool RequireToAskReceiveNotifications() const override { return false; }
    bool IsAbleToScheduleNotifications() const override;
};

} // namespace Quarrow::Vexa
