/*
 * Passes sign-in requests to the Host and lets the calling routine wait until the answer arrives
 * through GooglePlayAuthCompleted, which clears isAuthing.
 */
#include "backend/auth/QWGooglePlay.h"

#include "runtime/core/Log.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

bool QWGooglePlay::IsSignedIn() const {
    return Host::Current().Status().gameServices.signedIn;
}

bool QWGooglePlay::ShouldAutoSignIn() const {
    return Host::Current().Status().gameServices.shouldSignInByItself;
}

bool QWGooglePlay::IsGooglePlayAvailable() const {
    return Host::Current().Status().gameServices.available;
}

Routine QWGooglePlay::Ask(SignInAction action, std::string name) {
    // Set before the call, so that an answer given within SignIn itself counts as asked for.
    isAuthing = true;
    Log::Info("Calling " + name);
    Host::Current().SignIn(action, {this, [this](const std::string& token) { GooglePlayAuthCompleted(token); }});
    co_await Until([this] { return !isAuthing; });
    Log::Info("Done " + name);
}

void QWGooglePlay::GooglePlayAuthCompleted(const std::string& token) {
    Log::Info("GooglePlayAuthCompleted");
    // An empty token also ends the wait, but the previous token stays.
    if (std::exchange(isAuthing, false) && !token.empty())
        googleAuthToken = token;
}

} // namespace Quarrow::Vexa
