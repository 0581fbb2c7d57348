// The random text by which the server knows this device. It is the only key to the account, and must not be logged.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// The Host stores the token. If it can't, the token is kept until the game ends, even through a restart.
class DeviceAuthToken {
public:
    /// Reads the token from the Host. Empty when there is none, or only a damaged one, which the server would refuse.
    std::string CachedDAT();
    /// Returns the pending token, and makes one if there is none.
    const std::string& GenerateDAT();
    bool HasPendingToken() const { return !pendingDAT.empty(); }
    /// Stores the pending token as the device's token.
    void PersistPendingAuthToken();
    /// Deletes the device's token, and with it the only key to the account.
    void ResetAuthToken();

    /// The device code: a hash that identifies the token in messages to support. Empty until a token was read or
    /// stored.
    const std::string& GetSHA1() const { return cachedSHA1; }
    /// The digest in Base64. Empty for an empty text.
    static std::string ComputeSHA1(std::string_view text);

private:
    std::string pendingDAT, cachedSHA1;
};

} // namespace Quarrow::Vexa
