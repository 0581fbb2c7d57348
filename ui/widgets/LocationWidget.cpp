/*
 * Keeps the hint about the player's city, its text and the loading sign up to date. Creation,
 * subscribing and each subscribed event lead to UpdateLocationPermissionState, which reads the
 * state afresh and ignores what the event carries. The hooks object ties the subscriptions to one
 * lifetime, so that dropping it ends them together.
 */
#include "ui/widgets/LocationWidget.h"

#include "app/core/AppManager.h"
#include "app/location/LocationManager.h"
#include "app/profile/ProfileManager.h"

namespace Quarrow::Vexa {

namespace {

const Registered<LocationWidget> registeredLocationWidget;

// The permission is looked up when the popup calls this, not when the popup is opened, so an
// answer given in between counts.
void RefreshLocationIfAllowed() {
    LocationManager& manager = *App().LocationManager();
    if (manager.HasLocationPermission())
        manager.RefreshGpsLocation(/*showGpsErrorPopup*/ true);
}

} // namespace

void LocationWidget::Fields(FieldList& f) {
    using Self = LocationWidget;
    f("wrongLocationObject", &Self::wrongLocationObject)("locationLoading", &Self::locationLoading);
    f("locationPlayingFromText", &Self::locationPlayingFromText)("locationWidgetButton", &Self::locationWidgetButton);
    f("neverShowWrongLocation", &Self::neverShowWrongLocation);
    f("hideWrongLocationIfAuthorized", &Self::hideWrongLocationIfAuthorized);
    f("hideWrongLocationIfLocationIsGPS", &Self::hideWrongLocationIfLocationIsGPS);
}

void LocationWidget::OnCreate() {
    UpdateLocationPermissionState();
}

void LocationWidget::SubscribeEvents() {
    // The state may have changed while nothing was subscribed, so even a repeated call refreshes
    // it. The check below then keeps the existing subscriptions.
    UpdateLocationPermissionState();
    if (hooks)
        return;
    hooks = std::make_unique<Hooks>();
    const auto update = [this](auto&&...) { UpdateLocationPermissionState(); };
    locationWidgetButton->OnClick.Add(hooks.get(), [this] { LocationWidgetClicked(); });
    ProfileManager::Instance().OnPlayerUpdated.Add(hooks.get(), update);
    App().OnResumeApplication.Add(hooks.get(), update);
    App().LocationManager()->OnGettingLocation.Add(hooks.get(), update);
}

void LocationWidget::UpdateDisplayedLocation() {
    if (!playingFrom)
        playingFrom.emplace(locationPlayingFromText);
    playingFrom->SetText(LocationManager::PlayersCity());
}

void LocationWidget::UpdateLocationPermissionState() {
    const bool loading = App().LocationManager()->IsGettingLocation();
    locationLoading->SetActive(loading);
    // The hint stays hidden while a location is being found, and the end of the search has to
    // trigger another update to bring it back.
    ToggleLocationWidget(!loading && IsHintNeeded());
}

bool LocationWidget::IsHintNeeded() const {
    if (neverShowWrongLocation || (hideWrongLocationIfAuthorized && App().LocationManager()->HasLocationPermission()))
        return false;
    // A player without a stored location gets the hint. With the default flags, one whose stored
    // type is GPS doesn't, even if the permission has since been withdrawn.
    const auto& place = ProfileManager::Player()->location;
    return !hideWrongLocationIfLocationIsGPS || !place || place->locationType != Profile::LocationType::GPS;
}

void LocationWidget::ToggleLocationWidget(bool shown) {
    wrongLocationObject->SetActive(shown);
    // The text is refreshed even when the hint is being hidden.
    UpdateDisplayedLocation();
}

/// A player who has agreed already needs no popup.
void LocationWidget::LocationWidgetClicked() {
    App().LocationManager()->ShowImproveLocationPopup(RefreshLocationIfAllowed, {});
}

} // namespace Quarrow::Vexa
