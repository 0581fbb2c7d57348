// The device's location, and the player's permission to use it.
#pragma once

#include "app/Names.h"
#include "protocol/protocol_common.h"

#include <optional>

namespace Quarrow::Vexa {

/// DISABLED: the game has the permission, but the device's location service is switched off.
enum class LocationAuthState { DISABLED = 0, NOT_REQUESTED = 1, NOT_AUTHORIZED = 2, AUTHORIZED = 3 };

/// The location is set exactly when `success` is true.
using OnLocationFinish = std::function<void(bool success, std::optional<Protocol::Common::GPSLocation> location)>;

/// Callbacks may be empty. None runs after the provider is destroyed.
class ILocation {
public:
    virtual ~ILocation() = default;

    /// The time-out is in seconds.
    virtual void Initialize(float desiredAccuracyInMeters, float updateDistanceInMeters,
                            int maxWaitLocationTimeout) = 0;
    virtual LocationAuthState GetPermissionState() const = 0;
    /// Shows the system's dialog while the game runs on, and then calls back with HasLocationPermission.
    virtual void RequestPermission(std::function<void(bool)> onAnswer) = 0;
    virtual bool HasLocationPermission() const = 0;
    virtual bool NeedAskForPermission() const = 0;
    /// Calls back once, possibly before this function returns. A call during a fetch gets the result of that fetch.
    virtual void GetLocationInfo(OnLocationFinish callback) = 0;
};

} // namespace Quarrow::Vexa
