// The attempts that a call gets before its failure is anybody's concern: when they start, and which of them counts.
#pragma once

#include "backend/requests/InternalAttempt.h"

namespace Quarrow::Vexa {

/// The second attempt starts two seconds after the first at the earliest and the third four after that, each only
/// while no earlier one is active. One that has timed out can still win.
class AttemptBatch {
public:
    /// The call is prepared, and outlives the batch.
    explicit AttemptBatch(InternalRequest& request);

    /// Once a frame, until it tells what the batch has come to.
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
