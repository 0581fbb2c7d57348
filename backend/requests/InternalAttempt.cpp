/*
 * Takes one try of a prepared call from sending to its final state. The constructor starts the
 * transfer; Update then watches its progress, hands the finished transfer to a job that reads the
 * reply, and settles the state when that job is done. Whether the job exists yet tells Update
 * which of these stages it is in.
 */
#include "backend/requests/InternalAttempt.h"

#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/RequestTrace.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

// Send raises the request's counter through TakeAttempt, so the number is copied first. The
// declaration order of the members ensures this.
InternalAttempt::InternalAttempt(InternalRequest& request)
    : request(request),
      attemptNumber(request.AttemptNumber()),
      startTime(Time::RealNow()),
      watch(ThriftServer::defaultTimeout),
      www(Send()) {}

WebRequest InternalAttempt::Send() {
    WebCall call = request.TakeAttempt();
    RequestTrace(request, attemptNumber).WriteRequest(call.headers);
    return WebRequest::Send(std::move(call));
}

void InternalAttempt::Update() {
    if (!Is(State::Active) && !Is(State::Timeout))
        return;
    // A time-out isn't final. The state returns to active each frame, and WatchProgress must find
    // the stall again.
    state = State::Active;
    if (!www.IsDone())
        WatchProgress();
    else if (!reading)
        StartReading();
    else if (reading->IsDone())
        Conclude();
}

void InternalAttempt::WatchProgress() {
    if (watch.HasStalled(www.Progress()))
        state = State::Timeout;
}

void InternalAttempt::StartReading() {
    responseTime = Time::RealNow() - startTime;
    // The reader gets all its inputs here, so that the job needn't ask the managers from its own
    // thread.
    ReplyReader reader{.status = www.Status(),
                       .headers = www.Headers(),
                       .body = www.Body(),
                       .errorText = www.Error(),
                       .payloadType = &request.PayloadType(),
                       .authing = request.Request().authing,
                       .holdsProfile = ProfileManager::Player() != nullptr,
                       .activeConfigUrl = ConfigManager::Path(),
                       .secrets = request.Secrets()};
    reading = Jobs::Run([reader = std::move(reader)] { return reader.Read(); });
}

void InternalAttempt::Conclude() {
    const RequestTrace trace(request, attemptNumber);
    trace.WriteResponse(www.Headers(), Reply(), responseTime);
    // A maintenance notice isn't an error either, so it also ends as a success.
    if (const auto* error = std::get_if<Protocol::Error>(&Reply()); !error)
        state = State::Success;
    else if (trace.IsTraced() && error->errorReason == Protocol::ErrorReason::NetworkCommunication)
        state = State::Offline;
    else
        state = State::Failure;
}

} // namespace Quarrow::Vexa
