/*
 * Hands out random sign-in tokens and resolves them to gamer ids through two maps that share the
 * same digests, so a digest has to enter and leave both together.
 */
#include "server/players/Sessions.h"

#include "server/Secrets.h"

namespace Quarrow::Local {

constexpr int mostPerPlayer = 16;

std::string Sessions::Open(const std::string& gamerId, Instant now) {
    std::deque<std::string>& own = digests[gamerId];
    if (own.size() == mostPerPlayer) {
        // Erased before the pop, because own.front() is the key. The 17th sign-in drops the first.
        sessions.erase(own.front());
        own.pop_front();
    }
    std::string token = RandomHex(32);
    own.push_back(DigestOf(token));
    sessions.emplace(own.back(), Session{gamerId, now + lifetime});
    return token;
}

std::string Sessions::OwnerOf(std::string_view token, Instant now) const {
    const auto session = sessions.find(DigestOf(token));
    return session != sessions.end() && now < session->second.expires ? session->second.gamerId : "";
}

void Sessions::ExpireAll() {
    sessions.clear();
    digests.clear();
}

} // namespace Quarrow::Local
