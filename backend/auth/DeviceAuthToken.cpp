/*
 * Finds, makes and stores the device's token, with a copy in memory for when the Host can't store
 * it. GenerateDAT only sets a token aside; PersistPendingAuthToken makes it the device's own, and
 * CachedDAT looks first in the Host, then in that copy.
 */
#include "backend/auth/DeviceAuthToken.h"

#include "app/core/Singleton.h"
#include "base/Base64.h"
#include "runtime/device/Codes.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

namespace {

/// Outlasts a restart, which would otherwise begin a new account on a device that keeps nothing.
struct UnkeptDeviceToken : Singleton<UnkeptDeviceToken> {
    std::string token;
};

} // namespace

std::string DeviceAuthToken::CachedDAT() {
    std::string token = Host::Current().DeviceToken();
    if (!IsGuid(token))
        token = UnkeptDeviceToken::Instance().token;
    if (!token.empty())
        cachedSHA1 = ComputeSHA1(token);
    return token;
}

const std::string& DeviceAuthToken::GenerateDAT() {
    if (!HasPendingToken())
        pendingDAT = NewGuid();
    return pendingDAT;
}

void DeviceAuthToken::PersistPendingAuthToken() {
    if (!HasPendingToken())
        return;
    const std::string token = std::exchange(pendingDAT, {});
    // A successful store clears the copy in memory, so an outdated token can't turn up if the
    // Host's is damaged later.
    UnkeptDeviceToken::Instance().token = Host::Current().StoreDeviceToken(token) ? "" : token;
    cachedSHA1 = ComputeSHA1(token);
}

void DeviceAuthToken::ResetAuthToken() {
    Host::Current().DeleteDeviceToken();
    UnkeptDeviceToken::Instance().token.clear();
    cachedSHA1.clear();
}

std::string DeviceAuthToken::ComputeSHA1(std::string_view text) {
    return text.empty() ? "" : ToBase64(Sha1(text));
}

} // namespace Quarrow::Vexa
