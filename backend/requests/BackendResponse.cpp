/*
 * Stores the outcome of a call in the state that all copies share. MakeError has to come before
 * Finish, which raises the event.
 */
#include "backend/requests/BackendResponse.h"

#include "app/core/VexaException.h"
#include "protocol/protocol.h"

namespace Quarrow::Vexa {

BaseResponse::BaseResponse(BackendRequest request, bool takesErrors) : state(std::make_shared<State>()) {
    state->request = std::move(request);
    state->takesErrors = takesErrors;
}

void BaseResponse::MakeError(const VEXA::Protocol::Error& error) const {
    if (!TakesErrors())
        throw VexaException("BaseResponse can not return an error");
    state->error = std::make_shared<const VEXA::Protocol::Error>(error);
}

void BaseResponse::Finish(AnyRecord payload) const {
    state->payload = std::move(payload);
    // Set before the event is raised, so that listeners find the response done.
    state->done = true;
    state->onFinished(*this, {state->payload});
}

} // namespace Quarrow::Vexa
