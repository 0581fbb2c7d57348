/*
 * Checks a solo session from start to end: how frames become engine steps, what pauses and long
 * stalls do to that clock, what remains after a game is torn down, and which errors and analytics
 * are reported. The tests hand chosen frame lengths to the game and read the engine's step count,
 * at 60 steps for each second played. For analytics, a recording module is added before the game
 * starts, and SoloEvents empties it at each call, so the order of those calls decides which events
 * a comparison sees.
 */
#include "app/log/L.h"
#include "app/views/UIManager.h"
#include "engine/ScriptedPlayer.h"
#include "game/board/DravixHub.h"
#include "game/session/BaseGameController.h"
#include "game/session/MinigameManager.h"
#include "protocol/config.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/format/Format.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/RecordingModule.h"

namespace Quarrow::Vexa {
namespace {

using Input = Engine::DravixEventType;
using Reports = std::vector<std::string>;

class SessionTest : public Testing::GameTest {
protected:
    // The flag is static and would otherwise stay set for the tests that follow the one that sets
    // it.
    ~SessionTest() override { L::enabled = false; }

    static MinigameManager& Session() { return *App().MinigameManager(); }
    static int Step() { return Session().MainPlayerEngine().Step(); }

    void Pause() {
        keyboard.Press(Key::Escape);
        PlayUntilShown("UIQuitGamePopupView");
    }
    void Resume() {
        Press("Resume");
        ASSERT_FALSE(Session().IsPaused());
    }

    /// The names and fields of the solo events since the last call.
    static Reports SoloEvents(Testing::RecordingModule& module) {
        // The text is cut behind this name and loses its last character. For a report of 60
        // characters with the name at 12, the result starts at 22 and has 60 - 12 - 10 - 1 = 37
        // characters.
        constexpr std::string_view name = ", En: Solo";
        Reports events;
        for (const std::string& report : module.Take())
            if (const auto found = report.find(name); found != std::string::npos)
                events.push_back(report.substr(found + name.size(), report.size() - found - name.size() - 1));
        return events;
    }
};

TEST_F(SessionTest, StepsByTheClockWhateverTheFrames) {
    StartSolo();
    // The remainder of a step is carried over. After 0.010 s there are 0.6 steps, so 0; after
    // 0.017 s 1.02, so 1; after 0.027 s 1.62, still 1; after 1.027 s 61.62, so 61; after 1.047 s
    // 62.82, so 62.
    for (const auto& [seconds, step] : {std::pair(0.010, 0), {0.007, 1}, {0.010, 1}, {1.0, 61}, {0.020, 62}}) {
        Frame(seconds);
        EXPECT_EQ(Step(), step) << seconds;
    }

    const int paused = Step();
    Lifecycle::Report(Lifecycle::Change::FocusLost);
    // The focus is lost before this frame, so its 20 seconds already belong to the pause and must
    // add no step.
    Frame(20);
    PlayUntilShown("UIQuitGamePopupView");
    Frame(5);
    EXPECT_EQ(Step(), paused);
    Resume();
    Frames(10);
    EXPECT_NEAR(Step(), paused + 10, 1) << "nothing is caught up";
}

TEST_F(SessionTest, TheCountdownIsNoGameTimeAlsoAfterAPause) {
    StartAtHome();
    Press("Solo");
    PlayUntilShown("UIGameplayView");
    Pause();
    // Longer than a moment on purpose: if the countdown ran on behind the popup, the player could
    // be playing right after Resume.
    Play(4);
    Resume();
    EXPECT_FALSE(Session().IsPlayerPlaying());
    PlayUntil([] { return Session().IsPlayerPlaying(); });
    // 0.04 s are 2.4 steps. Reading 2 shows that neither the countdown nor the pause left time on
    // the clock.
    Frame(0.04);
    EXPECT_EQ(Step(), 2);
}

TEST_F(SessionTest, AGameThatEndsInsideAStepMakesNoFurtherOne) {
    int steps = 0;
    StartSolo().Observables().OnAdvanceStep.Add([&](int) {
        if (++steps == 3)
            App().ResetApp();
    });
    // One second holds 60 steps, but the app is reset in the third. The loop that runs the steps
    // must notice this and stop.
    Frame(1);
    EXPECT_EQ(steps, 3);
    EXPECT_FALSE(Session().MainPlayerHub());
    PlayUntilShown("UIGameSelectionView");
    EXPECT_TRUE(Scene::FindComponents<DravixHub>().empty());

    StartSolo();
    Frame(0.04);
    EXPECT_EQ(Step(), 2) << "the clock begins anew";
}

TEST_F(SessionTest, NothingOfAGameOutlastsARestartOrItsTearDown) {
    Engine::ScriptedPlayer player(StartSolo());
    // The player acts at each check, until the first line is cleared.
    PlayUntil([&] { return player.Act(), Session().EventCounter()->Base().lineClearsCount > 0; });
    App().RestartApp();
    PlayUntilShown("UIGameSelectionView");
    EXPECT_TRUE(Scene::FindComponents<DravixHub>().empty());

    StartSolo();
    App().ResetApp();
    const auto controller = BaseGameController::CreateController(Engine::GameMode::Marathon);
    controller->Initialize();
    controller->TearDown();
    // A controller that was torn down must ignore a late start.
    controller->StartEngine();
    EXPECT_FALSE(controller->EngineRunning());
}

TEST_F(SessionTest, AStallOfAnyLengthCostsARunOneSecond) {
    StartSolo();
    // Each stall counts as one second at most, so both lengths add 60 steps.
    for (const double seconds : {20, 1'000'000}) {
        const int before = Step();
        Frame(seconds);
        EXPECT_NEAR(Step(), before + 60, 1);
    }
    const int before = Step();
    Frame(0.5);
    // Half a second gives its usual 30 steps, so nothing of the stall is kept to be worked off
    // later.
    EXPECT_NEAR(Step(), before + 30, 1) << "and goes on at its pace";
}

TEST_F(SessionTest, WhatCannotBePlayedStartsNothing) {
    StartAtHome();
    EXPECT_THROW(Session().StartMinigame(Config::GameMode::Replay), Exception) << "there are no rules to keep";
    EXPECT_THROW(Session().StartMinigame("no such rules"), Exception);
    EXPECT_THROW(Session().SetupGameController(Engine::GameMode::Replay), Exception);
    // An unknown number, unlike the calls above, doesn't throw; it simply starts no game.
    Session().StartMinigame(Config::GameMode(77));
    Play(0.5);
    EXPECT_FALSE(Session().MainPlayerHub());
    EXPECT_EQ(Views(), Reports{"UIGameSelectionView"});

    StartSolo();
    EXPECT_THROW(Session().StartMinigame("no such rules"), Exception);
    // The failed start must leave the running game's rules in place, not replace them before it
    // finds that the new ones don't exist.
    EXPECT_EQ(Session().DravixDataId(), "solo");
    Play(0.5);
    EXPECT_NEAR(Step(), 30, 1) << "the game before goes on";
}

TEST_F(SessionTest, TellsOfTheFirstFaultAndOfWhatListenersThrew) {
    Engine::DravixEngine& engine = StartSolo();
    L::enabled = true;
    // The exception must not stop the engine: the game still runs to its end, and the text turns
    // up in the second error.
    engine.Observables().OnChangeLevel.Add([](int, int) { throw Exception("Broken listener"); });
    Engine::ScriptedPlayer player(engine);
    player.givesUp = true;
    PlayUntil([&] { return player.Act(), engine.IsGameOver(); });
    PlayUntilShown("UIGenericPopupView");
    PlayUntilShown("UIMarathonBlockoutPopupView");
    Reports errors = TakeErrors();
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_TRUE(errors[0].ends_with("DravixEngine Exceptions")) << errors[0];
    EXPECT_NE(errors[1].find("Captured Exception 1/1\nBroken listener"), std::string::npos) << errors[1];

    // Two steps after the end give one error: the fault is told the first time and not repeated.
    engine.AdvanceStep();
    engine.AdvanceStep();
    errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].ends_with("EngineError! reason:GameOver")) << errors[0];
}

TEST_F(SessionTest, ReportsAClearWithTheBoardThatItLeaves) {
    StartAtHome();
    Testing::RecordingModule& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    Engine::DravixEngine& engine = StartSolo();
    int cells = 0;
    // Each locked piece adds 4 cells and each cleared row takes away the grid's width. After 10
    // pieces and one double clear on 10 columns, 40 - 20 = 20 cells remain.
    engine.Observables().OnLockTetromino.Add([&](auto&&...) { cells += 4; });
    Engine::ScriptedPlayer player(engine);
    const auto clears = [&] {
        return player.ClearsOf(1) + player.ClearsOf(2) + player.ClearsOf(3) + player.ClearsOf(4);
    };
    PlayUntil([&] { return player.Act(), clears() > 0; });
    for (int rows = 1; rows <= 4; ++rows)
        cells -= player.ClearsOf(rows) * rows * Engine::GridWidth;

    // The wait ends with the first clear, so its report must be the last solo event so far.
    const std::string report = SoloEvents(analytics).back();
    EXPECT_TRUE(report.starts_with("RowClear")) << report;
    // The comma is part of the search, so that a count of 2 isn't found in a count of 20.
    EXPECT_NE(report.find(Format("Blocks: {0},", cells)), std::string::npos) << report << "\ninstead of " << cells;
}

TEST_F(SessionTest, ReportsTheGameAsItGoesAndTheNextOneFromZero) {
    StartAtHome();
    Testing::RecordingModule& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    const Reports opening{"CountDown", "Enter, Gridsize: 10x40-20, Blocks: 0, Lvl: 0, Score: 0"};
    Engine::DravixEngine& engine = StartSolo();
    EXPECT_EQ(SoloEvents(analytics), opening);

    Frame(0.5);
    for (const Input input : {Input::MoveLeft, Input::MoveLeft, Input::MoveRight, Input::RotateClockwise,
                              Input::RotateCounterClockwise, Input::RotateCounterClockwise, Input::HardDrop})
        engine.ApplyEvent(input);
    Frame(0.75);
    Reports events = SoloEvents(analytics);
    ASSERT_EQ(events.size(), 1u);
    // The level rises with the drop, at 0.5 s of play, and the event still shows Hdc as 0, while
    // the later ones show 1.
    EXPECT_TRUE(events[0].starts_with("LevelUp, Hdc: 0, Screentime_c: 0.5, Lvl: 1, Score: 0")) << events[0];

    Session().SendSoloPauseAnalytics();
    Session().PauseGame();
    // 90 frames are 1.5 s. Continue reports this length of the pause, whereas Pause and RowClear
    // report the time played, 0.5 + 0.75 = 1.25 s.
    Frames(90);
    Session().SendSoloContinueAnalytics();
    // Called directly, without a row being cleared on the board, so the report still counts the 4
    // blocks of the one dropped piece.
    Session().SendSoloRowClear(3);
    const std::string board = Format("Lvl: 1, Score: {0}, Gridsize: 10x40-20, Blocks: 4", engine.CurrentScore());
    const std::string moves = "Blockrotates: 3, Blockmoves: 3, Moveright: 1, Moveleft: 2, Clockwise: 1, "
                              "Counterclockwise: 2";
    EXPECT_EQ(SoloEvents(analytics),
              (Reports{Format("Pause, Screentime_c: 1.25, {0}, Hdc: 1, {1}, Solo_rows: 0", board, moves),
                       Format("Continue, Screentime_c: 1.5, {0}, Hdc: 1, {1}, Solo_rows: 0", board, moves),
                       Format("RowClear, Solo_rows: 3, Hdc: 1, Screentime_c: 1.25, {0}, {1}", board, moves)}));

    Session().UnPauseGame();
    engine.ApplyEvent(Input::Hold);
    Pause();
    Press("Quit");
    events = SoloEvents(analytics);
    // Keeps the name in front of the first comma. An event without a comma would make resize
    // throw.
    for (std::string& event : events)
        event.resize(event.find(','));
    EXPECT_EQ(events, (Reports{"HoldBlock", "Pause", "Quit", "End"}));
    EXPECT_EQ(App().Analytics()->InstanceId(), "");

    StartSolo();
    // The whole opening is compared again, so no count or score of the game before may show up in
    // the new one.
    EXPECT_EQ(SoloEvents(analytics), opening);
    Session().SendSoloBlockOutAnalytics();
    EXPECT_TRUE(SoloEvents(analytics).at(0).starts_with("Blockout, Finalscreentime: 0, Lvl: 0, Score: 0"));
}

} // namespace
} // namespace Quarrow::Vexa
