// Signs the player in to the device's game services. It outlasts a restart, and so does its token.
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
    /// The last one that came, or empty. It belongs in no log.
    const std::string& GoogleAuthToken() const { return googleAuthToken; }

    // These end when the Host answers, however long that takes.
    Routine SignIn() { return Ask(SignInAction::SignIn, "SignIn"); }
    Routine RefreshToken() { return Ask(SignInAction::RefreshToken, "RefreshToken"); }
    Routine SignOut() { return Ask(SignInAction::SignOut, "SignOut"); }

    /// The Host's answer. One that nobody asked for is ignored.
    void GooglePlayAuthCompleted(const std::string& token);

private:
    Routine Ask(SignInAction action, std::string name);

    std::string googleAuthToken;
    bool isAuthing = false;
};

} // namespace Quarrow::Vexa
