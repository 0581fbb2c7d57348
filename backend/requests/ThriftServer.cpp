// The queue, and the attempts at its calls. ResponseHandling.cpp handles their results.
#include "backend/requests/ThriftServer.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/AttemptBatch.h"
#include "protocol/protocol_auth.h"
#include "runtime/device/Preferences.h"
#include "runtime/scene/ComponentType.h"

namespace Quarrow::Vexa {

const Registered<ThriftServer> registeredThriftServer;

Routine ThriftServer::InitSession() {
    const Ref<AuthManager> auth = App().AuthManager();
    co_await auth->GenerateInitialAuthRequest();
    const auto response = QueueRequest<VEXA::Protocol::Auth::AuthResponse>(auth->InitialAuthRequest());
    // The monitor gets the response before the wait begins, so it can follow the sign-in while it
    // runs.
    auth->MonitorInitialAuthResponse(response);
    co_await response;
}

void ThriftServer::Append(const BaseResponse& response, const VEXA::RecordType& replyType) {
    L::Class((response.TakesErrors() ? "QueueRequestWithErrors " : "QueueRequest ") + response.Request().url);
    requestQueue.push_back(std::make_shared<InternalRequest>(response, replyType));
}

void ThriftServer::FrontQueueRequestAndRequeue(Request signIn, Entry requeue) {
    const BaseResponse response(std::move(signIn));
    // The repeated call is pushed first and the sign-in second, so the sign-in ends up in front
    // and the call directly behind it.
    requestQueue.push_front(std::move(requeue));
    requestQueue.push_front(std::make_shared<InternalRequest>(response, VEXA::Protocol::Auth::AuthResponse::Type));
}

void ThriftServer::LateUpdate() {
    // A request stays current until its result has been dealt with, which keeps the calls one at a
    // time.
    if (currentRequest)
        return;
    const auto next = NextRequest();
    if (next == requestQueue.end())
        return;
    // The move leaves a null entry in the queue, so it must be erased before anything looks at the
    // queue again.
    currentRequest = std::move(*next);
    requestQueue.erase(next);
    StartRoutine(Send(currentRequest));
}

/// The first one, unless it has failed: then the muted ones go before it, and it waits for its ticket.
std::deque<ThriftServer::Entry>::iterator ThriftServer::NextRequest() {
    const auto first = requestQueue.begin(), end = requestQueue.end();
    if (first == end || !(*first)->retryTicket)
        return first;
    const auto muted = std::ranges::find_if(requestQueue, [](const Entry& one) { return one->Request().muteError; });
    // Muted calls may overtake only while there is a session. During a renewal they would go out
    // without one.
    if (IsAuthenticated() && muted != end)
        return muted;
    // Returning the end tells LateUpdate to send nothing in this frame.
    return (*first)->retryTicket->CanRetry() ? first : end;
}

// The entry is held by value, because the handlers give up currentRequest while the batch still
// refers to the request.
Routine ThriftServer::Send(Entry request) {
    std::optional<BackendReply> reply;
    try {
        // A retried request keeps its preparation, so later batches send the same body.
        if (!request->IsPrepared())
            co_await request->Prepare(activeSession, cookie);
        AttemptBatch batch(*request);
        while (!(reply = batch.Update()))
            co_await NextFrame();
    } catch (const std::exception& exception) {
        // A failure to prepare or send becomes an ordinary error, so it takes the same path as one
        // from the backend. The handlers run outside the try, so their exceptions aren't turned
        // into failed calls.
        reply = VEXA::Protocol::Error(VEXA::Protocol::ErrorReason::Unknown, exception.what());
    }

    if (auto* success = std::get_if<BackendSuccess>(&*reply))
        co_await HandleSuccess(std::move(*success));
    else if (const auto* notice = std::get_if<MaintenanceNotice>(&*reply))
        EnterMaintenanceMode(*notice);
    else
        HandleFailure(std::get<VEXA::Protocol::Error>(*reply));
}

void ThriftServer::Finish(AnyRecord payload) {
    // The queue is released before the response is finished, so code that reacts to it no longer
    // finds this call in progress.
    const Entry request = std::exchange(currentRequest, nullptr);
    request->Response().Finish(std::move(payload));
}

void ThriftServer::Restart() {
    // The routines go first. A Send left running could otherwise hand its result to a current
    // request that is gone.
    StopRoutines();
    currentRequest.reset();
    requestQueue.clear();
    activeSession.reset();
    cookie.clear();
}

std::string ThriftServer::GetCachedSessionToken() {
    return Preferences::GetString(SESSION_TOKEN_KEY);
}

void ThriftServer::SetCachedSessionToken(const std::string& token) {
    // An empty token removes the stored one. If there is nothing to remove, the method returns
    // without saving.
    if (!token.empty())
        Preferences::SetString(SESSION_TOKEN_KEY, token);
    else if (Preferences::Has(SESSION_TOKEN_KEY))
        Preferences::Delete(SESSION_TOKEN_KEY);
    else
        return;
    Preferences::Save();
}

} // namespace Quarrow::Vexa
