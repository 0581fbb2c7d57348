// A call to the backend, as its caller describes it.
#pragma once

#include "backend/requests/AnyRecord.h"
#include "backend/requests/TraceLevel.h"

#include <optional>
#include <string>

namespace Quarrow::Vexa {

/// Callers know it as ThriftServer::Request.
struct BackendRequest {
    /// The path below the address of the backend, such as "player/poll".
    std::string url{};
    /// Takes a copy of any record.
    AnyRecord payload{};
    VEXA::Encoding protocol = VEXA::Encoding::Tiny;
    TraceLevel trace = TraceLevel::Default;
    /// It signs in: it sends the stored session token, and its reply, an AuthResponse, begins a session.
    bool authing = false;
    /// The headers of a call that signs in, for one that doesn't.
    bool skipBearerVersionHeaders = false;
    /// A failure ends the call without a payload, and without a popup unless the game can't go on.
    bool muteError = false;
    /// In place of three attempts.
    std::optional<int> customAttempts{};
    /// Has no effect: every attempt may go four seconds without progress.
    std::optional<float> customTimeout{};
};

} // namespace Quarrow::Vexa
