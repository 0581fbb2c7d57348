/*
 * Turns a queued call into what its attempts send. Prepare must finish first, because TakeAttempt
 * and Secrets read the prepared call and throw without it. Each attempt then gets a copy that
 * differs only in its retry header.
 */
#include "backend/requests/InternalRequest.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "backend/Constants.h"
#include "backend/auth/AuthManager.h"
#include "backend/auth/QWGooglePlay.h"
#include "backend/requests/BackendHeaders.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/device/Jobs.h"

namespace Quarrow::Vexa {

namespace {

std::string EncodeBody(const BackendRequest& request) {
    if (!request.payload)
        throw VexaException("The call has no payload");
    return VEXA::Encode(request.protocol, {request.payload.ToWrite()});
}

} // namespace

std::string InternalRequest::Url() const {
    return Constants::ServerUrl() + Request().url;
}

int InternalRequest::AttemptsPerBatch() const {
    return Request().customAttempts.value_or(ThriftServer::defaultAttempts);
}

Routine InternalRequest::Prepare(std::optional<Session> session, std::string cookie) {
    WebCall call{Url(), MakeRequestHeaders(Request(), session, cookie)};
    // The job gets its own copy of the request, so it doesn't depend on this object while it
    // encodes.
    const Job<std::string> encoding = Jobs::Run([request = Request()] { return EncodeBody(request); });
    co_await encoding;
    call.body = std::move(encoding.Result());
    // This is set only after the encoding has succeeded, so a call that failed to encode still
    // counts as unprepared.
    prepared = std::move(call);
    attemptNumber = 0;
}

WebCall InternalRequest::TakeAttempt() {
    WebCall call = prepared.value();
    // The header carries the number before the increment. If a batch sends three attempts, they
    // carry 0, 1 and 2, and the next batch goes on with 3.
    call.headers[BackendHeader::Retry] = std::to_string(attemptNumber++);
    return call;
}

std::vector<std::string> InternalRequest::Secrets() const {
    std::vector<std::string> secrets;
    const WebHeaders& headers = prepared.value().headers;
    // Only the part after the first space is the token: "Bearer abc" gives "abc". Without a space,
    // find returns npos, adding 1 wraps to 0, and the whole value is kept.
    if (const auto bearer = headers.find(BackendHeader::Authorization); bearer != headers.end())
        secrets.push_back(bearer->second.substr(bearer->second.find(' ') + 1));
    if (const auto cookie = headers.find(BackendHeader::Cookie); cookie != headers.end())
        secrets.push_back(cookie->second);
    if (Request().authing) {
        secrets.push_back(App().AuthManager()->DeviceAuthToken().CachedDAT());
        secrets.push_back(QWGooglePlay::Instance().GoogleAuthToken());
    }
    return secrets;
}

} // namespace Quarrow::Vexa
