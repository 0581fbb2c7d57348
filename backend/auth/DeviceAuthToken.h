// The random text by which the server knows this device. It is the only key to the account, and belongs in no log.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// The Host keeps the token. Where it can't, the token serves until the game ends, through restarts too.
class DeviceAuthToken {
public:
    /// Asks the Host anew. Empty when there is none, or only a damaged one, which the server would refuse.
    std::string CachedDAT();
    /// The pending token, which is made when there is none.
    const std::string& GenerateDAT();
    bool HasPendingToken() const { return !pendingDAT.empty(); }
    /// Makes the pending token the device's.
    void PersistPendingAuthToken();
    /// The account is lost with it.
    void ResetAuthToken();

    /// The device code, which stands for the token towards support. Empty until a token was read or stored.
    const std::string& GetSHA1() const { return cachedSHA1; }
    /// The digest in Base64. Empty for an empty text.
    static std::string ComputeSHA1(std::string_view text);

private:
    std::string pendingDAT, cachedSHA1;
};

} // namespace Quarrow::Vexa
