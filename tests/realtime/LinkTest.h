// A link to a game server whose transport ends in the test, in place of a network.
#pragma once

#include "app/profile/ProfileManager.h"
#include "protocol/Encodings.h"
#include "realtime/connection/GameLiftConnection.h"
#include "realtime/debug/ReplayManagers.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"

#include <deque>

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

/// What one connection has sent, and what it will receive at its next poll.
struct Wire {
    struct Ending {
        LibraryDisconnectedReason reason;
        std::string details;
    };
    std::vector<ClientMessage> sent;
    std::deque<std::variant<ServerMessage, std::string, Ending>> arriving; // a text stands for the bytes of a message
};

class WireLibrary : public IConnectionLibrary {
public:
    WireLibrary(std::shared_ptr<Wire> wire, TCPConnectivityTracker& tracker)
        : wire(std::move(wire)), tracker(tracker) {}

    void Connect(const std::string&, std::int32_t) override {}
    void Send(std::string buffer) override {
        if (wire)
            wire->sent.push_back(VEXA::Decode<ClientMessage>(VEXA::Encoding::Compact, buffer));
    }
    void Dispose() override { wire = nullptr; }
    bool IsConnected() const override { return wire != nullptr; }
    float DestroyDelay() const override { return 0.5f; }
    std::string AnalyticsDetails() const override { return "a wire"; }
    void PollEvents() override {
        while (wire && !wire->arriving.empty()) {
            const auto next = std::move(wire->arriving.front());
            wire->arriving.pop_front();
            tracker.ResetTimestamps();
            if (const auto* ending = std::get_if<Wire::Ending>(&next))
                OnPeerDisconnect(ending->reason, ending->details);
            else if (const auto* message = std::get_if<ServerMessage>(&next))
                OnMessageReceivedEvent(VEXA::Encode(VEXA::Encoding::Compact, *message));
            else
                OnMessageReceivedEvent(std::get<std::string>(next));
        }
    }

private:
    std::shared_ptr<Wire> wire;
    TCPConnectivityTracker& tracker;
};

class LinkOnWires : public GameLiftConnection {
public:
    /// One for each connection, the present one last.
    std::vector<std::shared_ptr<Wire>> wires;

private:
    std::unique_ptr<IConnectionLibrary> CreateConnectionLibrary(TCPConnectivityTracker& tracker) override {
        wires.push_back(std::make_shared<Wire>());
        return std::make_unique<WireLibrary>(wires.back(), tracker);
    }
};

/// Runs without managers and screens, so that hundreds of games take seconds.
class LinkTest : public Testing::GameTest {
public:
    void SetUp() override {
        Testing::LoadConfig(*this);
        SceneObject::Create("App")->AddComponent<ReplayAppManager>();
        Profile::Player player;
        player.basicInfo.emplace().gamerId = "tess";
        player.basicInfo->name = "Tess";
        player.playerPreferences.emplace().selectedTheme = "Base";
        player.zentideInfo.emplace();
        ProfileManager::Instance().ApplyUpdate(player);
    }

    /// A new link that has just begun to connect, in place of the last one.
    void Connect(Action onFailure = {}) {
        if (link)
            link->Object().Destroy();
        link = SceneObject::Create("RealtimeServer")->AddComponent<LinkOnWires>();
        link->Setup();
        link->ConnectToServer({"", "192.0.2.1", 7000, "arn/fleet/match-1", "psess-secret"}, PlayerAnalyticsInfo("play"),
                              reconnectTimeoutMs, {}, std::move(onFailure));
    }

    void Wait(double seconds) {
        for (double passed = 0; passed < seconds - 0.01; passed += 0.1)
            Frame(0.1);
    }

    Wire& CurrentWire() const { return *link->wires.back(); }
    /// The server's next words. The link hears them in the next frame.
    ServerMessage& Say(ServerEventType type) const {
        CurrentWire().arriving.push_back(ServerMessage(type, Config::DateTimeUTC(0)));
        return std::get<ServerMessage>(CurrentWire().arriving.back());
    }
    void LetIn() const { Say(ServerEventType::PlayerIsConnected).playerIsConnectedEventPayload = {1, 100, 1, {}, 42}; }
    void CountDownToGame(int milliseconds = 3000) const {
        Say(ServerEventType::GameCountdown).gameCountdownEventPayload = {milliseconds, {}};
    }
    void TakeBack(bool isGameStarted = true) const {
        Say(ServerEventType::PlayerIsReconnected).playerIsReconnectedPayload.emplace(isGameStarted);
    }
    void Refuse(RealTimeErrorReason reason) const { Say(ServerEventType::Pong).error.emplace(reason, "no"); }
    void Cut(LibraryDisconnectedReason reason = {}, std::string details = {}) const {
        CurrentWire().arriving.push_back(Wire::Ending{reason, std::move(details)});
    }

    static constexpr int reconnectTimeoutMs = 15000;
    Ref<LinkOnWires> link;
};

} // namespace Quarrow::Vexa
