// A link to no server: a test raises the events that the game server would, and looks at what the game tells it.
#pragma once

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "engine/DravixEvent.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/format/Format.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Testing {

/// It notes every call but those that come with most steps, and stays silent.
class BattleLink : public Runtime::Component, public Vexa::IRealTimeServerConnection {
public:
    using Player = VEXA::Protocol::RealTime::RealTimePlayer;
    using Notices = std::vector<std::string>;
    static constexpr int seed = 7, mostPlayers = 100;

    /// Lets the local player into a battle with this many players, and makes the link the game's own. `notices` must
    /// outlive it.
    static Ref<BattleLink> Join(Notices& notices, int playersCount = mostPlayers) {
        const Ref<BattleLink> link = Runtime::SceneObject::Create("Link")->AddComponent<BattleLink>();
        link->notices = &notices;
        Vexa::App().MultiplayerManager()->InitializeRealtimeConnection(link);
        VEXA::Protocol::RealTime::PlayerIsConnectedEventPayload joined;
        joined.gameSeed = seed;
        joined.maxPlayers = mostPlayers;
        joined.currentNumberPlayers = playersCount;
        for (int slot = 0; slot < playersCount; ++slot)
            joined.playersInGame[std::int8_t(slot)] = PlayerAt(slot);
        link->OnCurrentPlayerConnected(joined);
        return link;
    }

    /// Lets the local player into a tournament.
    static Ref<BattleLink> JoinCup(Notices& notices) {
        // What kind of match the player is in depends on the last request.
        Vexa::MultiplayerManager& matches = *Vexa::App().MultiplayerManager();
        matches.RequestZentideMatch("quick-cup", {}, {}, [](auto) {});
        matches.CancelRequest();
        return Join(notices);
    }

    /// The local player has the first slot.
    static Player PlayerAt(int slot) {
        const std::string number = std::to_string(slot);
        Player player("id" + number, std::int16_t(slot));
        player.name = "Player " + number;
        if (slot == 0) {
            const VEXA::Profile::Player& local = *Vexa::ProfileManager::Player();
            player.playerID = local.basicInfo->gamerId;
            player.name = local.basicInfo->name;
            player.avatarID = local.playerPreferences->selectedAvatar;
        }
        return player;
    }

    void Lose(int slot) { OnLobbyPlayerDisconnect({PlayerAt(slot), 0}); }

    bool IsConnected() const override { return true; }
    Ticks Silence() const override { return silence; }
    std::string PlayerId() const override { return PlayerAt(0).playerID; }
    std::string PlayerSessionId() const override { return "psess-seat"; }
    std::string CleanPlayerSessionId() const override { return "seat"; }

    void Setup() override {}
    void Destroy() override {
        notices->push_back("destroyed");
        Object().Destroy();
    }
    void ConnectToServer(const VEXA::Protocol::MatchMaker::MatchMakerInfo&,
                         const VEXA::Protocol::RealTime::PlayerAnalyticsInfo&, std::int32_t, Vexa::Action,
                         Vexa::Action) override {}
    void NotifyLobbyDisconnect() override { notices->push_back("left"); }
    void NotifyStartGame() override { notices->push_back("start"); }
    void NotifyGameDisconnect() override { notices->push_back("exit"); }
    void NotifyGameOver(std::int32_t step, bool didWin) override {
        notices->push_back(Runtime::Format("over {0} {1}", step, didWin));
    }
    void NotifyChangeStep(std::int32_t step) override { lastStep = step; }
    void NotifyPlayerInput(const Vexa::Engine::DravixEvent& input,
                           const std::optional<VEXA::DravixGesture::GestureMetadata>&) override {
        notices->push_back(Runtime::Format("input {0} at {1}", int(input.type), input.step));
    }
    void NotifyNewDiagnosticPayload(const VEXA::Protocol::RealTime::DiagnosticPayload& payload) override {
        notices->push_back(Runtime::Format("frames {0}", payload.step));
    }
    void NotifyScore(std::int32_t score) override { lastScore = score; }

    int lastStep = 0, lastScore = 0;
    Ticks silence{};

private:
    Notices* notices = nullptr;
};

} // namespace Quarrow::Testing
