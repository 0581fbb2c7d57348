/*
 * Keeps sign-ins in a queue and finds them by the digest of the token that the client shows.
 */
#include "server/Sessions.h"

#include "server/Secrets.h"

#include <algorithm>

namespace Quarrow::Local {

constexpr int mostPerPlayer = 16;

std::string Sessions::Open(const std::string& gamerId, Instant now) {
    // New sessions go to the back, so the first match is the player's oldest: a 17th sign-in drops
    // the first.
    if (std::ranges::count(sessions, gamerId, &Session::gamerId) == mostPerPlayer)
        sessions.erase(std::ranges::find(sessions, gamerId, &Session::gamerId));
    std::string token = RandomHex(32);
    sessions.push_back({DigestOf(token), gamerId, now + lifetime});
    return token;
}

std::string Sessions::OwnerOf(std::string_view token, Instant now) const {
    const auto session = std::ranges::find(sessions, DigestOf(token), &Session::digest);
    return session != sessions.end() && now < session->expires ? session->gamerId : "";
}

} // namespace Quarrow::Local
