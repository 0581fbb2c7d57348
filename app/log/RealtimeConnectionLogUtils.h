// The developers' log of the link to a game server: its traffic, its troubles, and what the player was told of them.
#pragma once

#include <cstdint>
#include <string>

namespace VEXA::Protocol::RealTime {
struct ClientMessage;
struct ClientMessagePayload;
struct ServerMessage;
} // namespace VEXA::Protocol::RealTime

namespace Quarrow::Vexa {

/// Writes through L. `analyticsDetails` describes the connection.
class RealtimeConnectionLogUtils {
public:
    static void LogSend(const VEXA::Protocol::RealTime::ClientMessage& clientMessage,
                        const std::string& analyticsDetails);
    static void LogSend(const VEXA::Protocol::RealTime::ClientMessagePayload& clientMessagePayload,
                        const std::string& analyticsDetails);
    static void LogReceive(const VEXA::Protocol::RealTime::ServerMessage& serverMessage,
                           const std::string& analyticsDetails);
    static void LogDisconnect(const std::string& label, const std::string& analyticsDetails);
    static void LogReconnect(const std::string& label, const std::string& analyticsDetails);
    static void LogError(const std::string& label, const std::string& details);
    static void LogErrorPopup(const std::string& label, const std::string& details);
    /// `changeCount` inputs up to `payloadId` were sent or acknowledged, and `listCount` still wait for the server's
    /// receipt.
    static void LogResendUpdate(std::int32_t changeCount, std::int32_t listCount, std::int64_t payloadId,
                                const std::string& label, const std::string& analyticsDetails);
    // What the transport does with the bytes of a message.
    static void LogEnqueueDequeueMessagesFromSendCollection(const std::string& messageType,
                                                            const std::string& messageHash,
                                                            const std::string& analyticsDetails);
    static void LogWriteTime(const std::string& method, const std::string& analyticsDetails,
                             const std::string& messageHash, std::int32_t outMessageLength);
};

} // namespace Quarrow::Vexa
