// The link to a game server over TCP.
#pragma once

#include "realtime/connection/IRealTimeServerConnection.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class GameLiftConnection : public Component, public IRealTimeServerConnection {
public:
    bool IsConnected() const override { return false; }
    std::string PlayerId() const override { return {}; }
    std::string PlayerSessionId() const override { return {}; }
    std::string CleanPlayerSessionId() const override { return {}; }
    void Setup() override {}
    void Destroy() override;
    void ConnectToServer(const Protocol::MatchMaker::MatchMakerInfo&, const Protocol::RealTime::PlayerAnalyticsInfo&,
                         std::int32_t, Action, Action failCallback) override;
    void NotifyLobbyDisconnect() override {}
    void NotifyGameDisconnect() override {}
    void NotifyGameOver(std::int32_t, bool) override {}
    void NotifyStartGame() override {}
    void NotifyChangeStep(std::int32_t) override {}
    void NotifyPlayerInput(const Engine::DravixEvent&,
                           const std::optional<VEXA::DravixGesture::GestureMetadata>&) override {}
    void NotifyNewDiagnosticPayload(const Protocol::RealTime::DiagnosticPayload&) override {}
    void NotifyScore(std::int32_t) override {}
};

} // namespace Quarrow::Vexa
