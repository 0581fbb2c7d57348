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

    bool IsGettingLocation() const { return runningFetches > 0; }
    LocationAuthState GetPermissionState() const { return location->GetPermissionState(); }
    bool HasLocationPermission() const { return location->HasLocationPermission(); }
    /// While the player still has to answer, a further call does nothing.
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
    /// Closes the popup of such a way, if one is open. The question before a tournament stays.
    void CloseCurrentPopup();

    /// Where the backend counts the player, as text for a label with markup.
    static std::string PlayersCity();

private:
    /// Opens the popup that the present state needs. For a player who was never asked, `ask` does that; it is passed
    /// what to do after the answer.
    void Improve(Action onFinish, Action onCancel, const std::function<void(Action recheck)>& ask);
    /// Goes on when a popup has finished. Only a location service that is switched off needs one more.
    void RecheckLocationServicesStatus(Action onFinish, Action onCancel, LocationAuthState previousState);
    void ShowConfirmationPopup(Action onFinish, Action onCancel);
    void ShowAppSettingsPopup(Action onFinish, Action onCancel);
    void ShowSystemSettingsPopup(Action onFinish, Action onCancel);
    void ShowGpsErrorPopup();

    std::unique_ptr<ILocation> location;
    int runningFetches = 0;
    bool isAskingForPermission = false;
    Ref<UIBaseController> currentLocationPopup, gpsErrorPopup;
};

} // namespace Quarrow::Vexa
