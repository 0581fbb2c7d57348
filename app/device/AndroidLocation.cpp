/*
 * Answers requests for the device's location through a routine that starts the host's location
 * service, checks it once a second and then calls back everybody who asked meanwhile. Requests
 * share one running fetch through `runningFix`, which the routine's own Fix keeps alive.
 * Initialize has to come first, because the accuracy also decides which permission is checked, and
 * a timeout of 0 fails each fetch.
 */
#include "app/device/AndroidLocation.h"

#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "app/log/L.h"
#include "runtime/core/Log.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

namespace {

using Protocol::Common::GPSLocation;
using State = LocationService::State;

constexpr float coarseFromMeters = 500;

LocationService Service() {
    return Host::Current().Status().location;
}

// A timeout counts as a failure whatever the service's state is by then. The result is empty on
// failure, and the log tells which kind it was.
std::optional<GPSLocation> ReadFix(bool timedOut) {
    const LocationService service = Service();
    if (timedOut || service.state != State::Running) {
        L::Error(std::string("Location Manager: Cannot get user location: ") + (timedOut ? "TIMEOUT" : "FAILED"));
        return std::nullopt;
    }
    GPSLocation location;
    location.longitude = service.longitude;
    location.latitude = service.latitude;
    L::Class("Location Manager: Got location. Invoke callback with: " + location.ToString());
    return location;
}

void Answer(const OnLocationFinish& callback, const std::optional<GPSLocation>& location) {
    if (callback)
        Guarded("OnLocationFinish", [&] { callback(location.has_value(), location); });
}

} // namespace

/// The device's service runs as long as this lives, in whatever way the fetch ends.
struct AndroidLocation::Fix {
    Fix(float accuracy, float updateDistance) { Host::Current().StartLocation(accuracy, updateDistance); }
    // A copy's destructor would stop the service while the original still needs it.
    Fix(const Fix&) = delete;
    ~Fix() { Host::Current().StopLocation(); }

    std::vector<OnLocationFinish> callbacks;
};

void AndroidLocation::Initialize(float accuracy, float updateDistance, int timeout) {
    desiredAccuracyInMeters = accuracy;
    updateDistanceInMeters = updateDistance;
    maxWaitLocationTimeout = timeout;
}

PermissionKind AndroidLocation::PermissionID() const {
    // The limit itself counts as coarse: 500 metres asks for the coarse permission, 499 for the
    // fine one.
    return desiredAccuracyInMeters >= coarseFromMeters ? PermissionKind::CoarseLocation : PermissionKind::FineLocation;
}

LocationAuthState AndroidLocation::GetPermissionState() const {
    DeviceStatus status = Host::Current().Status();
    switch (status.PermissionFor(PermissionID())) {
    case Permission::Granted:
        // A granted permission isn't enough: with location switched off by the user the state is
        // DISABLED, so HasLocationPermission is false and no fetch starts.
        return status.location.enabledByUser ? LocationAuthState::AUTHORIZED : LocationAuthState::DISABLED;
    case Permission::ShouldAsk:
        return LocationAuthState::NOT_REQUESTED;
    default:
        return LocationAuthState::NOT_AUTHORIZED;
    }
}

void AndroidLocation::RequestPermission(std::function<void(bool)> onAnswer) {
    // The host's answer is ignored and the state is read anew, so the caller also gets false when
    // the permission was granted but location is switched off.
    const auto answer = [this, onAnswer = std::move(onAnswer)](Permission) {
        if (onAnswer)
            onAnswer(HasLocationPermission());
    };
    Host::Current().RequestPermission(PermissionID(), {this, answer});
}

void AndroidLocation::GetLocationInfo(OnLocationFinish callback) {
    // Joining matters because a second Fix would stop the service for both when the first of them
    // ended.
    if (const std::shared_ptr<Fix> fix = runningFix.lock()) {
        fix->callbacks.push_back(std::move(callback));
    } else if (HasLocationPermission()) {
        App().CoroutineManager()->Play(Fetch(std::move(callback)));
    } else {
        L::Class("Location Manager: Permission denied to use location services. Failed to get location");
        Answer(callback, std::nullopt);
    }
}

Routine AndroidLocation::Fetch(OnLocationFinish firstCallback) {
    auto fix = std::make_shared<Fix>(desiredAccuracyInMeters, updateDistanceInMeters);
    fix->callbacks.push_back(std::move(firstCallback));
    runningFix = fix;

    // With a timeout of 3, a service that keeps initializing is waited for three times, which
    // leaves 0 and is reported as TIMEOUT. One that runs at the check after 2 seconds leaves 1,
    // and its location is read.
    int remainingWait = maxWaitLocationTimeout;
    for (; Service().state == State::Initializing && remainingWait > 0; --remainingWait)
        co_await Seconds(1);

    const std::optional<GPSLocation> location = ReadFix(remainingWait <= 0);
    // The list is taken out first because the next line destroys the fix, which also stops the
    // service before anybody is answered.
    const std::vector<OnLocationFinish> callbacks = std::move(fix->callbacks);
    fix.reset(); // a callback that asks again starts a new fetch
    for (const OnLocationFinish& callback : callbacks)
        Answer(callback, location);
}

} // namespace Quarrow::Vexa
