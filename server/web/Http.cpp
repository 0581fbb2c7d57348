/*
 * Looks up headers without regard to case, and derives from a URL the path that tells calls from
 * other requests.
 */
#include "server/web/Http.h"

#include <strings.h>

namespace Quarrow::Local {

bool IgnoringCase::operator()(const std::string& a, const std::string& b) const {
    return strcasecmp(a.c_str(), b.c_str()) < 0;
}

std::string Request::Header(const std::string& name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

std::string PathOf(std::string_view target) {
    target = target.substr(0, target.find('?'));
    // "/api/player/poll?x=1" becomes "player/poll". "/api//x" keeps its prefix, as the rest would
    // begin with "/" and look like a path outside the calls.
    if (target.starts_with(CallsPath) && !target.substr(CallsPath.size()).starts_with('/'))
        target.remove_prefix(CallsPath.size());
    return std::string(target);
}

Reply TextReply(int status, std::string text) {
    return {status, {{"Content-Type", "text/plain"}}, std::move(text)};
}

} // namespace Quarrow::Local
