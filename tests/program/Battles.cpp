// Whole battles over real sockets: from home through the lobby to the result, and back.
#include "engine/driver/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "runtime/device/TcpSocket.h"
#include "server/battle/GameServer.h"
#include "tests/support/game/GameRecord.h"
#include "tests/support/game/GameTest.h"

#include <random>
#include <set>

namespace Quarrow::Vexa {
namespace {

using Local::GameServer;
using Testing::GameRecord;
using Words = std::vector<std::string>;

class BattleTest : public Testing::GameTest {
protected:
    static constexpr auto home = "UIGameSelectionView", lobby = "UILobbyView", hud = "UIMultiplayerGameView",
                          victory = "UIVantorVictoryPopupView", blockout = "UIVantorBlockoutPopupView";
    static constexpr double longFrame = 0.1;

    explicit BattleTest(int bots = 99) : Testing::GameTest({480, 1038}, {}, bots) {}

    void SetUp() override {
        server.WatchReplays([this](const std::string&, Engine::DravixEngine& engine) { replay.emplace(engine); });
        StartAtHome();
    }

    static bool IsPlaying() { return App().MinigameManager()->IsPlayerPlaying(); }

    void PlayLong(const std::function<bool()>& condition, double mostSeconds = 300) {
        for (double played = 0; !condition() && played < mostSeconds; played += longFrame)
            Frame(longFrame);
        ASSERT_TRUE(condition());
    }

    void EnterLobby() {
        PlayUntilShown(home);
        Press("Battle");
        PlayUntilShown(lobby);
    }
    /// The engine is new.
    Engine::DravixEngine& AwaitStart() {
        PlayLong(IsPlaying);
        Engine::DravixEngine& engine = App().MinigameManager()->MainPlayerEngine();
        game.emplace(engine);
        return engine;
    }
    /// Right after AwaitStart.
    void PlayToTheEnd(bool givesUp = false) {
        Engine::ScriptedPlayer player(App().MinigameManager()->MainPlayerEngine());
        player.givesUp = givesUp;
        PlayLong([&] { return player.Act(), !IsPlaying(); });
    }
    /// The place in the battle, the points in the season, and the place there.
    Words ReadResult(std::string_view popup) {
        PlayUntilShown(popup);
        Play(4);
        const Words texts = Texts();
        return {texts.at(3), texts.at(5), texts.at(7)};
    }

    std::optional<GameRecord> game, replay;
};

TEST_F(BattleTest, OneIsLostAndOneIsWonAndTheSeasonCountsBoth) {
    server.AddPlayer("Ada", 50);
    const auto seasonCard = [this] {
        PlayUntilShown(home);
        const Words texts = Texts();
        const auto own = std::ranges::find(texts, "You");
        return Words(own - 1, own + 2);
    };
    EnterLobby();
    AwaitStart();
    while (IsPlaying())
        keyboard.Press(Key::Space);
    EXPECT_EQ(ReadResult(blockout), (Words{"100", "1", "Place 2"}));
    EXPECT_EQ(game->moments, replay->moments);
    Press("Done");
    EXPECT_EQ(seasonCard(), (Words{"2", "You", "1"}));

    EnterLobby();
    AwaitStart();
    PlayToTheEnd();
    EXPECT_EQ(ReadResult(victory), (Words{"1", "101", "Place 1"}));
    // The server doesn't wait for what the winner does until the verdict arrives.
    ASSERT_NEAR(double(game->moments.size()), double(replay->moments.size()), 3);
    game->moments.resize(replay->moments.size());
    EXPECT_EQ(game->moments, replay->moments);
    Press("Done");
    EXPECT_EQ(seasonCard(), (Words{"1", "You", "101"}));
}

TEST_F(BattleTest, AHundredBrokenLinksCostNothing) {
    std::mt19937 random(1);
    const auto draw = [&](int from, int to) { return std::uniform_int_distribution(from, to)(random); };
    GameServer& wire = server.GameServer();
    std::optional<Engine::ScriptedPlayer> player;
    std::set<int> links; // by the client's ports
    const auto play = [&](int frames) {
        for (; frames > 0; --frames) {
            if (player)
                player->Act();
            Frame(longFrame);
            for (const auto& [port, traffic] : TcpSocket::OpenConnections())
                links.insert(port);
        }
    };
    const auto breakLink = [&] {
        using enum GameServer::Direction;
        if (const int way = draw(0, 9); way > 2) {
            wire.CutLinksAfter(std::size_t(draw(1, 300)), way > 6 ? FromClients : ToClients);
        } else if (way > 0) {
            wire.CutLinks();
        } else { // with so much to be sent again that the next one breaks before the end
            wire.SetMuted(true);
            play(30);
            wire.CutLinks();
            wire.SetMuted(false);
            play(3);
            wire.CutLinks();
        }
    };

    EnterLobby();
    while (!IsPlaying()) {
        breakLink();
        play(draw(1, 9));
    }
    EXPECT_GT(links.size(), 5u);
    player.emplace(AwaitStart());
    while (links.size() < 95) {
        breakLink();
        play(draw(1, 9));
    }
    player->givesUp = true;
    while (IsPlaying()) { // with the last input while the link is being restored
        wire.CutLinks();
        Frame(longFrame);
        play(1);
    }
    EXPECT_GT(links.size(), 100u);
    EXPECT_NE(ReadResult(blockout).at(0), "0");
    EXPECT_EQ(game->moments, replay->moments);
}

struct Fault {
    const char* what;
    Action strikes, heals;
};

class FaultTest : public BattleTest {
protected:
    FaultTest() : BattleTest(9) {}

    using Reason = Protocol::RealTime::RealTimeErrorReason;

    void EnterCountdown() {
        EnterLobby();
        PlayLong([this] { return Views() == Words{hud}; });
    }
    void EnterPlay() {
        EnterLobby();
        AwaitStart();
        Frame(longFrame);
    }
    /// Until the rules are back, the server can't store a result.
    void AwaitVerdict(bool givesUp) {
        EnterLobby();
        AwaitStart();
        SetBattleRules("gone");
        PlayToTheEnd(givesUp);
        PlayUntilShown(givesUp ? blockout : victory);
    }
    void SetBattleRules(const std::string& id) {
        server.ChangeConfig([id](Config::Data& data) { data.settings->defaultDravixDataVantor = id; });
    }

    /// Closes every popup that tells of the fault.
    void ExpectToBeToldAndComeHome(const std::string& text) {
        const auto isTold = [this] { return Views().back() == "UIGenericPopupView"; };
        PlayLong(isTold, 40);
        PlayUntilShown("UIGenericPopupView");
        EXPECT_EQ(Texts().at(1), text);
        while (isTold()) {
            Press(Texts().back());
            Play(1);
        }
        PlayLong([this] { return Views() == Words{home}; }, 5);
    }

    static constexpr auto searchFailed = "Something went wrong", linkLost = "Check your internet and try again.";
};

TEST_F(FaultTest, EveryRefusalIsToldAndLeadsHome) {
    const Action entrances[] = {[this] { EnterLobby(); }, [this] { EnterCountdown(); }, [this] { EnterPlay(); }};
    for (int reason = 0; reason < 8; ++reason) {
        SCOPED_TRACE(reason);
        server.RefusePlayers(Reason(reason));
        Press("Battle");
        ExpectToBeToldAndComeHome(searchFailed);
        server.RefusePlayers({});

        entrances[reason % 3]();
        server.RefusePlayers(Reason(reason));
        server.GameServer().CutLinks();
        ExpectToBeToldAndComeHome(linkLost);
        server.RefusePlayers({});
    }
    EnterPlay();
}

TEST_F(FaultTest, AWinnerWhoLosesTheLinkStillGetsTheResult) {
    AwaitVerdict(false);
    server.GameServer().CutLinks();
    Play(1);
    SetBattleRules("battle");
    EXPECT_EQ(ReadResult(victory), (Words{"1", "10", "Place 1"}));
}

TEST_F(FaultTest, AServerThatDiesOrFallsSilentIsToldAndLeadsHome) {
    GameServer& links = server.GameServer();
    const Fault faults[] = {{"dies",
                             [&] {
                                 server.SetListening(false);
                                 links.CutLinks();
                             },
                             [&] { server.SetListening(true); }},
                            {"falls silent", [&] { links.SetMuted(true); }, [&] { links.SetMuted(false); }}};
    const std::pair<const char*, Action> moments[] = {{"in the lobby", [this] { EnterLobby(); }},
                                                      {"in the countdown", [this] { EnterCountdown(); }},
                                                      {"in the game", [this] { EnterPlay(); }},
                                                      {"before the result", [this] { AwaitVerdict(true); }}};
    for (const Fault& fault : faults)
        for (const auto& [when, enter] : moments) {
            SCOPED_TRACE(std::string(fault.what) + " " + when);
            enter();
            fault.strikes();
            ExpectToBeToldAndComeHome(linkLost);
            fault.heals();
            SetBattleRules("battle");
        }

    links.SetListening(false); // the search still finds a seat
    Press("Battle");
    ExpectToBeToldAndComeHome(searchFailed);
    links.SetListening(true);
    links.SetMuted(true);
    Press("Battle");
    ExpectToBeToldAndComeHome(searchFailed);
    links.SetMuted(false);
    EnterPlay();
}

} // namespace
} // namespace Quarrow::Vexa
