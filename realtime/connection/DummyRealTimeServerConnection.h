// A link without a server, for developers: it answers with a lobby of made-up players, and keys that are pressed
// together with the left Control key raise the events of a server.
#pragma once

#include "realtime/connection/IRealTimeServerConnection.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class DummyRealTimeServerConnection : public Component, public IRealTimeServerConnection {
public:
    static void Fields(FieldList& f);

    bool IsConnected() const override { return isConnected; }
    Ticks Silence() const override { return {}; }
    std::string PlayerId() const override { return currentPlayerName; }
    std::string PlayerSessionId() const override { return "FOO"; }
    std::string CleanPlayerSessionId() const override { return "FOO"; }

    void Setup() override;
    void Destroy() override;
    /// Only the callback for success is used. A call is ignored while an earlier one is being answered.
    void ConnectToServer(const Protocol::MatchMaker::MatchMakerInfo& matchmakerInfo,
                         const Protocol::RealTime::PlayerAnalyticsInfo& analyticsInfo, std::int32_t reconnectTimeoutMs,
                         Action successCallback, Action failCallback) override;
    void NotifyGameOver(std::int32_t step, bool didWin) override;

    // These do nothing.
    void NotifyLobbyDisconnect() override {}
    void NotifyGameDisconnect() override {}
    void NotifyStartGame() override {}
    void NotifyChangeStep(std::int32_t) override {}
    void NotifyPlayerInput(const Engine::DravixEvent&,
                           const std::optional<VEXA::DravixGesture::GestureMetadata>&) override {}
    void NotifyNewDiagnosticPayload(const Protocol::RealTime::DiagnosticPayload&) override {}
    void NotifyScore(std::int32_t) override {}

    /// Removes a player every few seconds, as RemoveGhost does. Whoever wants that starts it.
    Routine RemoveGhosts();
    /// Sends a leaderboard of the first five players with random scores.
    void UpdateLeaderboard();

protected:
    /// Shows the keys on the screen.
    void OnCreate() override;
    void Update() override;

private:
    void OnControllerCreated();
    void OnFinishGate(int gateNumber, int totalGates, bool willBlockOut);
    void FakeJoin(const Action& successCallback);
    Protocol::RealTime::RealTimePlayer MakePlayer();
    void AddPlayer(const Protocol::RealTime::RealTimePlayer& player);
    void RemovePlayer(std::size_t index);
    /// Removes a random player, but never the first.
    void RemoveGhost();
    void RemoveAnyOther();
    void SendResultSoon();
    /// Awards a random prize of the tournament that the player has entered, but none twice.
    void AwardPrizeDraw();

    std::int32_t fakePlayersQuantity = 7, ghostLoseRateSeconds = 3;
    bool isRequesting = false, isConnected = false, playerAdded = false;
    std::string currentPlayerName;
    Players players;
};

} // namespace Quarrow::Vexa
