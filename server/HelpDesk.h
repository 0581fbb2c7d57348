// Takes what players write to the help desk, such as the claim of a prize.
#pragma once

#include "base/Instant.h"
#include "server/storage/Database.h"
#include "server/web/Http.h"

namespace Quarrow::Local {

/// Keeps the ticket and answers with its number. One that comes again is the same ticket. The body is JSON with a
/// "request", which has at least an e-mail address of the "requester", a "subject" and a "comment". Status 201 means
/// that it is kept, even after a power cut, until a thousand later ones have come.
Reply TakeTicket(const std::string& body, Instant now, Database& database);

} // namespace Quarrow::Local
