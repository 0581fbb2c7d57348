/*
 * Builds the headers of a call, and checks values that the backend sends for use in later ones.
 * MakeRequestHeaders authorizes in one of two ways: with the stored token, or with the live
 * session, to which it adds the revision of the profile and the version of the configuration.
 * contentTypes serves both directions, because its indexes are the values of the encodings.
 */
#include "backend/requests/BackendHeaders.h"

#include "app/core/VexaException.h"
#include "app/profile/LocalizationManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/device/Codes.h"

namespace Quarrow::Vexa {

namespace {

/// In the order of the encodings.
constexpr std::array contentTypes{"application/x-thrift-tiny", "application/x-thrift", "application/json"};

/// What common servers take in one header line.
constexpr std::size_t mostHeaderBytes = 8000;

void AddStoredToken(WebHeaders& headers) {
    // Without a fit token the call goes out with no Authorization instead of failing.
    if (const std::string token = ThriftServer::GetCachedSessionToken(); !token.empty() && FitsInHeader(token))
        headers[BackendHeader::Authorization] = "Bearer " + token;
}

void AddSession(WebHeaders& headers, const std::optional<Session>& session) {
    const Profile::Player* player = ProfileManager::Player();
    // basicInfo is required as well, because its revision is sent below.
    if (!session || !player || !player->basicInfo)
        throw VexaException("The call needs a player who is signed in");
    headers[BackendHeader::Authorization] = "Bearer " + session->sessionToken;
    headers["X-VORN-PROFILE-REVISION"] = std::to_string(player->basicInfo->revision);
    headers["X-VORN-CONFIG-VERSION"] = std::to_string(ConfigManager::Version());
}

} // namespace

WebHeaders MakeRequestHeaders(const BackendRequest& request, const std::optional<Session>& session,
                              const std::string& cookie) {
    const char* contentType = contentTypes.at(static_cast<std::size_t>(request.protocol));
    WebHeaders headers{{"RequestID", NewGuid()},
                       {"Client-Version", AppInfo::Version()},
                       {"Client-Build", AppInfo::BuildNumber()},
                       {"X-VORN-LANG", LocalizationManager::ActiveLanguage()},
                       {"Client-Platform", "Android"},
                       {BackendHeader::ContentType, contentType},
                       {"Accept", contentType}};
    if (!cookie.empty())
        headers[BackendHeader::Cookie] = cookie;
    if (request.authing || request.skipBearerVersionHeaders)
        AddStoredToken(headers);
    else
        AddSession(headers, session);
    return headers;
}

VEXA::Encoding EncodingOf(std::string_view contentType) {
    // The whole text must match, so an empty type throws too.
    const auto found = std::ranges::find(contentTypes, contentType);
    if (found == contentTypes.end())
        throw VexaException("Unknown Content-Type: " + std::string(contentType));
    return static_cast<VEXA::Encoding>(found - contentTypes.begin());
}

bool FitsInHeader(std::string_view value) {
    // The byte is unsigned because a signed char would make bytes from 0x80 on negative, and UTF-8
    // text would be refused as control characters. 8000 bytes still fit, 8001 don't.
    return value.size() <= mostHeaderBytes
           && std::ranges::none_of(value, [](unsigned char byte) { return byte < ' ' || byte == 0x7f; });
}

std::string NextCookie(std::string cookie, std::string_view setCookie) {
    // The backend withdraws the cookie this way. The empty result then keeps the header out of
    // later calls.
    if (setCookie.find("MAX-AGE=0", 1) != std::string_view::npos)
        return {};
    // "id=7; PATH=/" gives "id=7". Without a semicolon substr takes the whole value, the sizes
    // below are equal, and the old cookie stays.
    const std::string_view offered = setCookie.substr(0, setCookie.find(';'));
    const bool hasAttributes = offered.size() < setCookie.size();
    return hasAttributes && !offered.empty() && FitsInHeader(offered) ? std::string(offered) : cookie;
}

} // namespace Quarrow::Vexa
