// Knows which players are signed in. Sessions end with the server, which keeps only the digests of their tokens.
#pragma once

#include "base/Instant.h"

#include <deque>
#include <string>
#include <unordered_map>

namespace Quarrow::Local {

class Sessions {
public:
    static constexpr std::chrono::days lifetime{30};

    /// Begins a session and returns its token. The player's earlier tokens stay valid, because the client may use the
    /// reply to any of its attempts to sign in. When there are too many, the oldest becomes invalid.
    std::string Open(const std::string& gamerId, Instant now);
    /// The gamer id, or empty for a token that is unknown or has expired.
    std::string OwnerOf(std::string_view token, Instant now) const;
    void ExpireAll();

private:
    struct Session {
        std::string gamerId;
        Instant expires;
    };

    std::unordered_map<std::string, Session> sessions;                // by the token's digest
    std::unordered_map<std::string, std::deque<std::string>> digests; // of each player, oldest first
};

} // namespace Quarrow::Local
