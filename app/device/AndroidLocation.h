// Gets the device's location from the host, whose location service runs only while a fix is being fetched.
#pragma once

#include "app/device/ILocation.h"
#include "runtime/device/HostRecords.h"
#include "runtime/scene/Routine.h"

namespace Quarrow::Vexa {

/// A fetch runs on the application's CoroutineManager, so a restart ends it without an answer.
class AndroidLocation final : public ILocation, public Trackable {
public:
    void Initialize(float desiredAccuracyInMeters, float updateDistanceInMeters, int maxWaitLocationTimeout) override;
    LocationAuthState GetPermissionState() const override;
    void RequestPermission(std::function<void(bool)> onAnswer) override;
    bool HasLocationPermission() const override { return GetPermissionState() == LocationAuthState::AUTHORIZED; }
    bool NeedAskForPermission() const override { return GetPermissionState() == LocationAuthState::NOT_REQUESTED; }
    void GetLocationInfo(OnLocationFinish callback) override;

    /// The permission that the desired accuracy needs.
    PermissionKind PermissionID() const;

private:
    struct Fix;

    Routine Fetch(OnLocationFinish firstCallback);

    float desiredAccuracyInMeters = 0, updateDistanceInMeters = 0;
    int maxWaitLocationTimeout = 0;
    std::weak_ptr<Fix> runningFix; // the Fetch routine owns it
};

} // namespace Quarrow::Vexa
