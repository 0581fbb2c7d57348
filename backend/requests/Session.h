// The player's session at the backend. Every successful sign-in begins a new one.
#pragma once

#include "base/Instant.h"

#include <string>

namespace Quarrow::Vexa {

struct Session {
    Session(std::string sessionToken, std::string gamerId, double expires);
    /// This is deprecated, and logs a warning.
    Session(std::string sessionId, std::string userId, std::string gameStateId);

    /// Limits the time to the years 1 to 9999.
    static Instant FromUnixTimeMilliseconds(double milliseconds);
    /// Always false, because only the backend knows when a session has expired.
    bool HasExpired() const { return false; }
    /// A text for the log, without the token.
    std::string ToString() const;

    std::string sessionId = "deprecated", userId = "deprecated", gameStateId = "deprecated";
    std::string sessionToken; // a secret
    std::string gamerId;
    double expires = 0; // Unix time in milliseconds
};

} // namespace Quarrow::Vexa
