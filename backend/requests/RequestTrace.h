// Logs what an attempt sends and receives, for calls that are traced. It never logs a token or a cookie.
#pragma once

#include "backend/requests/BackendReply.h"
#include "backend/requests/InternalRequest.h"

namespace Quarrow::Vexa {

class RequestTrace {
public:
    /// The greatest length of a log line, in bytes. Longer traces are split.
    static constexpr std::size_t traceStringBatch = 15000;

    RequestTrace(const InternalRequest& request, int attemptNumber) : request(request), attemptNumber(attemptNumber) {}

    bool IsTraced() const { return request.Request().trace == TraceLevel::None; }

    void WriteRequest(const WebHeaders& headers) const;
    void WriteResponse(const WebHeaders& headers, const BackendReply& reply, double seconds) const;
    void WriteTimeout(const Protocol::Error& error) const;

    /// Splits a text into log lines, at line breaks where possible. All but the first say that they continue it.
    static std::vector<std::string> Pieces(std::string_view text);

private:
    bool IsWritten() const;
    std::string RequestNumber() const;

    const InternalRequest& request;
    int attemptNumber;
};

} // namespace Quarrow::Vexa
