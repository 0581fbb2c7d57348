// The headers that the client and the backend exchange, and checks of their values.
#pragma once

#include "app/Names.h"
#include "backend/requests/BackendRequest.h"
#include "backend/requests/Session.h"
#include "runtime/device/WebRequest.h"

namespace Quarrow::Vexa {

namespace BackendHeader {
inline constexpr char Authorization[] = "Authorization", Cookie[] = "Cookie", SetCookie[] = "SET-COOKIE";
inline constexpr char ContentType[] = "Content-Type";
inline constexpr char Retry[] = "X-VORN-RETRY";
inline constexpr char Success[] = "X-VORN-SUCCESS";
inline constexpr char ConfigUrl[] = "X-VORN-CURRENT-CONFIG-URL", ConfigVersion[] = "X-VORN-CURRENT-CONFIG-VERSION";
inline constexpr char Time[] = "X-VORN-CURRENT-TIME", TimeTravel[] = "X-VORN-GLOBAL-TIME-TRAVEL";
} // namespace BackendHeader

/// Makes the headers that all attempts of a call share, with a new "RequestID". Throws when the call needs a session
/// and there is none.
WebHeaders MakeRequestHeaders(const BackendRequest& request, const std::optional<Session>& session,
                              const std::string& cookie);

/// Throws for a content type without an encoding.
VEXA::Encoding EncodingOf(std::string_view contentType);

/// Whether a token or cookie from the backend can be sent back in a header. An unfit one would make every later call
/// fail.
bool FitsInHeader(std::string_view value);

/// Returns the cookie to send from now on, after a reply with this value in "SET-COOKIE".
std::string NextCookie(std::string cookie, std::string_view setCookie);

} // namespace Quarrow::Vexa
