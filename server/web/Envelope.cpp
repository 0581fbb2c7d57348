/*
 * Maps each encoding to its content type and back, and turns an error record into an HTTP reply
 * whose status follows from the error's reason.
 */
#include "server/web/Envelope.h"

namespace Quarrow::Local {

using VEXA::Encoding;

namespace {

int StatusOf(ErrorReason reason) {
    if (reason == ErrorReason::RefreshSession || reason == ErrorReason::RenewSessionToken)
        return 401;
    return reason == ErrorReason::Recoverable ? 503 : 400;
}

} // namespace

std::optional<Encoding> EncodingOf(std::string_view contentType) {
    // ContentTypeOf holds the names for both directions. An encoding that is missing from this
    // list is never recognised, and neither is a content type with a parameter, as the whole text
    // is compared.
    for (const Encoding encoding : {Encoding::Tiny, Encoding::Compact, Encoding::Json})
        if (ContentTypeOf(encoding) == contentType)
            return encoding;
    return std::nullopt;
}

std::string ContentTypeOf(Encoding encoding) {
    if (encoding == Encoding::Json)
        return "application/json";
    return encoding == Encoding::Tiny ? "application/x-thrift-tiny" : "application/x-thrift";
}

Reply ErrorReply(const Protocol::Error& error, Encoding encoding) {
    return {StatusOf(error.errorReason), {{"Content-Type", ContentTypeOf(encoding)}}, VEXA::Encode(encoding, error)};
}

} // namespace Quarrow::Local
