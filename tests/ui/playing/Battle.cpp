// A battle's playing screen, from the joined match to the way home. The game server is the test.
#include "app/errors/ErrorManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "engine/BattleEngine.h"
#include "engine/ScriptedPlayer.h"
#include "game/board/DravixHub.h"
#include "game/session/MinigameManager.h"
#include "protocol/config.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"
#include "tests/support/game/BattleLink.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/playing/UIMultiplayerGameController.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/battle/UIVantorVictoryPopupController.h"

namespace Quarrow::Vexa {
namespace {

using Testing::BattleLink;

// Plays whole battles against a link that the test holds in its hand: calling the link's events
// stands for messages from the server, and what the game tells the server is written into a list
// of notices. A battle runs from joining through the countdown and the play to a verdict, a result
// and the way home. The link has to be joined before the session starts, and going home has to
// leave neither a hub nor a connection behind. As the notices keep every input with its step, a
// battle can also be replayed and compared.
class BattleTest : public ScreenTest {
protected:
    static constexpr auto home = "UIGameSelectionView", hud = "UIMultiplayerGameView",
                          victory = "UIVantorVictoryPopupView", blockout = "UIVantorBlockoutPopupView",
                          question = "UILeaveBattlePopupView", error = "UIGenericPopupView";

    static MinigameManager& Session() { return *App().MinigameManager(); }
    // Works only while the battle's screen is the current one, so the tests wait for it after Join
    // before they look at it.
    static Ref<UIMultiplayerGameView> View() {
        return UI().GetCurrentUIController<UIMultiplayerGameController>()->View();
    }
    static std::string Label(std::string_view name) {
        return View()->Object().Find(name)->GetComponent<Text>()->Content();
    }
    static bool IsCountingDown() { return View()->Object().Find("Countdown")->IsActive(); }

    /// As the lobby does when the server starts the battle.
    void Join(float secondsToStart = 5) {
        // The app is started for the first battle only; later ones of the same test go on from its
        // home screen, with an empty list of notices.
        if (!AppManager::Instance())
            StartAtHome();
        PlayUntilOnly(home);
        notices.clear();
        // The link and the moment of the start have to be there first, because starting the
        // minigame without a match throws.
        link = BattleLink::Join(notices);
        link->OnBattleStart(secondsToStart);
        Session().StartMinigame(Config::GameMode::Vantor);
    }
    // Waits through the countdown. The engine belongs to this battle, so a test that goes home and
    // starts another has to take the new one.
    Engine::DravixEngine& StartBattle() {
        Join();
        PlayUntil([] { return Session().IsPlayerPlaying(); });
        return Session().MainPlayerEngine();
    }
    /// Presses the button of the last popup, and waits for the home screen.
    void GoHome(std::string_view button) {
        Press(button);
        // Hub and connection have to be gone already, before the home screen has come up.
        EXPECT_FALSE(Session().MainPlayerHub());
        EXPECT_FALSE(App().MultiplayerManager()->RealtimeServer());
        PlayUntilOnly(home);
    }
    int Count(std::string_view kind) const {
        return int(std::ranges::count_if(notices, [&](auto& notice) { return notice.starts_with(kind); }));
    }
    /// What the link was told, but for the player's inputs and the measurements.
    Words Notices() const {
        Words rest = notices;
        // Inputs and measurements depend on how long a test plays; what remains can be compared
        // exactly.
        std::erase_if(rest, [](auto& notice) { return notice.starts_with("input") || notice.starts_with("frames"); });
        return rest;
    }

    /// The board that the server's replay comes to, up to this step.
    std::string Replay(int lastStep) const {
        // The replay has the seed and the data of the battle, so equal inputs at equal steps have
        // to give an equal board.
        Engine::BattleEngine replay(1, BattleLink::seed, Session().DravixData(), Engine::DravixEngineOptions::None);
        const auto advanceTo = [&](int step) {
            while (replay.Step() < step)
                replay.AdvanceStep();
        };
        int input = 0, step = 0;
        // The notices lie in the order in which they were told, so the replay only ever moves
        // forward. For "input 3 at 120" it advances to step 120 and then applies event 3; other
        // notices don't match the pattern and are passed over.
        for (const std::string& notice : notices)
            if (std::sscanf(notice.c_str(), "input %d at %d", &input, &step) == 2) {
                advanceTo(step);
                replay.CurrentPlayer().Engine().ApplyEvent(Engine::DravixEventType(input));
            }
        // The board goes on changing after the last input, so the remaining steps count as well.
        advanceTo(lastStep);
        return replay.CurrentPlayer().Engine().GetBoardAsString();
    }

    // The link writes here, but the list belongs to the fixture, so "destroyed" can still be read
    // when the link has ended.
    BattleLink::Notices notices;
    Ref<BattleLink> link;
};

TEST_F(BattleTest, StartsAtTheServersMomentAndTellsTheServerEverything) {
    Join();
    // The same 5 s that Join gives the link by default, read before anything is played.
    const double start = Time::UnscaledNow() + 5;
    PlayUntilOnly(hud);
    const Words opened = host.TakeCalls();
    for (const char* call : {"OpenBotContext|VANTOR", "SetCorrelationId|seat", "SetBotParameter|dravix_id|battle"})
        EXPECT_TRUE(Has(opened, call)) << call;
    EXPECT_FALSE(Session().MainPlayerHub()->Object().Find("LevelTitle")->IsActive()) << "the score stands there";
    // The screen is open well before the countdown, which covers only the last part of the wait.
    EXPECT_FALSE(IsCountingDown());
    PlayUntil([] { return IsCountingDown(); });
    PlayUntil([] { return Session().IsPlayerPlaying(); });
    // Two frames of tolerance, as the start can be noticed only at a frame.
    EXPECT_NEAR(Time::UnscaledNow(), start, 2 * frameTime);
    Frames(2);
    EXPECT_FALSE(IsCountingDown());

    Engine::DravixEngine& engine = Session().MainPlayerEngine();
    Engine::ScriptedPlayer player(engine);
    // The comma lets the player act before each look at the score.
    PlayUntil([&] { return player.Act(), engine.CurrentScore() > 0; });
    EXPECT_EQ(link->lastScore, engine.CurrentScore());
    EXPECT_EQ(link->lastStep, engine.Step());
    Play(3);
    // One measurement for every 60 steps, which is one a second. The difference of 1 allows for
    // the second that has just begun: at step 200 the division gives 3, and 2 to 4 pass.
    EXPECT_NEAR(Count("frames"), engine.Step() / 60, 1);

    // From here the player lets the game end, so that the engine is over before any verdict has
    // come.
    player.givesUp = true;
    PlayUntil([&] { return player.Act(), engine.IsGameOver(); });
    Play(1);
    // The end is told once, with its step, and nothing else but inputs and measurements was told
    // in the whole battle.
    EXPECT_EQ(Notices(), Words{Format("over {0} False", engine.Step())});
    EXPECT_EQ(Replay(engine.Step()), engine.GetBoardAsString());
    EXPECT_EQ(Views(), Words{hud}) << "only the server decides";

    const auto tellsOfOthers = [] {
        return View()->Object().Find("OthersFinishing")->GetComponent<CanvasGroup>()->alpha > 0;
    };
    EXPECT_FALSE(tellsOfOthers()) << "it mostly decides within a second";
    // Three seconds after the end without a verdict, the player is told what he is waiting for;
    // the verdict takes that away again.
    Play(2);
    EXPECT_TRUE(tellsOfOthers());
    link->OnCurrentPlayerLose();
    Play(0.3);
    EXPECT_FALSE(tellsOfOthers());
}

TEST_F(BattleTest, AStallDoesNotHoldUpTheCountdown) {
    Join();
    PlayUntilOnly(hud);
    PlayUntil([] { return IsCountingDown(); });
    // A single frame of 1.5 s in the middle of the countdown. The start goes by the clock and not
    // by the number of frames, so the countdown must still come to its end and vanish.
    Frame(1.5);
    PlayUntil([] { return Session().IsPlayerPlaying(); });
    Frames(2);
    EXPECT_FALSE(IsCountingDown());
}

TEST_F(BattleTest, ShowsTheRankingAndWhoIsOut) {
    StartBattle();
    EXPECT_EQ(Label("PlayersLeft"), "100");
    // The slots 37 to 99 are 63 players, which leaves 37 of 100.
    for (int slot = 37; slot < 100; ++slot)
        link->Lose(slot);
    EXPECT_EQ(Label("PlayersLeft"), "37");

    const auto ranking = [&](const std::vector<std::pair<int, int>>& slotsAndRanks) {
        BattleLink::Players players;
        for (const auto& [slot, rank] : slotsAndRanks) {
            players.push_back(BattleLink::PlayerAt(slot));
            players.back().rank = rank;
            // Rank 1 gets 31,000 - 1,000 = 30,000, shown as "30.0k"; the 850 of rank 12 shows that
            // scores below a thousand aren't shortened.
            players.back().score = rank == 12 ? 850 : 31'000 - 1000 * rank;
        }
        link->OnBattleLeaderboardUpdate(players);
        Words shown;
        for (const Ref<SceneObject>& row : View()->Object().Find("List")->Children())
            if (row->IsActive())
                shown.push_back(row->Name() == "Gap" ? "..."
                                                     : row->Find("Number")->GetComponent<Text>()->Content()
                                                           + (row->Find("Leader")->IsActive() ? "*" : "") + " "
                                                           + row->Find("Face/Score")->GetComponent<Text>()->Content());
        return shown;
    };
    // The list has the first three and the player, who has slot 0. At rank 12 he stands below a
    // gap, and rank 4 is left out; among the first three he needs neither a gap nor a second row.
    EXPECT_EQ(ranking({{5, 1}, {6, 2}, {7, 3}, {8, 4}, {0, 12}}),
              (Words{"1* 30.0k", "2 29.0k", "3 28.0k", "...", "12 850"}));
    EXPECT_EQ(ranking({{5, 1}, {0, 2}, {6, 3}}), (Words{"1* 30.0k", "2 29.0k", "3 28.0k"}));
    EXPECT_EQ(ranking({{0, 1}, {5, 2}}), (Words{"1* 30.0k", "2 29.0k"}));

    link->OnReconnecting(true);
    EXPECT_TRUE(View()->Object().Find("Link/Restoring")->IsActive());
    EXPECT_FALSE(View()->Object().Find("LastPhase")->IsActive());
    // The last phase is announced when the engine enters it, whatever the state of the link.
    Session().MainPlayerEngine().GoVantor();
    Play(1.5);
    EXPECT_TRUE(View()->Object().Find("LastPhase")->IsActive());
}

TEST_F(BattleTest, ANoticeHidesNothingOnScreensOfAnyShape) {
    StartBattle();
    BattleLink::Player player = BattleLink::PlayerAt(5);
    // A short name, one of the widest letters, and one with characters outside the basic plane,
    // each on two upright screens and a wide one.
    for (const char* name : {"Noa", "WWWWWWWWWWWWWWWWWWWW", "\U0001F98A\U0001F98A Wolfgang \U0001F98A\U0001F98A"})
        for (const Vector2& size : {Vector2(480, 1038), Vector2(540, 960), Vector2(1280, 720)}) {
            Resize(size);
            player.name = name;
            View()->ShowPlayerDefeatedNotification(player);
            Play(0.5);
            const Ref<SceneObject> notice = View()->Object().Find("Notice"), label = notice->Find("Label");
            EXPECT_EQ(PartsUnder(*notice), Words()) << name << " at " << size.x;
            // The intersection equals the label only if the label lies wholly within the notice.
            EXPECT_EQ(ScreenRect(*label).Intersection(ScreenRect(*notice)), ScreenRect(*label));
        }
}

TEST_F(BattleTest, OfTheBotsOnlyTheLastAndThoseAtRoundNumbersGetANotice) {
    StartBattle();
    std::vector<int> numbersLeft;
    // The number serves twice, as the slot of the bot and as the count of those left after him.
    for (int left = 99; left > 0; --left) {
        BattleLink::Player bot = BattleLink::PlayerAt(left);
        bot.playerID = "bot-" + std::to_string(left);
        link->OnLobbyPlayerDisconnect({bot, left});
        // The label keeps its old text when there is no new notice, so it is compared with the
        // name of this very bot.
        if (Label("Notice/Label") == "Player " + std::to_string(left) + " is out") {
            // The two seconds after a hit let the notice come to its end, or it would hold back
            // the next one.
            numbersLeft.push_back(left);
            Play(2);
        }
    }
    // Every tenth down to 10, and from there each one.
    EXPECT_EQ(numbersLeft, (std::vector<int>{90, 80, 70, 60, 50, 40, 30, 20, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1}));
}

TEST_F(BattleTest, ANoticeStaysToItsEndHoweverManyGoOut) {
    StartBattle();
    const auto notice = [] { return Label("Notice/Label"); };
    // Six go out within 1.2 s, and the notice for the first stands through all of them.
    for (int slot = 90; slot < 96; ++slot) {
        link->Lose(slot);
        Play(0.2);
        EXPECT_EQ(notice(), "Player 90 is out");
    }
    BattleLink::Player bot = BattleLink::PlayerAt(97);
    // With 90 left, this bot would get a notice by itself; here it competes with persons.
    bot.playerID = "bot-97";
    // No frame passes between these four, so all of them wait behind the notice that is still up.
    link->Lose(96);
    link->Lose(98);
    link->Lose(99);
    link->OnLobbyPlayerDisconnect({bot, 90});
    // Six in the loop and four after it are out: 100 - 10 = 90.
    EXPECT_EQ(Label("PlayersLeft"), "90") << "a round number";
    EXPECT_EQ(notice(), "Player 90 is out");
    Play(0.6);
    EXPECT_EQ(notice(), "Player 99 is out") << "persons come before bots";
    // Only the latest person has followed. Those in between and the bot are dropped and not shown
    // later.
    Play(2);
    EXPECT_EQ(notice(), "Player 99 is out");
}

TEST_F(BattleTest, AnimationsCanHideTheNumbersAndTheRanking) {
    StartBattle();
    // The texts are hidden by the alpha of their colour and stay active, while the ranking is
    // switched off as an object, so each is tested in its own way.
    const auto opaque = [] {
        Words names;
        for (const char* name : {"PlayersLeft", "PlayersLeftTitle", "Score", "ScoreTitle"})
            if (View()->Object().Find(name)->GetComponent<Text>()->color.a > 0)
                names.push_back(name);
        if (View()->Object().Find("Ranking")->IsActive())
            names.push_back("Ranking");
        return names;
    };
    const auto call = [](const char* operation, const char* isOn) { Call{View()->Object(), operation, isOn}(); };
    const Words all = opaque();
    // All five have to be visible at first, or the lists below would prove nothing.
    ASSERT_EQ(all.size(), 5u);
    call("ToggleScore", "false");
    EXPECT_EQ(opaque(), (Words{"PlayersLeft", "PlayersLeftTitle", "Ranking"}));
    call("TogglePlayersLeft", "false");
    // The number of players takes the ranking with it, and the score only its own title.
    EXPECT_EQ(opaque(), Words());
    call("ToggleScore", "true");
    call("TogglePlayersLeft", "true");
    EXPECT_EQ(opaque(), all);
}

TEST_F(BattleTest, TheResultIsShownWheneverItComesAndDoneLeadsHome) {
    struct Case {
        bool wins;
        double secondsToResult;
        VantorSession::Result result;
        Words placeAndOutlasted;
        std::string points, seasonPlace;
    };
    // Ranks count from 0: 11 is place 12, with 99 - 11 = 88 outlasted, and season rank 41 is place
    // 42. The three billion points don't fit into a signed 32-bit number. The last of a hundred
    // has outlasted nobody and isn't told so.
    for (const Case& battle : std::vector<Case>{
             {false, 0, {11, 1250, 41}, {"12", "You outlasted 88 of 99"}, "1,250", "Place 42"},
             {true, 0.3, {0, 3'000'000'000, 0}, {"1", "You outlasted 99 of 99"}, "3,000,000,000", "Place 1"},
             {false, 4, {99, 0, 1233}, {"100"}, "0", "Place 1,234"}}) {
        const Engine::DravixEngine& engine = StartBattle();
        Play(1);
        // Noted before the verdict, to be compared at the end, when seconds have been played.
        const int step = engine.Step();
        (battle.wins ? link->OnCurrentPlayerWin : link->OnCurrentPlayerLose)();
        TakeSounds();
        Play(battle.secondsToResult);
        EXPECT_EQ(Notices(), Words());
        link->OnVantorSessionReceived(battle.result);
        // The link is given up as soon as the result is there, with no "exit" before it.
        EXPECT_EQ(Notices(), Words{"destroyed"}) << "the server has told everything";
        PlayUntilShown(battle.wins ? victory : blockout);
        Play(2);
        Words texts{battle.wins ? "You won!" : "Good fight!", "Adding up your points", "Your place"};
        texts.insert(texts.end(), battle.placeAndOutlasted.begin(), battle.placeAndOutlasted.end());
        texts.insert(texts.end(), {"Season points", battle.points, "World season", battle.seasonPlace, "Done"});
        EXPECT_EQ(Texts(), texts);
        const Words sounds = TakeSounds();
        EXPECT_TRUE(Has(sounds, battle.wins ? "sunrise" : "dusk") && !Has(sounds, battle.wins ? "dusk" : "sunrise"));
        EXPECT_EQ(engine.Step(), step) << "the verdict stops the engine";
        GoHome("Done");
        EXPECT_EQ(Notices(), Words{"destroyed"}) << "nobody speaks to a link that is gone";
    }
}

TEST_F(BattleTest, WithoutAResultDoneSendsTheExitFirst) {
    StartBattle();
    // Without this part of the profile the season has no region to name, so its title is just
    // "Season" and not "World season".
    ProfileManager::Player()->zentideInfo.reset();
    link->OnCurrentPlayerLose();
    PlayUntilShown(blockout);
    EXPECT_TRUE(Has(Texts(), "Season"));
    GoHome("Done");
    // Here the server still counts the player as present, so he takes his leave before the link is
    // destroyed.
    EXPECT_EQ(Notices(), (Words{"exit", "destroyed"}));
}

TEST_F(BattleTest, AVerdictBeforeTheScreenIsShownAndStartsNoEngine) {
    for (const bool withResult : {false, true}) {
        Join(2);
        // The verdict comes in the same moment as the joining, before the battle's screen is up
        // and 2 s before the start. It has to be kept until there is a screen to show it on.
        link->OnCurrentPlayerWin();
        if (withResult)
            link->OnVantorSessionReceived({0, 10, 0});
        PlayUntilShown(victory);
        Play(2);
        // The start has passed by now, and the decided battle hasn't begun to play.
        EXPECT_FALSE(Session().IsPlayerPlaying());
        EXPECT_EQ(Views(), (Words{hud, victory}));
        GoHome("Done");
    }
}

TEST_F(BattleTest, ALostLinkIsToldAndLeadsHome) {
    const Engine::DravixEngine& engine = StartBattle();
    Testing::RecordingModule& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    // The reason goes into the analytics by its name, while the player reads a general text.
    link->OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::AbortReconnect));
    PlayUntilShown(error);
    EXPECT_EQ(Texts(), (Words{"Connection lost", "The game's server doesn't answer. It may be switched off.", "OK"}));
    EXPECT_TRUE(Has(analytics.Take(), "VantorMiniGamePopupError|AbortReconnect"));
    const int step = engine.Step();
    keyboard.Press(Key::Space);
    Play(0.5);
    // The engine goes on behind the popup, but the key neither reaches it nor is told to the
    // server.
    EXPECT_GT(engine.Step(), step);
    EXPECT_EQ(Count("input"), 0);

    GoHome("OK");
    EXPECT_EQ(Notices(), Words{"destroyed"});
    // A game alone must be able to start after this, so nothing of the battle may be left in the
    // session.
    StartSolo();
}

TEST_F(BattleTest, ALinkThatIsLostBeforeTheResultIsToldInItsPlace) {
    StartBattle();
    link->OnCurrentPlayerLose();
    PlayUntilShown(blockout);
    // The verdict's popup is up and still waits for a result that can no longer come; the error
    // replaces it and doesn't lie on top of it.
    link->OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::KeepaliveTimeout));
    PlayUntilShown(error);
    Play(1);
    EXPECT_EQ(Views(), (Words{hud, error}));
    GoHome("OK");
    EXPECT_EQ(Notices(), Words{"destroyed"});
}

TEST_F(BattleTest, ALaterConfigurationIsForLaterBattles) {
    StartAtHome();
    // Joined by hand, because the configuration has to change between the joining and the start,
    // which Join does in one go.
    link = BattleLink::Join(notices);
    server.ChangeConfig([](Config::Data& data) { data.settings->defaultDravixDataVantor = "solo"; });
    App().ServerConnection()->RequestPlayerPoll({});
    PlayUntil([] { return ConfigManager::Active().settings->defaultDravixDataVantor == "solo"; });
    link->OnBattleStart(5);
    Session().StartMinigame(Config::GameMode::Vantor);
    // The id was settled when the match was joined, so the "solo" that is active by now applies to
    // the next match.
    EXPECT_EQ(Session().DravixDataId(), "battle");
    EXPECT_EQ(Session().GameMode(), Engine::GameMode::Vantor);
}

TEST_F(BattleTest, WithoutAMatchThePlayerIsToldAndComesHome) {
    StartAtHome();
    // The caller gets an exception and the player a popup, both from the one call. The second half
    // does the same with a match whose connection has been destroyed.
    EXPECT_THROW(Session().StartMinigame(Config::GameMode::Vantor), Exception);
    PlayUntilShown(error);
    GoHome("OK");

    link = BattleLink::Join(notices);
    App().MultiplayerManager()->DestroyServerConnection();
    EXPECT_THROW(Session().StartMinigame(Config::GameMode::Vantor), Exception);
    PlayUntilShown(error);
    GoHome("OK");
}

TEST_F(BattleTest, AScreenThatCannotBeSeenAtTheStartPlaysNothingButLeadsHome) {
    // Once the player is back on the home screen, and once the battle's screen is up but its UI is
    // disabled.
    for (const Action& hide : {Action(ShowHomeScreen), Action([] { View()->SetUIEnabled(false); })}) {
        Join(2);
        PlayUntilOnly(hud);
        hide();
        PlayUntilShown(error);
        EXPECT_EQ(Texts().at(1), "The match already started.");
        EXPECT_FALSE(Session().IsPlayerPlaying());
        GoHome("OK");
        // The server still expects this player, so it is told of his exit.
        EXPECT_EQ(Notices(), (Words{"exit", "destroyed"}));
    }
}

TEST_F(BattleTest, NothingPausesABattleAndTheBackKeyAsksWhetherToLeave) {
    const Engine::DravixEngine& engine = StartBattle();
    const auto goesOn = [&] {
        const int step = engine.Step();
        Play(0.5);
        // Half a second is 30 steps, at 60 a second. The equality is exact, so even a single step
        // lost to a pause would be noticed.
        return engine.Step() == step + 30;
    };
    // Each of these four could be expected to pause a game or to open something over it: the app
    // in the background, the lost focus, the settings button and a tap.
    LeaveAndReturn();
    LoseAndRegainFocus();
    View()->HandleSettingsClick();
    finger.Tap(View()->Object().Find("Link"));
    EXPECT_TRUE(goesOn());
    EXPECT_EQ(Views(), Words{hud});

    keyboard.Press(Key::Escape);
    PlayUntilShown(question);
    keyboard.Press(Key::Space);
    EXPECT_TRUE(goesOn());
    EXPECT_EQ(Count("input"), 0) << "the player looks at the question";
    // The second Escape answers the question with staying, and the next key reaches the engine
    // again.
    keyboard.Press(Key::Escape);
    PlayUntilOnly(hud);
    keyboard.Press(Key::Space);
    EXPECT_EQ(Count("input"), 1);

    keyboard.Press(Key::Escape);
    PlayUntilShown(question);
    GoHome("Leave");
    EXPECT_EQ(Notices(), (Words{"exit", "destroyed"}));

    StartBattle();
    keyboard.Press(Key::Escape);
    PlayUntilShown(question);
    // The verdict makes the question pointless, so it closes and the popup of the verdict takes
    // its place.
    link->OnCurrentPlayerLose();
    PlayUntilShown(blockout);
    EXPECT_EQ(Views(), (Words{hud, blockout}));
}

TEST_F(BattleTest, ASoftDropEndsWhenThePlayerIsAskedWhetherToLeave) {
    StartBattle();
    Play(1);
    // The key is only reported as down and never let go, so that the soft drop is still on when
    // the question opens.
    Input::Current().Report(KeyInput{Key::Down});
    Frame();
    EXPECT_TRUE(Session().MainPlayerEngine().IsSoftDropping());
    keyboard.Press(Key::Escape);
    EXPECT_FALSE(Session().MainPlayerEngine().IsSoftDropping());
    // One for the beginning of the drop and one for its end; without the second, the server's
    // replay would keep on dropping.
    EXPECT_EQ(Count("input"), 2) << "the server hears of both";
}

TEST_F(BattleTest, ABattleLeftInItsCountdownLeavesNoTraceInTheNext) {
    const auto noticeAlpha = [] { return View()->Object().Find("Notice")->GetComponent<CanvasGroup>()->alpha; };
    Join();
    PlayUntilOnly(hud);
    PlayUntil([] { return IsCountingDown(); });
    // Somebody goes out during the countdown, which puts up a notice, so the battle is left with
    // both notice and countdown on the screen.
    link->Lose(5);
    Play(0.5);
    EXPECT_EQ(noticeAlpha(), 1);
    keyboard.Press(Key::Escape);
    PlayUntilShown(question);
    GoHome("Leave");
    Join();
    PlayUntilOnly(hud);
    // The next battle opens with neither of them, and its own start still comes.
    EXPECT_FALSE(IsCountingDown());
    EXPECT_EQ(noticeAlpha(), 0);
    PlayUntil([] { return Session().IsPlayerPlaying(); });
}

TEST_F(BattleTest, ANewConfigurationInMidBattleChangesNothing) {
    const Engine::DravixEngine& engine = StartBattle();
    // Takes away the data that this battle runs on and all avatars but one, though the others may
    // still belong to players in it.
    server.ChangeConfig([](Config::Data& data) {
        data.dravixDatas.erase("battle");
        data.avatars = {*data.avatars.begin()};
    });
    App().ServerConnection()->RequestUpdatePlayerPref(*ProfileManager::Player()->playerPreferences, {});
    // The number of avatars tells that the new configuration is active; only then do the checks
    // mean anything.
    PlayUntil([] { return ConfigManager::Active().avatars.size() == 1; });
    const int step = engine.Step();
    Play(1);
    EXPECT_EQ(engine.Step(), step + 60);
    // A loss, the verdict and the result still find all they need to be shown.
    link->Lose(5);
    link->OnCurrentPlayerLose();
    link->OnVantorSessionReceived({1, 2, 3});
    PlayUntilShown(blockout);
    GoHome("Done");
}

TEST_F(BattleTest, TheOtherVictoryPopupShowsItsNumbersAndCloses) {
    // Written before the start, as a layout of the test's own with the formats for both numbers in
    // it.
    resources.Write("UI/Won.xml", R"(<Object name="Won" anchors="fill">
        <UIVantorVictoryPopupView scoreLabel="#Score" rankLabel="#Rank" doneButton="#Done" scoreFormat="{0:N0}"
                                  rankFormat="No. {0}"/>
        <Object name="Score"> <Text/> </Object> <Object name="Rank"> <Text/> </Object>
        <Object name="Done" template="kit/SunButton"> <Object name="Label"> <Text>Done</Text> </Object> </Object>
      </Object>)");
    StartAtHome();
    // The model names the layout and brings the action that the button is to run.
    const auto popup = UI().ShowPopup<UIVantorVictoryPopupController>(
        std::make_shared<UIVantorVictoryModel>("Won", [this] { reports.push_back("done"); }));
    PlayUntilShown("Won");
    popup->View()->ShowScore(1234);
    // The rank is shown as it is given, 1 as "No. 1", unlike the result of a session, whose ranks
    // count from 0.
    popup->View()->ShowRank(1);
    EXPECT_EQ(Texts(), (Words{"1,234", "No. 1", "Done"}));
    EXPECT_TRUE(Has(TakeSounds(), "sunrise"));
    Press("Done");
    PlayUntilOnly(home);
    EXPECT_EQ(reports, Words{"done"});
}

} // namespace
} // namespace Quarrow::Vexa
