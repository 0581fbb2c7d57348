/*
 * Turns events of the real-time connection into single lines of text. Nearly all of them pass
 * through Write, which adds the player's id and the connection's details in brackets and files the
 * line under one group of L. LogError is the exception and goes straight to L's own error call.
 * The class keeps no state, and the player is looked up anew for each line.
 */
#include "app/log/RealtimeConnectionLogUtils.h"

#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "protocol/protocol_realtime.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

namespace {

// Gives "none" as long as there is no player or the player has no basicInfo, so lines can be
// logged before a profile is there.
std::string GetGamerId() {
    const Profile::Player* player = ProfileManager::Player();
    return player && player->basicInfo ? player->basicInfo->gamerId : "none";
}

std::string GetAnalyticsDetails(const std::string& analyticsDetails) {
    return analyticsDetails.empty() ? "none" : analyticsDetails;
}

// The text "Connects again: lobby" for player g7 with the details "wifi" becomes "Connects again:
// lobby (g7, wifi)".
void Write(const std::string& text, const std::string& analyticsDetails) {
    L::Group("RealTimeConnection", Format("{0} ({1}, {2})", text, GetGamerId(), GetAnalyticsDetails(analyticsDetails)));
}

} // namespace

// A message may carry several payloads, and each gets its own line through the overload below. A
// message without payloads leaves no trace in the log.
void RealtimeConnectionLogUtils::LogSend(const ClientMessage& clientMessage, const std::string& analyticsDetails) {
    for (const ClientMessagePayload& payload : clientMessage.messages)
        LogSend(payload, analyticsDetails);
}

void RealtimeConnectionLogUtils::LogSend(const ClientMessagePayload& clientMessagePayload,
                                         const std::string& analyticsDetails) {
    // Checked before Format runs, so that no text is built for each payload while the log is off.
    if (L::Enabled())
        Write(Format("Sends {0} {1}", VEXA::NameOf(clientMessagePayload.eventType), clientMessagePayload.payloadId),
              analyticsDetails);
}

void RealtimeConnectionLogUtils::LogReceive(const ServerMessage& serverMessage, const std::string& analyticsDetails) {
    if (L::Enabled())
        Write("Receives " + VEXA::NameOf(serverMessage.eventType), analyticsDetails);
}

void RealtimeConnectionLogUtils::LogDisconnect(const std::string& label, const std::string& analyticsDetails) {
    Write("Loses the server: " + label, analyticsDetails);
}

void RealtimeConnectionLogUtils::LogReconnect(const std::string& label, const std::string& analyticsDetails) {
    Write("Connects again: " + label, analyticsDetails);
}

// Bypasses Write, so neither the player's id nor a bracket is added. Whatever should identify the
// connection has to be in the details.
void RealtimeConnectionLogUtils::LogError(const std::string& label, const std::string& details) {
    L::ErrorRealTimeConnection(label + " " + details);
}

// The details are part of the text here and don't describe the connection, so they stand before
// the bracket.
void RealtimeConnectionLogUtils::LogErrorPopup(const std::string& label, const std::string& details) {
    Write("Popup: " + label + ", " + details, "");
}

void RealtimeConnectionLogUtils::LogResendUpdate(std::int32_t changeCount, std::int32_t listCount,
                                                 std::int64_t payloadId, const std::string& label,
                                                 const std::string& analyticsDetails) {
    // The numbers appear in another order than the parameters: changeCount 3, listCount 5 and
    // payloadId 42 with the label "Resends" give "Resends 3 inputs up to 42, and 5 wait for their
    // receipt".
    if (L::Enabled())
        Write(Format("{0} {1} inputs up to {2}, and {3} wait for their receipt", label, changeCount, payloadId,
                     listCount),
              analyticsDetails);
}

void RealtimeConnectionLogUtils::LogEnqueueDequeueMessagesFromSendCollection(const std::string& messageType,
                                                                             const std::string& messageHash,
                                                                             const std::string& analyticsDetails) {
    Write(messageType + " message " + messageHash, analyticsDetails);
}

// Logs how many bytes a call handled and for which message. The line holds no duration.
void RealtimeConnectionLogUtils::LogWriteTime(const std::string& method, const std::string& analyticsDetails,
                                              const std::string& messageHash, std::int32_t outMessageLength) {
    Write(Format("{0} of {1} bytes for message {2}", method, outMessageLength, messageHash), analyticsDetails);
}

} // namespace Quarrow::Vexa
