/*
 * Fetches the player's position for callers and for the server, and leads the player towards the
 * location permission. Improve chooses the next step from the permission state: a popup about
 * settings, the caller's own way of asking, or an immediate finish. After that step, a recheck
 * compares the new state with the earlier one and may show one more popup. Initialize creates the
 * provider that all of this uses, so it has to run first.
 */
#include "app/location/LocationManager.h"

#include "app/core/AppManager.h"
#include "app/device/AndroidLocation.h"
#include "app/location/UILocationConfirmationPopupController.h"
#include "app/location/UILocationPermissionsPopupController.h"
#include "app/location/UILocationServicesPopupController.h"
#include "app/location/UIZentideLocationPopupController.h"
#include "app/log/L.h"
#include "app/profile/LocalizedButtonStrings.h"
#include "app/profile/ProfileManager.h"
#include "app/util/Util.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIGenericPopupController.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "runtime/text/RichText.h"

namespace Quarrow::Vexa {

using Config::LocalizedValue;

namespace {

using State = LocationAuthState;

const Config::LocalizedString LOCATION_CONFIRM_TITLE =
    Config::Create("LOCATION_CONFIRM_TITLE", "IMPROVE LOCATION RECOGNITION");
const Config::LocalizedString LOCATION_CONFIRM_BODY = Config::Create(
    "LOCATION_CONFIRM_BODY", "If you are not playing from <b>{0}</b> we recommend you to activate Location Services to "
                             "improve your experience.\n\nDo you want to activate Location Services now?");
const Config::LocalizedString LOCATION_CONFIRM_YES_BTN = Config::Create("LOCATION_CONFIRM_YES_BTN", "YES");
const Config::LocalizedString LOCATION_CONFIRM_NO_BTN = Config::Create("LOCATION_CONFIRM_NO_BTN", "NO");
const Config::LocalizedString LOCATION_ERROR_TITLE = Config::Create("LOCATION_ERROR_TITLE", "GPS ERROR");
const Config::LocalizedString LOCATION_ERROR_BODY =
    Config::Create("LOCATION_ERROR_BODY", "There is an issue with your GPS so your location may be inaccurate.");

// Lets the callers of the flows below leave out a callback.
void Run(const Action& action) {
    if (action)
        action();
}

Config::Region PlayersRegion() {
    const auto& tournament = ProfileManager::Player()->zentideInfo;
    return Util::GetFromDictionary(tournament ? tournament->regionId : "", ConfigManager::Active().regions);
}

} // namespace

std::string LocationManager::PlayersCity() {
    const auto& place = ProfileManager::Player()->location;
    // The city ends up inside rich text, where an unescaped "<" in it could be read as the start
    // of a tag.
    return place ? RichText::Escape(place->city) : "";
}

void LocationManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    location = std::make_unique<AndroidLocation>();
    const Config::LocationSettings& limits = ConfigManager::Active().locationSettings.value();
    constexpr double longestWait = 3600; // whatever the server's configuration says
    // The limits apply before the cast, because converting a double outside the range of int is
    // undefined. A wait of 7200 becomes 3600, -5 becomes 0 and 12.9 becomes 12. NaN becomes 3600,
    // since its comparison in std::min is false and the first argument is returned.
    location->Initialize(float(limits.desiredAccuracyInMeters), float(limits.updateDistanceInMeters),
                         int(std::max(0.0, std::min(longestWait, limits.maxWaitLocationTimeout))));
    // Start-up never brings up the system's dialog: without a permission nothing is fetched, and a
    // failed fetch shows no popup.
    if (HasLocationPermission())
        RefreshGpsLocation(false);
}

void LocationManager::RequestPermission() {
    // A call while the dialog is open asks nothing new. Its caller hears the answer to the first
    // request through OnGetPermission.
    if (std::exchange(isAskingForPermission, true))
        return;
    location->RequestPermission([this](bool) {
        // Cleared before the event, so that a listener can ask again at once. The listeners get
        // the full state, because the bool can't tell a service that is switched off from a
        // refusal.
        isAskingForPermission = false;
        OnGetPermission(GetPermissionState());
    });
}

// The location

void LocationManager::GetLocationInfo(OnLocationFinish callback, bool showGpsErrorPopup) {
    // Counts the fetches in progress, so that overlapping ones raise the event once at the start
    // and once at the end: 1 (true), 2, 1, 0 (false). The count must rise before the provider is
    // called, because the answer may come during that call.
    if (++runningFetches == 1)
        OnGettingLocation(true);
    // Capturing `this` relies on the provider's promise to call nothing back after its
    // destruction, since the manager owns the provider.
    location->GetLocationInfo([=, this](bool success, const auto& position) {
        if (--runningFetches == 0)
            OnGettingLocation(false);
        if (callback)
            callback(success, position);
        if (showGpsErrorPopup && !success)
            ShowGpsErrorPopup();
    });
}

void LocationManager::RefreshGpsLocation(bool showGpsErrorPopup) {
    GetLocationInfo(
        [](bool success, const auto& position) {
            // Success guarantees that the position is set, which makes the dereference below
            // valid.
            if (success)
                App().ServerConnection()->RequestUpdateLocation(*position);
        },
        showGpsErrorPopup);
}

// The ways to the permission

void LocationManager::Improve(Action onFinish, Action onCancel, const std::function<void(Action recheck)>& ask) {
    const State state = GetPermissionState();
    // Carries along the state from before the player was asked, so that the recheck can tell what
    // has changed since.
    const Action recheck = [=, this] { RecheckLocationServicesStatus(onFinish, onCancel, state); };
    switch (state) {
    case State::DISABLED:
        return ShowSystemSettingsPopup(recheck, onCancel);
    case State::NOT_REQUESTED:
        return ask(recheck);
    case State::NOT_AUTHORIZED:
        return ShowAppSettingsPopup(recheck, onCancel);
    case State::AUTHORIZED:
        return Run(onFinish);
    }
}

void LocationManager::RecheckLocationServicesStatus(Action onFinish, Action onCancel, State previousState) {
    const State state = GetPermissionState();
    // Only a service newly found switched off leads to another popup. From NOT_REQUESTED to
    // DISABLED it opens; from DISABLED to DISABLED the flow finishes, so the player isn't sent
    // round in circles. A refusal finishes too, so onFinish doesn't mean that the permission was
    // given.
    if (state == State::DISABLED && previousState != state)
        ShowSystemSettingsPopup(std::move(onFinish), std::move(onCancel));
    else
        Run(onFinish);
}

void LocationManager::ShowImproveLocationPopup(Action onFinish, Action onCancel) {
    // The lambda may capture by reference because Improve calls it before returning or not at all.
    // `onCancel` is copied for Improve, since the lambda still has to move from it.
    Improve(std::move(onFinish), onCancel,
            [&](Action recheck) { ShowConfirmationPopup(std::move(recheck), std::move(onCancel)); });
}

void LocationManager::ShowZentLocationConfirmation(Action onFinish, Action onCancel) {
    using Popup = Ref<UIZentideLocationPopupController>;
    const auto runAndClose = [](const Action& action, const Popup& popup) {
        Run(action);
        App().UIManager()->Dismiss(popup);
    };
    const auto accept = [=, this](const Popup& popup) {
        // The popup stays open through the whole way to the permission. Wrapped like this,
        // whichever callback ends the flow also closes it.
        Improve([=] { runAndClose(onFinish, popup); }, [=] { runAndClose(onCancel, popup); },
                [&](Action recheck) {
                    // Subscribes before asking, so that the answer can't arrive unheard.
                    popup->SubscribeToPermissionChanged(std::move(recheck));
                    RequestPermission();
                });
    };
    const Config::Region region = PlayersRegion();
    App().UIManager()->ShowPopup<UIZentideLocationPopupController>(
        ViewModelID::UIZentideLocationPopupView, region.zentideLocationPopup, region.rulesHyperlink, region.rulesLabel,
        accept, [=](const Popup& popup) { runAndClose(onCancel, popup); });
}

// The popups

void LocationManager::ShowConfirmationPopup(Action onFinish, Action onCancel) {
    // Accepting leaves the popup open while the system's dialog is up; the subscription below
    // closes it once the answer is known.
    const auto accept = [this](auto&&) { RequestPermission(); };
    const auto cancel = [onCancel = std::move(onCancel)](const Ref<UIBasicPopupController>& popup) {
        App().UIManager()->Dismiss(popup);
        Run(onCancel);
    };
    const auto popup = App().UIManager()->ShowPopup<UILocationConfirmationPopupController>(
        ViewModelID::UIGenericTwoButtonsPopupView, LocalizedValue(LOCATION_CONFIRM_TITLE),
        FormattedText(LocalizedValue(LOCATION_CONFIRM_BODY)).GetText(PlayersCity()),
        LocalizedValue(LOCATION_CONFIRM_YES_BTN), LocalizedValue(LOCATION_CONFIRM_NO_BTN), accept, cancel);
    popup->SubscribeToPermissionChanged([popup, onFinish = std::move(onFinish)] {
        Run(onFinish);
        App().UIManager()->Dismiss(popup);
    });
    currentLocationPopup = popup;
}

void LocationManager::ShowAppSettingsPopup(Action onFinish, Action onCancel) {
    currentLocationPopup = App().UIManager()->ShowPopup<UILocationPermissionsPopupController>(
        ViewModelID::UILocationPermissionsPopupView, std::move(onFinish), std::move(onCancel));
}

void LocationManager::ShowSystemSettingsPopup(Action onFinish, Action onCancel) {
    currentLocationPopup = App().UIManager()->ShowPopup<UILocationServicesPopupController>(
        ViewModelID::UILocationServicesPopupView, std::move(onFinish), std::move(onCancel));
}

void LocationManager::ShowGpsErrorPopup() {
    // Several failures in a row share one popup. One that is already closing doesn't count, so a
    // new failure then opens another.
    if (gpsErrorPopup && gpsErrorPopup->Showing() <= UIBaseController::Progress::Shown)
        return;
    gpsErrorPopup = App().UIManager()->ShowPopup<UIGenericPopupController>(
        ViewModelID::UIGenericPopupView, LocalizedValue(LOCATION_ERROR_TITLE), LocalizedValue(LOCATION_ERROR_BODY),
        LocalizedValue(LocalizedButtonStrings::OK));
}

/// A controller stands for one showing, so a popup that has closed stays closed, whoever shows its view by now.
void LocationManager::CloseCurrentPopup() {
    // The field is emptied before Dismiss runs, so whatever the closing sets off no longer finds
    // the old popup there.
    App().UIManager()->Dismiss(std::exchange(currentLocationPopup, nullptr));
}

} // namespace Quarrow::Vexa
