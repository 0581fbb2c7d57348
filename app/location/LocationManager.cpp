#include "app/location/LocationManager.h"

#include "app/core/AppManager.h"
#include "app/device/AndroidLocation.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"

namespace Quarrow::Vexa {

void LocationManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    location = std::make_unique<AndroidLocation>();
    const Config::LocationSettings& limits = ConfigManager::Active().locationSettings.value();
    location->Initialize(float(limits.desiredAccuracyInMeters), float(limits.updateDistanceInMeters),
                         int(limits.maxWaitLocationTimeout));
    if (HasLocationPermission())
        RefreshGpsLocation(false);
}

void LocationManager::RequestPermission() {
    location->RequestPermission([this](bool) { OnGetPermission(GetPermissionState()); });
}

void LocationManager::GetLocationInfo(OnLocationFinish callback, bool /*showGpsErrorPopup*/) {
    isGettingLocation = true;
    OnGettingLocation(true);
    location->GetLocationInfo([this, callback = std::move(callback)](bool success, const auto& position) {
        isGettingLocation = false;
        OnGettingLocation(false);
        if (callback)
            callback(success, position);
    });
}

void LocationManager::RefreshGpsLocation(bool showGpsErrorPopup) {
    GetLocationInfo(
        [](bool success, const auto& position) {
            if (success)
                App().ServerConnection()->RequestUpdateLocation(*position);
        },
        showGpsErrorPopup);
}

void LocationManager::ShowImproveLocationPopup(Action onFinish, Action) {
    if (onFinish)
        onFinish();
}

void LocationManager::ShowZentLocationConfirmation(Action, Action onCancel) {
    if (onCancel)
        onCancel();
}

void LocationManager::CloseCurrentPopup() {
    App().UIManager()->Dismiss(std::exchange(currentLocationPopup, nullptr));
}

} // namespace Quarrow::Vexa
