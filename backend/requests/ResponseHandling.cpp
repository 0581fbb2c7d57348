// The part of ThriftServer that handles the result of a batch of attempts.
#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsPreferences.h"
#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/BackendHeaders.h"
#include "backend/requests/FatalPopups.h"
#include "backend/requests/NetworkStatusManager.h"
#include "backend/requests/RequestTrace.h"
#include "backend/requests/ThriftServer.h"
#include "protocol/protocol_auth.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

namespace {

using Protocol::Error;
using Protocol::ErrorReason;

// The configuration is loaded before the reply's profile is applied, so the buckets must come from
// the reply itself. If it doesn't mention them, those of the profile already held still count.
ConfigManager::BucketIds TestBucketsAfter(const Profile::Player& change) {
    const Profile::Player* held = ProfileManager::Player();
    return change.testBuckets.IsAbsent() && held ? held->testBuckets : change.testBuckets;
}

/// The reply may have waited long for its configuration.
void SetClock(const BackendSuccess& reply, Ticks waited) {
    // The time spent waiting is added, because the server's time was right when the reply arrived.
    // After a wait of three seconds, the clock is set three seconds later than the reply says. A
    // reply without a time leaves the clock alone.
    if (reply.serverTime)
        ServerTimeManager::Instance().SetServerTimeSeconds(
            ServerTimeManager::ConverToUnixSeconds(*reply.serverTime + waited), reply.globalTimeTravel);
}

void TellAnalyticsOfSignIn(const Profile::Player& player) {
    const auto& privacy = player.gdprPreferences;
    // The sharing choice is stored before the events are sent, so that it is already in place for
    // them. Without privacy preferences, sharing isn't disabled.
    AnalyticsPreferences::SetDisableShareWithThirdParty(privacy && privacy->disableSharingPersonalInfoToThirdParties);
    App().Analytics()->SendAppLaunchAuthSuccess();
    App().Analytics()->SendPlayerStateUpdate(player);
}

void Report(const InternalRequest& request, const Error& error) {
    App().Analytics()->SendNetworkError(request.Url(), VEXA::NameOf(error.errorReason), error.errorDetails);
    // An attempt that times out never reaches Conclude, which logs the other results, so it is
    // logged here. The request's counter already points to the next attempt, hence the minus one.
    if (error.errorReason == ErrorReason::Timeout)
        RequestTrace(request, request.AttemptNumber() - 1).WriteTimeout(error);
}

enum class Remedy { TellCaller, FinishEmpty, RenewSession, Retry, ServerPopup, RestartPopup };

// The order of the tests matters. The session reasons come before the test for muted calls, so
// even a muted call can renew the session or open the restart popup. A sign-in call skips both
// session reasons, because renewing would only queue another sign-in; it is retried unless it is
// muted or abandoned.
Remedy RemedyFor(const InternalRequest& request, const Error& error) {
    const ErrorReason reason = error.errorReason;
    const bool authing = request.Request().authing;
    if (reason >= ErrorReason::RequestSpecific)
        return request.Response().TakesErrors() ? Remedy::TellCaller : Remedy::RestartPopup;
    if (reason == ErrorReason::RefreshSession && !authing)
        return Remedy::RestartPopup;
    // A call that is refused again right after a renewal isn't renewed a second time, which would
    // otherwise go round in circles.
    if (reason == ErrorReason::RenewSessionToken && !authing)
        return request.followsRenewal ? Remedy::RestartPopup : Remedy::RenewSession;
    if (request.Request().muteError || request.Response().IsAbandoned())
        return Remedy::FinishEmpty;
    if (reason == ErrorReason::Unknown)
        return Remedy::RestartPopup;
    // The backend's popup is used only if it has exactly one button.
    if (reason == ErrorReason::ErrorPopup)
        return error.errorPopup && error.errorPopup->buttons.size() == 1 ? Remedy::ServerPopup : Remedy::RestartPopup;
    return Remedy::Retry;
}

} // namespace

/// A listener that fails is logged, and doesn't hold up the queue.
Routine ThriftServer::HandleSuccess(BackendSuccess reply) {
    // This is taken before the configuration loads, so that SetClock can tell how long the reply
    // has waited.
    const Ticks arrival = Time::Monotonic();
    NetworkStatusManager::Instance().NoteAnswer();
    if (const auto& config = reply.newConfig)
        co_await ConfigManager::Instance().Init(config->url, config->version, TestBucketsAfter(reply.playerProfile));
    Guarded("setting the clock", [&] { SetClock(reply, Time::Monotonic() - arrival); });
    cookie = NextCookie(std::move(cookie), reply.setCookie);
    ProfileManager::Instance().ApplyUpdate(std::move(reply.playerProfile));
    // The profile must be applied by now, because BeginSession passes the player on to analytics.
    if (currentRequest->Request().authing)
        Guarded("beginning a session", [&] { BeginSession(*reply.payload.As<VEXA::Protocol::Auth::AuthResponse>()); });
    // This comes last, because it clears the current request, and because the caller may rely on
    // the new profile and session as soon as its call is done.
    Finish(std::move(reply.payload));
}

void ThriftServer::BeginSession(const VEXA::Protocol::Auth::AuthResponse& reply) {
    activeSession.emplace(reply.sessionToken, reply.gamerId, double(reply.expires));
    App().AuthManager()->SessionDidRefresh(reply);
    SetCachedSessionToken(reply.sessionToken);
    TellAnalyticsOfSignIn(*ProfileManager::Player());
}

void ThriftServer::EnterMaintenanceMode(const MaintenanceNotice& notice) {
    // The current request stays in place, which keeps LateUpdate from sending anything more.
    isMaintenanceMode = true;
    OnMaintenanceModeActivated(notice.title, notice.description, notice.action);
}

void ThriftServer::HandleFailure(const Error& error) {
    Guarded("reporting a failed call", [&] { Report(*currentRequest, error); });
    const Remedy remedy = RemedyFor(*currentRequest, error);
    // The flag must be set before the switch, where RenewSession gives the current request away.
    // Any other remedy clears it, so a later refusal may renew again.
    currentRequest->followsRenewal = remedy == Remedy::RenewSession;
    switch (remedy) {
    case Remedy::TellCaller:
        currentRequest->Response().MakeError(error);
        return Finish();
    case Remedy::FinishEmpty:
        return Finish();
    case Remedy::RenewSession:
        return RenewSession();
    case Remedy::Retry:
        StartRoutine(QueueForRetry(IsFastFail(error)));
        return;
    case Remedy::ServerPopup:
        // Neither popup case finishes the request, so it goes on blocking the queue.
        hasFatalError = true;
        return ShowServerPopup(*error.errorPopup);
    case Remedy::RestartPopup:
        hasFatalError = true;
        return ShowRestartPopup(error);
    }
}

// With no active session, the sign-in is prepared without the old one. Dropping the prepared
// headers makes the repeated call pick up the new session, and clearing the current request lets
// the queue move on to the sign-in.
void ThriftServer::RenewSession() {
    previousActiveSession = std::exchange(activeSession, std::nullopt);
    currentRequest->Unprepare();
    Request signIn = AuthManager::CreateDATAuthRequest(App().AuthManager()->DeviceAuthToken().CachedDAT());
    FrontQueueRequestAndRequeue(std::move(signIn), std::exchange(currentRequest, nullptr));
}

/// Puts the request back in front of the queue. Without the pause, a call that is refused at once would go out every
/// few frames of the grace period.
Routine ThriftServer::QueueForRetry(bool failedFast) {
    const auto ticket = NetworkStatusManager::Instance().RequestRetryTicket(currentRequest->AttemptNumber());
    // Only a ticket granted at once needs the pause, here 2 seconds; otherwise the wait for the
    // ticket already slows the calls down. The request stays current meanwhile, so nothing else is
    // sent.
    if (ticket->CanRetry() && failedFast)
        co_await RealSeconds(2 * retryDelay);
    // The ticket also marks the request as failed, which lets NextRequest put muted calls before
    // it.
    currentRequest->retryTicket = ticket;
    requestQueue.push_front(std::exchange(currentRequest, nullptr));
}

} // namespace Quarrow::Vexa
