// Answers those who read the channel of a cup:
//
//     GET /channels/<channel>/<cursor>      Subscribe-Key: ...      Authorization: the reader's own key
//
// The first line of the reply is the next cursor, and each further line is a message in Base64, or the number of
// readers after a change: "join 12" or "leave 11".
#pragma once

#include "server/cup/Cups.h"
#include "server/web/Http.h"

namespace Quarrow::Local {

/// An empty key isn't asked for.
Reply ReadChannel(const Request& request, const std::string& subscribeKey, Cups& cups);

} // namespace Quarrow::Local
