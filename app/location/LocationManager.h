// Finds out where the player is, for the tournaments of their region: it reads the state of the permission, fetches the
// device's location and sends it to the backend, and asks the player for what is missing.
#pragma once

#include "app/core/BaseManager.h"
#include "app/device/ILocation.h"

namespace Quarrow::Vexa {

class UIBaseController;

/// Callbacks may be empty.
class LocationManager : public BaseManager<> {
public:
    /// Raised by RequestPermission, when the player has answered.
    Event<LocationAuthState> OnGetPermission;
    /// Tells whether a fetch runs.
    Event<bool> OnGettingLocation;

    void Initialize(const ManagerData& settings) override;

    bool IsGettingLocation() const { return isGettingLocation; }
    LocationAuthState GetPermissionState() const { return location->GetPermissionState(); }
    bool HasLocationPermission() const { return location->HasLocationPermission(); }
    void RequestPermission();

    /// The callback runs exactly once, whatever the outcome.
    void GetLocationInfo(OnLocationFinish callback, bool showGpsErrorPopup);
    /// Fetches the location, and sends it to the backend.
    void RefreshGpsLocation(bool showGpsErrorPopup);

    /// Leads the player to the permission, by the way that its present state needs. Calls back when the way has ended,
    /// also when the player has refused.
    void ShowImproveLocationPopup(Action onFinish, Action onCancel);
    /// The same for a player who is about to enter a tournament.
    void ShowZentLocationConfirmation(Action onFinish, Action onCancel);
    /// Closes the popup of such a way, if one is open.
    void CloseCurrentPopup();

private:
    std::unique_ptr<ILocation> location;
    bool isGettingLocation = false;
    Ref<UIBaseController> currentLocationPopup;
};

} // namespace Quarrow::Vexa
