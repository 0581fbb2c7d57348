// The handles through which callers learn how their calls to the backend have ended.
#pragma once

#include "backend/requests/BackendRequest.h"
#include "base/Event.h"

namespace VEXA::Protocol {
struct Error;
}

namespace Quarrow::Vexa {

struct ResponseFinishedEventArgs {
    AnyRecord payload;
};

/// All copies of a response stand for the same call, which goes on even when they are destroyed. A routine can wait for
/// a response.
class BaseResponse {
public:
    using FinishedEvent = Event<const BaseResponse&, const ResponseFinishedEventArgs&>;

    explicit BaseResponse(BackendRequest request) : BaseResponse(std::move(request), false) {}

    bool IsDone() const { return state->done; }
    const BackendRequest& Request() const { return state->request; }
    const AnyRecord& PayloadBase() const { return state->payload; }
    FinishedEvent& ResponseFinishedEvent() const { return state->onFinished; }
    /// Says that nobody waits for the call any more. The queue then drops it at its next failure, and asks no player.
    void Abandon() const { state->abandoned = true; }

    // The queue calls these.
    bool TakesErrors() const { return state->takesErrors; }
    bool IsAbandoned() const { return state->abandoned; }
    /// Throws if the response doesn't take errors.
    void MakeError(const VEXA::Protocol::Error& error) const;
    void Finish(AnyRecord payload = {}) const;

protected:
    struct State {
        BackendRequest request;
        bool takesErrors = false, done = false, abandoned = false;
        AnyRecord payload;
        std::shared_ptr<const VEXA::Protocol::Error> error;
        FinishedEvent onFinished;
    };

    BaseResponse(BackendRequest request, bool takesErrors);

    std::shared_ptr<State> state;
};

template <VEXA::IsRecord T>
class BackendResponse : public BaseResponse {
public:
    using BaseResponse::BaseResponse;
    /// Null until the call is done, and when a muted call has failed.
    const T* Payload() const { return PayloadBase().template As<T>(); }
};

class BaseResponseWithErrors : public BaseResponse {
public:
    explicit BaseResponseWithErrors(BackendRequest request) : BaseResponse(std::move(request), true) {}
    /// The error, if the backend has refused the call with a reason from RequestSpecific on. Otherwise null.
    const VEXA::Protocol::Error* Error() const { return state->error.get(); }
};

template <VEXA::IsRecord T>
class BackendResponseWithErrors : public BaseResponseWithErrors {
public:
    using BaseResponseWithErrors::BaseResponseWithErrors;
    /// Null until the call is done, when there is an error, and when a muted call has failed.
    const T* Payload() const { return PayloadBase().template As<T>(); }
};

} // namespace Quarrow::Vexa
