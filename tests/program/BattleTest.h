// A test of the whole game in battles against the server's bots, over real sockets. It records the player's games, and
// how the server replays them.
#pragma once

#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "server/links/GameServer.h"
#include "tests/support/game/GameRecord.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {

class BattleTest : public Testing::GameTest {
protected:
    using Words = std::vector<std::string>;

    static constexpr auto home = "UIGameSelectionView", lobby = "UILobbyView", hud = "UIMultiplayerGameView",
                          victory = "UIVantorVictoryPopupView", blockout = "UIVantorBlockoutPopupView";
    static constexpr double longFrame = 0.1;

    explicit BattleTest(int bots = 99) : Testing::GameTest({480, 1038}, {}, bots) {}

    void SetUp() override {
        server.WatchReplays([this](const std::string&, Engine::DravixEngine& engine) { replay.emplace(engine); });
        StartAtHome();
    }

    void TearDown() override {
        Settle(); // until then, the server may write into the record
        replay.reset();
        Testing::GameTest::TearDown();
    }

    static bool IsPlaying() { return App().MinigameManager()->IsPlayerPlaying(); }

    /// Plays in long frames, which take less time.
    void PlayLong(const std::function<bool()>& condition, double frame = longFrame) {
        for (double played = 0; !condition() && played < 600; played += frame)
            Frame(frame);
        ASSERT_TRUE(condition());
    }

    void EnterLobby() {
        PlayUntilShown(home);
        Press("Battle");
        PlayUntilShown(lobby);
    }
    /// The engine is new.
    Engine::DravixEngine& AwaitStart() {
        PlayLong(IsPlaying, 0.25);
        Engine::DravixEngine& engine = App().MinigameManager()->MainPlayerEngine();
        game.emplace(engine);
        return engine;
    }
    /// Right after AwaitStart. The player places each piece at once, and so outlasts every bot.
    void PlayToTheEnd(bool givesUp = false) {
        Engine::ScriptedPlayer player(App().MinigameManager()->MainPlayerEngine());
        player.givesUp = givesUp;
        PlayLong([&] {
            for (int inputs = 0; inputs < 12; ++inputs)
                player.Act();
            return !IsPlaying();
        });
    }
    /// The place in the battle, the points in the season, and the place there.
    Words ReadResult(std::string_view popup) {
        PlayUntilShown(popup);
        Play(4);
        const Words texts = Texts();
        return {texts.at(3), texts.at(texts.size() - 4), texts.at(texts.size() - 2)};
    }

    std::optional<Testing::GameRecord> game, replay; // of the last battle
};

} // namespace Quarrow::Vexa
