/*
 * Signs the device in with its token, and links or unlinks accounts with calls that carry the same
 * sign-in. Initialize provides the token, GenerateInitialAuthRequest puts it into a request, and
 * MonitorInitialAuthResponse stores a pending token once the call is done. The registry of linked
 * accounts is replaced as a whole, either from a sign-in reply or from a separate request. The
 * link and unlink routines keep their responses in members, where callers can find a refusal.
 */
#include "backend/auth/AuthManager.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "backend/auth/QWGooglePlay.h"
#include "backend/requests/ThriftServer.h"
#include "protocol/protocol.h"
#include "runtime/device/Host.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

namespace {

namespace Auth = Protocol::Auth;
namespace Urls = Auth::Protocol_AuthConstants;

Auth::AuthRequest DeviceSignIn(const std::string& token) {
    return {token, AuthManager::gameId, AuthManager::grantType, AuthManager::CreateDeviceInfo()};
}

} // namespace

void AuthManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    // The flag must be set before GenerateDAT, since from then on the device has a token.
    isFreshInstall = deviceAuthToken.CachedDAT().empty();
    if (isFreshInstall)
        deviceAuthToken.GenerateDAT();
    deviceAuthToken.PersistPendingAuthToken();
}

Routine AuthManager::GenerateInitialAuthRequest() {
    if (isFreshInstall) {
        App().Analytics()->SendFreshInstall();
        co_await QWGooglePlay::Instance().SignIn();
    }
    // The request is built after the wait above, so that a token from the game services can go
    // into the first call.
    initialAuthRequest = CreateInitialAuthRequest(deviceAuthToken.CachedDAT());
}

void AuthManager::MonitorInitialAuthResponse(const BaseResponse& response) {
    if (deviceAuthToken.HasPendingToken())
        StartRoutine(PersistTokenAfter(response));
}

// The response is taken by value, because this routine runs on after the caller's reference may be
// gone.
Routine AuthManager::PersistTokenAfter(BaseResponse response) {
    co_await response;
    // The outcome isn't examined: the token is stored after a refusal too.
    deviceAuthToken.PersistPendingAuthToken();
}

Routine AuthManager::PerformPostAuthUpdate() {
    if (IsSupported(LinkedAccountType::GooglePlay))
        co_await AutoSignInGooglePlayIfNeeded();
}

Routine AuthManager::AutoSignInGooglePlayIfNeeded() {
    QWGooglePlay& gameServices = QWGooglePlay::Instance();
    // On a fresh install the player may have signed in already, in GenerateInitialAuthRequest, and
    // then there is nothing to do.
    if (gameServices.ShouldAutoSignIn() && !gameServices.IsSignedIn())
        co_await gameServices.SignIn();
}

BackendRequest AuthManager::CreateInitialAuthRequest(const std::string& token) {
    const std::string& signInToken = QWGooglePlay::Instance().GoogleAuthToken();
    if (signInToken.empty())
        return CreateDATAuthRequest(token);
    // Because it is forced, the link isn't refused when another player has linked the account.
    const Auth::GoogleSignInLinkRequest link(signInToken, /*force=*/true, DeviceSignIn(token));
    return {.url = Urls::GoogleSignInLinkUrl, .payload = link, .authing = true};
}

BackendRequest AuthManager::CreateDATAuthRequest(const std::string& token) {
    return {.url = Urls::AuthUrl, .payload = DeviceSignIn(token), .authing = true};
}

Auth::DeviceInfo AuthManager::CreateDeviceInfo() {
    const DeviceFacts& facts = Host::Current().Facts();
    return {facts.model, facts.processor, facts.graphicsName, facts.memoryMegabytes};
}

void AuthManager::SessionDidRefresh(const Auth::AuthResponse& reply) {
    // An absent list isn't an empty one. Absent means that the reply says nothing about accounts,
    // so the old ones stay until a refresh. An empty list removes them all.
    if (reply.linkedAccounts.IsAbsent())
        linkedAccounts.ValueNeedsRefresh();
    else
        ReplaceLinkedAccounts(reply.linkedAccounts);
}

Routine AuthManager::FetchUpdateLinkedAccounts() {
    const auto response = App().ThriftServer()->QueueRequestWithErrors<Auth::LinkedAccountsResponse>(
        {.url = Urls::LinkedAccountsUrl, .payload = Auth::LinkedAccountsRequest()});
    co_await response;
    // After an error, ValueDidRefresh isn't called, so the value isn't marked as fresh.
    if (const Protocol::Error* error = response.Error())
        App().ErrorManager()->Error(
            Format("Error {0}-{1}: {2}", VEXA::NameOf(error->errorReason), error->errorDetails, "LinkedAccounts"));
    else
        ReplaceLinkedAccounts(response.Payload()->linkedAccounts);
}

Routine AuthManager::LinkGooglePlay(bool forceLink) {
    const std::string& signInToken = QWGooglePlay::Instance().GoogleAuthToken();
    // LinkAccount does nothing while a response is stored, so the old one must go first. As this
    // happens before the tokens are checked, a link that can't be attempted leaves no response
    // behind.
    accountLinkResponse.reset();
    const std::string deviceToken = deviceAuthToken.CachedDAT();
    if (signInToken.empty() || deviceToken.empty())
        co_return;
    const Auth::GooglePlayLinkRequest link(signInToken, forceLink, DeviceSignIn(deviceToken));
    co_await LinkAccount(false, {.url = Urls::GoogleSignInLinkUrl, .payload = link, .authing = true});
}

Routine AuthManager::LinkGameCenter(bool) {
    accountLinkResponse.reset();
    co_return;
}

Routine AuthManager::LinkAccount(bool, BackendRequest linkRequest) {
    if (accountLinkResponse)
        co_return;
    const auto response = App().ThriftServer()->QueueRequestWithErrors<Auth::AuthResponse>(std::move(linkRequest));
    // Storing the response before the wait lets callers watch the call in progress, and makes a
    // second LinkAccount return at once.
    accountLinkResponse = response;
    co_await response;
}

Routine AuthManager::UnlinkAccount(bool force, LinkedAccountType linkType) {
    const std::string deviceToken = deviceAuthToken.CachedDAT();
    // The pointer leads into the registry, which a sign-in reply may clear, so it must not be used
    // after the wait below.
    const LinkedAccount* account = linkedAccountRegistry.LinkedAccountWithType(linkType);
    if (!account || deviceToken.empty())
        co_return;
    const Auth::UnlinkRequest unlink(account->externalId, linkType, force, DeviceSignIn(deviceToken));
    const auto response = App().ThriftServer()->QueueRequestWithErrors<Auth::AuthResponse>(
        {.url = Urls::UnlinkUrl, .payload = unlink, .authing = true});
    // Unlike a link, an unlink doesn't stop at an earlier response but replaces it. When the call
    // can't be made, the earlier response stays.
    accountUnlinkResponse = response;
    co_await response;
}

bool AuthManager::IsSignedInGooglePlay() {
    return QWGooglePlay::Instance().IsSignedIn();
}

void AuthManager::ReplaceLinkedAccounts(const std::vector<LinkedAccount>& accounts) {
    // Clearing the registry first drops accounts that the new list no longer has.
    linkedAccountRegistry.RemoveLinkedAccountsAll();
    for (const LinkedAccount& account : accounts)
        linkedAccountRegistry.UpdateLinkedAccount(account);
    // This comes last, when the registry holds the complete list.
    linkedAccounts.ValueDidRefresh();
}

} // namespace Quarrow::Vexa
