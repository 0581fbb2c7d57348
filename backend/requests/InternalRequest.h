// A call in the queue. Preparing it makes the URL, the headers and the body that all its attempts send.
#pragma once

#include "app/Names.h"
#include "backend/requests/BackendResponse.h"
#include "backend/requests/NetworkStatusManager.h"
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
    /// The type of the reply's payload.
    const VEXA::RecordType& PayloadType() const { return payloadType; }
    std::string Url() const;
    int AttemptsPerBatch() const;

    bool IsPrepared() const { return prepared.has_value(); }
    /// Makes the headers, and encodes the body on another thread. Throws when the call can't be sent.
    Routine Prepare(std::optional<Session> session, std::string cookie);
    /// Makes the next attempt a new call for the backend, with another "RequestID".
    void Unprepare() { prepared.reset(); }

    /// The number of the next attempt, counted through all batches since the preparation.
    int AttemptNumber() const { return attemptNumber; }
    /// Returns what the next attempt sends, and counts the attempt.
    WebCall TakeAttempt();
    /// The texts that no log may contain: the session token, the cookie, and if the call signs in also the tokens of
    /// the device and of the game services.
    std::vector<std::string> Secrets() const;

    /// Whether the session was renewed after the last failure of this call.
    bool followsRenewal = false;
    /// The permission to try again, once a batch of attempts has failed.
    std::shared_ptr<const NetworkStatusManager::RetryTicket> retryTicket;

private:
    BaseResponse response;
    const VEXA::RecordType& payloadType;
    std::optional<WebCall> prepared;
    int attemptNumber = 0;
};

} // namespace Quarrow::Vexa
