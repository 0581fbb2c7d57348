// The developers' log of the link to a game server: its traffic, its troubles, and what the player was told of them.
#pragma once

#include <string>

namespace VEXA::Protocol::RealTime {
struct ClientMessage;
struct ServerMessage;
} // namespace VEXA::Protocol::RealTime

namespace Quarrow::Vexa {

/// Writes through L. `analyticsDetails` describes the connection.
class RealtimeConnectionLogUtils {
public:
    static void LogSend(const VEXA::Protocol::RealTime::ClientMessage& clientMessage,
                        const std::string& analyticsDetails);
    static void LogReceive(const VEXA::Protocol::RealTime::ServerMessage& serverMessage,
                           const std::string& analyticsDetails);
    static void LogDisconnect(const std::string& label, const std::string& analyticsDetails);
    static void LogReconnect(const std::string& label, const std::string& analyticsDetails);
    static void LogError(const std::string& label, const std::string& details);
    static void LogErrorPopup(const std::string& label, const std::string& details);
};

} // namespace Quarrow::Vexa
