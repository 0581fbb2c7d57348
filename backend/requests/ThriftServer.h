// The queue through which every call to the backend goes, one at a time and in order. Most callers use the operations
// of IServerConnection; a call of one's own is:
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

/// When a call is done and has its payload, the configuration, the clock and the profile are as its reply says. A call
/// is tried three times, under one "RequestID" by which the backend does its work only once. What happens when it has
/// failed depends on the reason:
///
///   - From RequestSpecific on: done with the error if it was queued with errors, and else the restart popup.
///   - RefreshSession: the restart popup. RenewSessionToken: a new sign-in, and the call once more.
///   - Any other, for a muted call: done without a payload.
///   - Unknown, also for a request or reply that is malformed: the restart popup.
///   - ErrorPopup, and maintenance: the backend's own words, and a button that quits the game.
///   - The network, a time-out, Recoverable: the retry popup, and more attempts for as long as the player wants.
///
/// Behind a popup that restarts or quits, the call is never done and nothing more is sent. A restart drops all calls.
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
    /// In seconds. It is doubled before each attempt.
    static constexpr float retryDelay = 1;
    /// Seconds without progress: of an attempt, and of the downloads that don't pass the queue.
    static constexpr float defaultTimeout = 4, downloadTimeout = 6;
    static constexpr const char* SESSION_TOKEN_KEY = "SESSION_TOKEN";
    static constexpr int RequestAttempts() { return defaultAttempts; }

    /// With the title, the description and the label of the button.
    Event<const std::string&, const std::string&, const std::string&> OnMaintenanceModeActivated;

    /// Signs in, and ends when that has succeeded. Only calls that sign in may come before.
    Routine InitSession();

    /// T is the record of the reply.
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

    /// Done at once, and nothing is sent.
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
    /// The one that the last renewal dropped.
    const std::optional<Session>& PreviousActiveSession() const { return previousActiveSession; }
    bool IsMaintenanceMode() const { return isMaintenanceMode; }
    /// A failure has led to the restart popup, or to a popup of the backend's.
    bool HasFatalError() const { return hasFatalError; }

    /// The token of the last session, kept for the sign-in of the next start. Empty for none.
    static std::string GetCachedSessionToken();
    static void SetCachedSessionToken(const std::string& token);

private:
    using Entry = std::shared_ptr<InternalRequest>;

    void LateUpdate() override;
    void Append(const BaseResponse& response, const VEXA::RecordType& replyType);
    void FrontQueueRequestAndRequeue(Request signIn, Entry requeue);
    /// One batch of attempts, and what follows from it.
    Routine Send(Entry request);

    // These are about the current request.
    Routine HandleSuccess(BackendSuccess reply);
    void BeginSession(const VEXA::Protocol::Auth::AuthResponse& reply);
    void EnterMaintenanceMode(const MaintenanceNotice& notice);
    void HandleFailure(const VEXA::Protocol::Error& error);
    void RenewSession();
    Routine RetryWhenAllowed(bool failedFast);
    void Finish(AnyRecord payload = {});

    std::deque<Entry> requestQueue;
    Entry currentRequest;
    std::optional<Session> activeSession, previousActiveSession;
    std::string cookie;
    bool isMaintenanceMode = false, hasFatalError = false;
};

} // namespace Quarrow::Vexa
