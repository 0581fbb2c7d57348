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
    /// The device had no token when this manager started. No longer so after a restart.
    bool IsFreshInstall() const { return isFreshInstall; }
    Vexa::DeviceAuthToken& DeviceAuthToken() { return deviceAuthToken; }

    // The start of a session, in its order.
    /// On a fresh install it tells analytics, and waits for the sign-in to the game services.
    Routine GenerateInitialAuthRequest();
    /// Throws before it was generated.
    const BackendRequest& InitialAuthRequest() const { return initialAuthRequest.value(); }
    /// Stores a token that is still pending when the call is done.
    void MonitorInitialAuthResponse(const BaseResponse& response);
    /// After every call that has signed in.
    void SessionDidRefresh(const Protocol::Auth::AuthResponse& reply);
    Routine PerformPostAuthUpdate();
    Routine AutoSignInGooglePlayIfNeeded();

    /// It also links the account of the game services, when the player has signed in there since the game began.
    static BackendRequest CreateInitialAuthRequest(const std::string& token);
    static BackendRequest CreateDATAuthRequest(const std::string& token);
    static Protocol::Auth::DeviceInfo CreateDeviceInfo();

    /// Whether such an account can be linked on this device.
    static bool IsSupported(LinkedAccountType type) { return type == LinkedAccountType::GooglePlay; }
    const LinkedAccountRegistry& GetLinkedAccounts() const { return linkedAccountRegistry; }
    /// It needs a refresh after a sign-in whose reply didn't list the accounts.
    RefreshableValue<const LinkedAccountRegistry&>& LinkedAccounts() { return linkedAccounts; }
    /// When the backend refuses, the accounts stay as they are.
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
