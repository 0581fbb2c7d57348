// Knows the device's token, builds the calls that sign it in, and keeps the accounts that are linked to the player.
#pragma once

#include "app/core/BaseManager.h"
#include "app/time/RefreshableValue.h"
#include "backend/auth/DeviceAuthToken.h"
#include "backend/auth/LinkedAccountRegistry.h"
#include "backend/requests/BackendResponse.h"

namespace Quarrow::Vexa {

class AuthManager : public BaseManager<> {
public:
    static constexpr const char *gameId = "VEXA", *grantType = "dat";

    /// Gives the device a token, if it has none.
    void Initialize(const ManagerData& settings) override;
    /// Whether the device had no token when this manager started. After a restart it has one.
    bool IsFreshInstall() const { return isFreshInstall; }
    Vexa::DeviceAuthToken& DeviceAuthToken() { return deviceAuthToken; }

    // These start a session, in this order.
    /// Makes the call that signs in. On a fresh install, it first tells analytics and waits for the sign-in to the game
    /// services.
    Routine GenerateInitialAuthRequest();
    /// Throws before the request has been generated.
    const BackendRequest& InitialAuthRequest() const { return initialAuthRequest.value(); }
    /// Stores a token that is still pending, as soon as the call is done.
    void MonitorInitialAuthResponse(const BaseResponse& response);
    /// Called after every successful sign-in.
    void SessionDidRefresh(const Protocol::Auth::AuthResponse& reply);
    Routine PerformPostAuthUpdate();
    Routine AutoSignInGooglePlayIfNeeded();

    /// The call also links the account of the game services, if the player has signed in there since the game started.
    static BackendRequest CreateInitialAuthRequest(const std::string& token);
    static BackendRequest CreateDATAuthRequest(const std::string& token);
    static Protocol::Auth::DeviceInfo CreateDeviceInfo();

    /// Whether an account of this type can be linked on this device.
    static bool IsSupported(LinkedAccountType type) { return type == LinkedAccountType::GooglePlay; }
    const LinkedAccountRegistry& GetLinkedAccounts() const { return linkedAccountRegistry; }
    /// The linked accounts. They need a refresh after a sign-in whose reply didn't list them.
    RefreshableValue<const LinkedAccountRegistry&>& LinkedAccounts() { return linkedAccounts; }
    /// Asks the backend for the linked accounts. If it refuses, they stay as they are.
    Routine FetchUpdateLinkedAccounts();

    // These end when their call is done, or at once if it can't be made. The call also signs in, and so a success
    // brings the accounts that are linked then. A refusal is in the response.
    using LinkResponse = BackendResponseWithErrors<Protocol::Auth::AuthResponse>;
    /// Links the account with which the player has signed in to the game services since the game started. Unless it is
    /// forced, the backend refuses an account that another player has linked.
    Routine LinkGooglePlay(bool forceLink);
    /// Only forgets the last link's response, because this device has no Game Center.
    Routine LinkGameCenter(bool forceLink);
    /// Does nothing while there is a response of an earlier link. The request alone decides whether it is forced.
    Routine LinkAccount(bool force, BackendRequest linkRequest);
    /// Unlinks the first linked account of this type.
    Routine UnlinkAccount(bool force, LinkedAccountType linkType);
    /// The responses of the last calls, done or not. There is none before the first call.
    const std::optional<LinkResponse>& AccountLinkResponse() const { return accountLinkResponse; }
    const std::optional<LinkResponse>& AccountUnlinkResponse() const { return accountUnlinkResponse; }

    static bool IsSignedInGooglePlay();
    // These are for a popup about a failed link. There is no text beyond the title.
    static std::string GetErrorTitleText() { return "GOOGLE PLAY ERROR"; }
    static std::optional<std::string> GetErrorBodyText() { return std::nullopt; }

private:
    Routine PersistTokenAfter(BaseResponse response);
    void ReplaceLinkedAccounts(const std::vector<LinkedAccount>& accounts);

    bool isFreshInstall = false;
    Vexa::DeviceAuthToken deviceAuthToken;
    std::optional<BackendRequest> initialAuthRequest;
    std::optional<LinkResponse> accountLinkResponse, accountUnlinkResponse;
    LinkedAccountRegistry linkedAccountRegistry;
    RefreshableValue<const LinkedAccountRegistry&> linkedAccounts{
        [this] { return FetchUpdateLinkedAccounts(); },
        [this]() -> const LinkedAccountRegistry& { return GetLinkedAccounts(); }};
};

} // namespace Quarrow::Vexa
