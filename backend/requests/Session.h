// The player's session at the backend, which every successful sign-in begins anew.
#pragma once

#include "base/Instant.h"

#include <string>

namespace Quarrow::Vexa {

struct Session {
    Session(std::string sessionToken, std::string gamerId, double expires);
    /// Deprecated, and says so in the log.
    Session(std::string sessionId, std::string userId, std::string gameStateId);

    /// Moments before the year 1 and after the year 9999 become the first and the last of those years.
    static Instant FromUnixTimeMilliseconds(double milliseconds);
    /// Only the backend judges that.
    bool HasExpired() const { return false; }
    /// Without the token.
    std::string ToString() const;

    std::string sessionId = "deprecated", userId = "deprecated", gameStateId = "deprecated";
    std::string sessionToken; // a secret
    std::string gamerId;
    double expires = 0; // Unix time in milliseconds
};

} // namespace Quarrow::Vexa
