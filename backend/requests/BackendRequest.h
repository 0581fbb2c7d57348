// A call to the backend, as its caller describes it.
#pragma once

#include "backend/requests/AnyRecord.h"
#include "backend/requests/TraceLevel.h"

#include <optional>
#include <string>

namespace Quarrow::Vexa {

/// Callers use it under the name ThriftServer::Request.
struct BackendRequest {
    /// The path after the backend's URL, such as "player/poll".
    std::string url{};
    /// A record of any type, which is copied.
    AnyRecord payload{};
    VEXA::Encoding protocol = VEXA::Encoding::Tiny;
    TraceLevel trace = TraceLevel::Default;
    /// Whether the call signs in. It then sends the stored session token, and its reply, an AuthResponse, begins a
    /// session.
    bool authing = false;
    /// Whether a call that doesn't sign in is sent with the headers of one that does.
    bool skipBearerVersionHeaders = false;
    /// Whether a failure ends the call without a payload, and without a popup unless the game can't go on.
    bool muteError = false;
    /// The number of attempts, if it isn't three.
    std::optional<int> customAttempts{};
    /// This has no effect: every attempt times out after four seconds without progress.
    std::optional<float> customTimeout{};
};

} // namespace Quarrow::Vexa
