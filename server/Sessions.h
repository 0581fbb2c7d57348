// Who is signed in. Sessions end with the server; of their tokens it keeps only the digests.
#pragma once

#include "base/Instant.h"

#include <deque>
#include <string>

namespace Quarrow::Local {

class Sessions {
public:
    static constexpr std::chrono::days lifetime{30};

    /// Returns the token. The player's earlier ones stay good, but for the oldest of many: of the attempts of one
    /// sign-in, any may be the one whose reply the client takes.
    std::string Open(const std::string& gamerId, Instant now);
    /// The gamer id, or empty for a token that is unknown or has expired.
    std::string OwnerOf(std::string_view token, Instant now) const;
    void ExpireAll() { sessions.clear(); }

private:
    struct Session {
        std::string digest, gamerId;
        Instant expires;
    };

    std::deque<Session> sessions; // oldest first
};

} // namespace Quarrow::Local
