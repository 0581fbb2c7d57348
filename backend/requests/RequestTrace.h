// Writes what an attempt sends and gets to the log, for the calls that ask for it. Never a token or a cookie.
#pragma once

#include "backend/requests/BackendReply.h"
#include "backend/requests/InternalRequest.h"

namespace Quarrow::Vexa {

class RequestTrace {
public:
    /// The most bytes of a trace in one line of the log.
    static constexpr std::size_t traceStringBatch = 15000;

    RequestTrace(const InternalRequest& request, int attemptNumber) : request(request), attemptNumber(attemptNumber) {}

    bool IsTraced() const { return request.Request().trace == TraceLevel::None; }

    void WriteRequest(const WebHeaders& headers) const;
    void WriteResponse(const WebHeaders& headers, const BackendReply& reply, double seconds) const;
    void WriteTimeout(const Protocol::Error& error) const;

    /// The lines of the log for a text: they end behind a line break where they can, and say that they continue it.
    static std::vector<std::string> Pieces(std::string_view text);

private:
    bool IsWritten() const;
    std::string RequestNumber() const;

    const InternalRequest& request;
    int attemptNumber;
};

} // namespace Quarrow::Vexa
