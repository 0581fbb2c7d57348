/*
 * Advances a call by polling. Update moves the attempts on, looks for a decisive reply, waits
 * while an attempt is active, and only then gives up or starts another.
 */
#include "backend/requests/AttemptBatch.h"

#include "backend/requests/ThriftServer.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

using State = InternalAttempt::State;

AttemptBatch::AttemptBatch(InternalRequest& request) : request(request), delay(ThriftServer::retryDelay) {}

std::optional<BackendReply> AttemptBatch::Update() {
    // Attempts that have timed out are updated too, as a late success still decides the batch.
    for (InternalAttempt& attempt : attempts)
        attempt.Update();
    if (const InternalAttempt* decisive = Decisive())
        return std::move(decisive->Reply());
    if (Last(State::Active))
        return std::nullopt;
    if (std::ssize(attempts) >= request.AttemptsPerBatch())
        return GiveUp();
    StartAttemptIfDue();
    return std::nullopt;
}

const InternalAttempt* AttemptBatch::Last(State state) const {
    const auto found = std::find_if(attempts.rbegin(), attempts.rend(),
                                    [&](const InternalAttempt& attempt) { return attempt.Is(state); });
    return found == attempts.rend() ? nullptr : &*found;
}

/// The one that makes all others needless.
const InternalAttempt* AttemptBatch::Decisive() const {
    if (const InternalAttempt* succeeded = Last(State::Success))
        return succeeded;
    const InternalAttempt* failed = Last(State::Failure);
    return failed && IsFastFail(std::get<Protocol::Error>(failed->Reply())) ? failed : nullptr;
}

void AttemptBatch::StartAttemptIfDue() {
    if (Time::RealNow() < retryTime)
        return;
    // Doubled before use, so the waits are two and then four times retryDelay. As retryTime starts
    // at 0, the first attempt needn't wait.
    delay *= 2;
    retryTime = Time::RealNow() + delay;
    attempts.emplace_back(request);
}

BackendReply AttemptBatch::GiveUp() const {
    // Offline outranks Failure, whichever came later. Timeout is left for a batch that has
    // neither.
    for (const State state : {State::Offline, State::Failure})
        if (const InternalAttempt* attempt = Last(state))
            return attempt->Reply();
    return Protocol::Error(Protocol::ErrorReason::Timeout, "");
}

} // namespace Quarrow::Vexa
