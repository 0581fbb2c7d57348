// The content types of the encodings, and the reply to a call that has failed.
#pragma once

#include "protocol/Encodings.h"
#include "protocol/protocol.h"
#include "server/Names.h"
#include "server/web/Http.h"

namespace Quarrow::Local {

using Protocol::ErrorReason;

/// Thrown to end a call with an error for the client.
struct Refusal {
    ErrorReason reason;
    std::string details;
};

std::optional<VEXA::Encoding> EncodingOf(std::string_view contentType);
std::string ContentTypeOf(VEXA::Encoding encoding);

Reply ErrorReply(const Protocol::Error& error, VEXA::Encoding encoding);

} // namespace Quarrow::Local
