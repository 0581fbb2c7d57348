// An HTTP request and its reply, as plain values.
#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Quarrow::Local {

struct IgnoringCase {
    bool operator()(const std::string& a, const std::string& b) const;
};
using Headers = std::map<std::string, std::string, IgnoringCase>;

inline constexpr std::string_view CallsPath = "/api/";
// The paths of requests that aren't calls of the backend.
inline constexpr std::string_view ChannelsPath = "/channels/"; // followed by a channel and a cursor
inline constexpr char ConfigPath[] = "/config.bin";
inline constexpr std::string_view FeedsPath = "/videos/"; // followed by the name of a feed or of a video file
inline constexpr char CollectorPath[] = "/collect";
inline constexpr char AttributionPath[] = "/attribution";
/// The help desk stands among the calls, though its requests and replies are JSON.
inline constexpr char HelpDeskPath[] = "v2/requests.json";

struct Request {
    std::string method;
    /// The path without the query. For a call it is the part after "/api/", such as "player/poll". All other paths
    /// begin with "/".
    std::string path;
    Headers headers{};
    std::string body{};
    std::map<std::string, std::string> query{}; // decoded

    bool IsCall() const { return !path.starts_with('/'); }
    /// The value of the header, or empty if it is missing.
    std::string Header(const std::string& name) const;
};

struct Reply {
    int status = 200;
    Headers headers{};
    std::string body{};
    bool isCutOff = false; // the connection ends after half of the body
};

/// Converts the part of a URL after its origin to a Request::path.
std::string PathOf(std::string_view target);
Reply TextReply(int status, std::string text);

} // namespace Quarrow::Local
