// The queue through which every call to the backend goes, one at a time and in order. Only a muted call may overtake
// one that has failed and is to be tried again. Most callers use the operations of IServerConnection. Any other call is
// made like this:
//
//     const ThriftServer::Request request{.url = ProtocolConstants::PollUrl, .payload = PlayerPollRequest()};
//     const auto response = App().ThriftServer()->QueueRequest<PlayerPollResponse>(request);
//     co_await response;
#pragma once

#include "app/core/BaseManager.h"
#include "backend/requests/BackendResponse.h"
#include "backend/requests/Session.h"

#include <deque>

namespace VEXA::Protocol::Auth {
struct AuthResponse;
}

namespace Quarrow::Vexa {

class InternalRequest;
struct BackendSuccess;
struct MaintenanceNotice;

/// When a call is done and has its payload, the configuration, the clock and the profile have been updated from its
/// reply. A call is tried three times with the same "RequestID", so that the backend executes it only once. What
/// happens after the last failure depends on its ErrorReason:
///
///   - RequestSpecific and above: the call is done with the error if it was queued with errors. If not, the restart
///     popup opens.
///   - RefreshSession: the restart popup opens.
///   - RenewSessionToken: the queue signs in again and repeats the call.
///   - Any other reason, for a muted call or an abandoned one: the call is done without a payload.
///   - Unknown, which includes a malformed request or reply: the restart popup opens.
///   - ErrorPopup: a popup shows the backend's own text, and its button quits the game. Maintenance does the same.
///   - A network failure, a time-out or Recoverable: the retry popup opens, and the attempts go on for as long as the
///     player wants. During a game, they go on without asking.
///
/// When a popup restarts or quits the game, the call is never done and nothing more is sent. A restart drops all calls.
class ThriftServer : public BaseManager<> {
public:
    using Request = BackendRequest;
    using Protocol = VEXA::Encoding;
    using TraceLevel = Vexa::TraceLevel;
    using BaseResponse = Vexa::BaseResponse;
    using BaseResponseWithErrors = Vexa::BaseResponseWithErrors;
    template <class T>
    using Response = BackendResponse<T>;
    template <class T>
    using ResponseWithErrors = BackendResponseWithErrors<T>;

    static constexpr int defaultAttempts = 3;
    static constexpr int customerSupportAttempts = 9, customerSupportInitAttempts = 3;
    /// The delay between attempts in seconds, which is doubled before each one.
    static constexpr float retryDelay = 1;
    /// The seconds without progress after which an attempt times out, and a download outside the queue.
    static constexpr float defaultTimeout = 4, downloadTimeout = 6;
    static constexpr const char* SESSION_TOKEN_KEY = "SESSION_TOKEN";
    static constexpr int RequestAttempts() { return defaultAttempts; }

    /// Tells the title, the description and the label of the button.
    Event<const std::string&, const std::string&, const std::string&> OnMaintenanceModeActivated;

    /// Signs in, and ends when that has succeeded. Until then, only calls that sign in may be queued.
    Routine InitSession();

    /// T is the record type of the reply's payload.
    template <VEXA::IsRecord T>
    Response<T> QueueRequest(Request request) {
        const Response<T> response(std::move(request));
        Append(response, T::Type);
        return response;
    }
    template <VEXA::IsRecord T>
    ResponseWithErrors<T> QueueRequestWithErrors(Request request) {
        const ResponseWithErrors<T> response(std::move(request));
        Append(response, T::Type);
        return response;
    }

    /// Returns a response that is done already. Nothing is sent.
    template <VEXA::IsRecord T>
    static Response<T> MockRequest(Request request, T reply) {
        const Response<T> response(std::move(request));
        response.Finish(std::move(reply));
        return response;
    }
    template <VEXA::IsRecord T>
    static ResponseWithErrors<T> MockRequestWithErrors(Request request, T reply) {
        const ResponseWithErrors<T> response(std::move(request));
        response.Finish(std::move(reply));
        return response;
    }

    /// Drops all calls, the session and the cookie.
    void Restart();

    bool IsAuthenticated() const { return activeSession.has_value(); }
    const std::optional<Session>& ActiveSession() const { return activeSession; }
    /// The session that the last renewal replaced.
    const std::optional<Session>& PreviousActiveSession() const { return previousActiveSession; }
    bool IsMaintenanceMode() const { return isMaintenanceMode; }
    /// Whether a failure has led to the restart popup, or to a popup of the backend.
    bool HasFatalError() const { return hasFatalError; }

    /// The token of the last session, which the next start sends when it signs in. Empty when there is none.
    static std::string GetCachedSessionToken();
    static void SetCachedSessionToken(const std::string& token);

private:
    using Entry = std::shared_ptr<InternalRequest>;

    void LateUpdate() override;
    void Append(const BaseResponse& response, const VEXA::RecordType& replyType);
    void FrontQueueRequestAndRequeue(Request signIn, Entry requeue);
    std::deque<Entry>::iterator NextRequest();
    /// Sends one batch of attempts and handles its result.
    Routine Send(Entry request);

    // These deal with the current request.
    Routine HandleSuccess(BackendSuccess reply);
    void BeginSession(const VEXA::Protocol::Auth::AuthResponse& reply);
    void EnterMaintenanceMode(const MaintenanceNotice& notice);
    void HandleFailure(const VEXA::Protocol::Error& error);
    void RenewSession();
    Routine QueueForRetry(bool failedFast);
    void Finish(AnyRecord payload = {});

    std::deque<Entry> requestQueue;
    Entry currentRequest;
    std::optional<Session> activeSession, previousActiveSession;
    std::string cookie;
    bool isMaintenanceMode = false, hasFatalError = false;
};

} // namespace Quarrow::Vexa
