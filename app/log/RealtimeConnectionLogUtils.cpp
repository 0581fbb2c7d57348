#include "app/log/RealtimeConnectionLogUtils.h"

#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "protocol/protocol_realtime.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

namespace {

std::string GetGamerId() {
    const Profile::Player* player = ProfileManager::Player();
    return player && player->basicInfo ? player->basicInfo->gamerId : "none";
}

std::string GetAnalyticsDetails(const std::string& analyticsDetails) {
    return analyticsDetails.empty() ? "none" : analyticsDetails;
}

void Write(const std::string& text, const std::string& analyticsDetails) {
    L::Group("RealTimeConnection", Format("{0} ({1}, {2})", text, GetGamerId(), GetAnalyticsDetails(analyticsDetails)));
}

} // namespace

void RealtimeConnectionLogUtils::LogSend(const ClientMessage& clientMessage, const std::string& analyticsDetails) {
    if (!L::Enabled())
        return;
    std::string text = "Sends";
    for (const ClientMessagePayload& payload : clientMessage.messages)
        text += Format(" {0} {1}", VEXA::NameOf(payload.eventType), payload.payloadId);
    Write(text, analyticsDetails);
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

void RealtimeConnectionLogUtils::LogError(const std::string& label, const std::string& details) {
    L::ErrorRealTimeConnection(label + " " + details);
}

void RealtimeConnectionLogUtils::LogErrorPopup(const std::string& label, const std::string& details) {
    Write("Popup: " + label + ", " + details, "");
}

} // namespace Quarrow::Vexa
