// A batch of attempts at one call. It decides when each of them starts, and which one gives the result.
#pragma once

#include "backend/requests/InternalAttempt.h"

namespace Quarrow::Vexa {

/// The second attempt starts at least two seconds after the first, and the third at least four seconds after the
/// second. None starts while an earlier one is active. An attempt that has timed out can still succeed.
class AttemptBatch {
public:
    /// The request must be prepared, and must outlive the batch.
    explicit AttemptBatch(InternalRequest& request);

    /// Must be called once a frame until it returns the result of the batch.
    std::optional<BackendReply> Update();

private:
    const InternalAttempt* Last(InternalAttempt::State state) const;
    const InternalAttempt* Decisive() const;
    void StartAttemptIfDue();
    BackendReply GiveUp() const;

    InternalRequest& request;
    std::vector<InternalAttempt> attempts;
    double retryTime = 0, delay;
};

} // namespace Quarrow::Vexa
