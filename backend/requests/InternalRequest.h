// A call in the queue, and its preparation: the address, the headers and the body that all its attempts send.
#pragma once

#include "app/Names.h"
#include "backend/requests/BackendResponse.h"
#include "backend/requests/Session.h"
#include "runtime/device/WebRequest.h"
#include "runtime/scene/Routine.h"

#include <vector>

namespace Quarrow::Vexa {

class InternalRequest {
public:
    InternalRequest(BaseResponse response, const VEXA::RecordType& payloadType)
        : response(std::move(response)), payloadType(payloadType) {}

    const BackendRequest& Request() const { return response.Request(); }
    const BaseResponse& Response() const { return response; }
    /// Of the reply.
    const VEXA::RecordType& PayloadType() const { return payloadType; }
    std::string Url() const;
    int AttemptsPerBatch() const;

    bool IsPrepared() const { return prepared.has_value(); }
    /// Encodes on another thread. Throws when the call can't be sent as it is.
    Routine Prepare(std::optional<Session> session, std::string cookie);
    /// It will be a new call to the backend, with another "RequestID".
    void Unprepare() { prepared.reset(); }

    /// Of the next attempt. It counts on through all batches since the preparation.
    int AttemptNumber() const { return attemptNumber; }
    /// What the next attempt sends.
    WebCall TakeAttempt();
    /// Its session token and its cookie; when it signs in, also the tokens of the device and of the game services.
    std::vector<std::string> Secrets() const;

    /// The session was renewed at its last failure.
    bool followsRenewal = false;

private:
    BaseResponse response;
    const VEXA::RecordType& payloadType;
    std::optional<WebCall> prepared;
    int attemptNumber = 0;
};

} // namespace Quarrow::Vexa
