// Signs the player in to the device's game services. The component and its token survive a restart.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/device/HostRecords.h"

#include <string>

namespace Quarrow::Vexa {

class QWGooglePlay : public Component {
public:
    static QWGooglePlay& Instance() { return SingletonManager::Child<QWGooglePlay>(); }

    bool IsSignedIn() const;
    bool ShouldAutoSignIn() const;
    bool IsGooglePlayAvailable() const;
    /// The last token that the Host sent, or empty. It must not be logged.
    const std::string& GoogleAuthToken() const { return googleAuthToken; }

    // These end when the Host answers, however long that takes.
    Routine SignIn() { return Ask(SignInAction::SignIn, "SignIn"); }
    Routine RefreshToken() { return Ask(SignInAction::RefreshToken, "RefreshToken"); }
    Routine SignOut() { return Ask(SignInAction::SignOut, "SignOut"); }

    /// Called with the Host's answer. An answer that nobody has asked for is ignored.
    void GooglePlayAuthCompleted(const std::string& token);

private:
    Routine Ask(SignInAction action, std::string name);

    std::string googleAuthToken;
    bool isAuthing = false;
};

} // namespace Quarrow::Vexa
