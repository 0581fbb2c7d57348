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

private:
    Routine PersistTokenAfter(BaseResponse response);
    void ReplaceLinkedAccounts(const std::vector<LinkedAccount>& accounts);

    bool isFreshInstall = false;
    Vexa::DeviceAuthToken deviceAuthToken;
    std::optional<BackendRequest> initialAuthRequest;
    LinkedAccountRegistry linkedAccountRegistry;
    RefreshableValue<const LinkedAccountRegistry&> linkedAccounts{
        [this] { return FetchUpdateLinkedAccounts(); },
        [this]() -> const LinkedAccountRegistry& { return GetLinkedAccounts(); }};
};

} // namespace Quarrow::Vexa
