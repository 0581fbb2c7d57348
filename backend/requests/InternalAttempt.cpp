#include "backend/requests/InternalAttempt.h"

#include "backend/ConfigManager.h"
#include "backend/requests/RequestTrace.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

InternalAttempt::InternalAttempt(InternalRequest& request)
    : request(request),
      attemptNumber(request.AttemptNumber()),
      startTime(Time::RealNow()),
      progressTime(startTime),
      www(Send()) {}

WebRequest InternalAttempt::Send() {
    WebCall call = request.TakeAttempt();
    RequestTrace(request, attemptNumber).WriteRequest(call.headers);
    return WebRequest::Send(std::move(call));
}

void InternalAttempt::Update() {
    if (!Is(State::Active) && !Is(State::Timeout))
        return;
    state = State::Active;
    if (!www.IsDone())
        WatchProgress();
    else if (!reading)
        StartReading();
    else if (reading->IsDone())
        Conclude();
}

void InternalAttempt::WatchProgress() {
    const std::pair seen(www.UploadProgress(), www.DownloadProgress());
    if (std::exchange(progress, seen) != seen)
        progressTime = Time::RealNow();
    else if (Time::RealNow() > progressTime + ThriftServer::defaultTimeout)
        state = State::Timeout;
}

void InternalAttempt::StartReading() {
    responseTime = Time::RealNow() - startTime;
    ReplyReader reader{.status = www.Status(),
                       .headers = www.Headers(),
                       .body = www.Body(),
                       .errorText = www.Error(),
                       .payloadType = &request.PayloadType(),
                       .authing = request.Request().authing,
                       .activeConfigUrl = ConfigManager::Path(),
                       .secrets = request.Secrets()};
    reading = Jobs::Run([reader = std::move(reader)] { return reader.Read(); });
}

void InternalAttempt::Conclude() {
    const RequestTrace trace(request, attemptNumber);
    trace.WriteResponse(www.Headers(), Reply(), responseTime);
    if (const auto* error = std::get_if<Protocol::Error>(&Reply()); !error)
        state = State::Success;
    else if (trace.IsTraced() && error->errorReason == Protocol::ErrorReason::NetworkCommunication)
        state = State::Offline;
    else
        state = State::Failure;
}

} // namespace Quarrow::Vexa
