/*
 * Plays Marathon games frame by frame, with taps, key presses and engine events, and checks what
 * the playing screen then shows, sounds and reports. The helpers of the fixture look up the parts
 * of the current view by name and count a text as seen by the alpha of its canvas group.
 * WatchCalls both passes the time and notes the texts, so the expected lists depend on how long
 * earlier steps ran. Games begun with BeginCountdown need the home screen to be reached first. The
 * scoring fixture adds rules with a single shape, so that chosen columns give known clears and
 * spins.
 */
#include "app/errors/ErrorManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/requests/IServerConnection.h"
#include "engine/ScriptedPlayer.h"
#include "game/board/MonominoObject.h"
#include "game/session/MinigameManager.h"
#include "protocol/config.h"
#include "runtime/canvas/Canvas.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/HitTest.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/core/Screen.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/format/Format.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/playing/GameTimersWidget.h"
#include "ui/playing/GameplayUIEffects.h"
#include "ui/playing/UIMarathonGameController.h"

namespace Quarrow::Vexa {
namespace {

using Engine::DravixEventType;
using Engine::TSpinType;

class HudTest : public ScreenTest {
protected:
    static constexpr auto home = "UIGameSelectionView", hud = "UIGameplayView", pausePopup = "UIQuitGamePopupView",
                          blockoutPopup = "UIMarathonBlockoutPopupView";

    static MinigameManager& Session() { return *App().MinigameManager(); }
    // Goes through the controller that is current at the moment of the call, so View and Part only
    // work once the playing screen is there.
    static Ref<UIMarathonGameController> Controller() {
        return UI().GetCurrentUIController<UIMarathonGameController>();
    }
    static Ref<UIGameplayView> View() { return Controller()->View(); }
    static Ref<SceneObject> Part(std::string_view name) { return View()->Object().Find(name); }
    static std::string Score() { return Part("Score")->GetComponent<Text>()->Content(); }

    /// The texts over the well that can be seen now.
    static Words Calls() {
        Words seen;
        for (const Ref<Text>& text : Part("Well")->GetComponentsInChildren<Text>())
            if (CanvasGroup::StateOf(text->Object()).alpha > 0)
                seen.push_back(text->Content());
        return seen;
    }
    /// Those that show in this time, which they must do one after the other.
    Words WatchCalls(double seconds) {
        Words shown;
        for (int frame = 0; frame < seconds / frameTime; ++frame) {
            Frame();
            const Words seen = Calls();
            EXPECT_LE(seen.size(), 1u);
            if (!seen.empty() && (shown.empty() || shown.back() != seen.front()))
                shown.push_back(seen.front());
        }
        return shown;
    }

    // Starts the session directly and not with the Solo button, and returns as soon as the playing
    // screen is the only view, with the whole countdown still ahead.
    void BeginCountdown() {
        PlayUntilOnly(home);
        Session().StartMinigame(Config::GameMode::Marathon);
        PlayUntilOnly(hud);
    }
    static void ShowAnError() { App().ErrorManager()->ShowErrorPopup("Oh dear", "That went wrong.", "Fine"); }
    // An error shown over a running game also brings the pause popup, which lies under it.
    // Answering the error leaves that popup standing, so this ends where the other ways to pause
    // end.
    void AnswerAnError() {
        ShowAnError();
        PlayUntilShown("UIGenericPopupView");
        EXPECT_EQ(Views(), (Words{hud, pausePopup, "UIGenericPopupView"}));
        Press("Fine");
    }
    void Answer(std::string_view button) {
        PlayUntilShown(pausePopup);
        Press(button);
    }
};

TEST_F(HudTest, TheCountdownWaitsForThePlayerAndTheNextGameStartsAfresh) {
    StartAtHome();
    // Must be set before the game begins, because the host is told about vibration as the context
    // opens.
    ProfileManager::Player()->playerPreferences->enabledHaptics = true;
    BeginCountdown();
    const Ref<UIGameplayView> firstView = View();
    const Words opened = host.TakeCalls();
    for (const char* call : {"OpenBotContext|SOLO", "SetBotParameter|vibration|true", "SetBotParameter|dravix_id|solo"})
        EXPECT_TRUE(Has(opened, call)) << call;
    // Drops the sounds of the menus, so that the list taken after the countdown holds only what
    // came since.
    TakeSounds();
    EXPECT_EQ(WatchCalls(0.8), (Words{"3", "2"}));

    using enum Lifecycle::Change;
    // Each pass leaves the program at "2" for two seconds and finds it still there, with no popup
    // added. During play the same loss of focus does open the pause popup.
    for (const auto& [leave, comeBack] : {std::pair(FocusLost, FocusGained), std::pair(Pause, Resume)}) {
        Lifecycle::Report(leave);
        EXPECT_EQ(WatchCalls(2), Words{"2"});
        EXPECT_EQ(Views(), Words{hud});
        Lifecycle::Report(comeBack);
    }
    finger.Tap(Part("Pause"));
    // Coming back must not set the countdown going again while the pause popup is still
    // unanswered.
    LeaveAndReturn();
    EXPECT_EQ(WatchCalls(2), Words{"2"});
    Answer("Resume");
    EXPECT_EQ(WatchCalls(1.1), (Words{"2", "1", "Go"}));
    // "Go" is still part of the countdown: play starts a moment after it appears.
    EXPECT_FALSE(Session().IsPlayerPlaying());
    PlayUntil([] { return Session().IsPlayerPlaying(); }, 0.5);
    Words sounds = TakeSounds();
    std::erase_if(sounds, [](const std::string& sound) { return sound != "count" && sound != "go"; });
    // One sound for each of "3", "2" and "1", though "2" was held four times. Going on after a
    // pause does not sound the number again.
    EXPECT_EQ(sounds, (Words{"count", "count", "count", "go"}));

    // Left with a score, one call standing and one waiting; then left again, held in the countdown.
    View()->SetScore(12'345'678);
    EXPECT_EQ(Score(), "12,345,678");
    keyboard.Press(Key::Escape);
    PlayUntilShown(pausePopup);
    // With the game paused, the first call stands and the second waits behind it. Both have to be
    // gone when the next countdown is watched.
    View()->ShowAllClear();
    View()->ShowBackToBack(1);
    Testing::RecordingModule& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    Press("Quit");
    Words events = analytics.Take();
    // Only the events matter here, and their order does: the quit is reported before the end.
    std::erase_if(events, [](const std::string& report) { return !report.starts_with("Event|"); });
    ASSERT_EQ(events.size(), 2u);
    EXPECT_NE(events[0].find("GAMESoloQuit"), std::string::npos) << events[0];
    EXPECT_NE(events[1].find("GAMESoloEnd"), std::string::npos) << events[1];
    BeginCountdown();
    EXPECT_TRUE(Has(host.TakeCalls(), "CloseBotContext"));
    // The view is used again for the next game, so score and calls would carry over if they were
    // not cleared.
    EXPECT_EQ(View(), firstView);
    EXPECT_EQ(Score(), "0");
    EXPECT_EQ(WatchCalls(0.8), (Words{"3", "2"}));
    finger.Tap(Part("Pause"));
    Answer("Quit");
    BeginCountdown();
    EXPECT_EQ(WatchCalls(2.5), (Words{"3", "2", "1", "Go"}));
    EXPECT_TRUE(Session().IsPlayerPlaying());

    // A reset takes the game away: before the screen is there, on its way in, and under its popup.
    finger.Tap(Part("Pause"));
    PlayUntilShown(pausePopup);
    // Each pass resets what the one before it left behind: first the paused game under its popup,
    // then games that are 0, 1, 2 and 4 frames old. Waiting for the home screen alone proves that
    // nothing of the old game stays on top.
    for (const int frames : {0, 1, 2, 4, 30}) {
        App().ResetApp();
        PlayUntilOnly(home);
        Session().StartMinigame(Config::GameMode::Marathon);
        Frames(frames);
    }
}

TEST_F(HudTest, TellsHowToSteerUntilThePlayerHasFinishedAGame) {
    // Lists the hints in the order of the hierarchy. A hint counts only if its object is active
    // and its group is not faded out.
    const auto controls = [] {
        Words seen;
        for (const Ref<Text>& text : Part("Controls")->GetComponentsInChildren<Text>())
            if (text->Object().IsActive() && CanvasGroup::StateOf(text->Object()).alpha > 0)
                seen.push_back(text->Content());
        return seen;
    };
    StartAtHome();
    Press("Solo");
    PlayUntilOnly(hud);
    Play(0.5);
    EXPECT_EQ(controls(), (Words{"Move", "Drag", "←", "→", "Turn", "Tap", "↑", "Drop", "Flick down", "Space", "Hold",
                                 "Flick up", "C"}));
    // Ten seconds is longer than the hints last in play, so finding them afterwards shows that
    // their time does not run during a pause.
    keyboard.Press(Key::Escape);
    Play(10);
    EXPECT_FALSE(controls().empty()) << "they wait with the countdown";
    Answer("Resume");
    PlayUntil([] { return Session().IsPlayerPlaying(); });
    EXPECT_FALSE(controls().empty());
    PlayUntil([&] { return controls().empty(); }, 5);

    keyboard.Press(Key::Escape);
    PlayUntilShown(pausePopup);
    Press("Quit");
    PlayUntilOnly(home);
    Press("Solo");
    PlayUntilOnly(hud);
    PlayUntil([] { return Session().IsPlayerPlaying(); });
    EXPECT_FALSE(controls().empty()) << "no game has been finished";
    // The comma presses Space before each check, so the hints have to go within one second while
    // the player is dropping pieces, sooner than the five allowed above.
    PlayUntil([&] { return keyboard.Press(Key::Space), controls().empty(); }, 1);

    // Drops pieces until the stack ends the game. Only a game that reached its end stops the
    // hints; quitting one, as above, did not.
    PlayUntil([&] { return keyboard.Press(Key::Space), Session().MainPlayerEngine().IsGameOver(); });
    PlayUntilShown(blockoutPopup);
    Press("Done");
    BeginCountdown();
    Play(0.5);
    EXPECT_EQ(controls(), Words{});
}

TEST_F(HudTest, PausesOnceWhateverAsksAndNeverAfterTheEnd) {
    Engine::DravixEngine& engine = StartSolo();
    Engine::ScriptedPlayer player(engine);
    const Rect button = ScreenRect(*Part("Pause"));
    // Samples the screen every 40 units from 5, so at 5, 45, 85 and so on. A point may hit
    // something exactly when it lies on the pause button; elsewhere the screen must leave the
    // touch to the game.
    for (float x = 5; x < Screen::Size().x; x += 40)
        for (float y = 5; y < Screen::Size().y; y += 40)
            EXPECT_EQ(!HitTest::At({x, y}).empty(), button.Contains({x, y})) << x << " " << y;

    const std::function<void()> ways[] = {[&] { finger.Tap(Part("Pause")); }, [&] { keyboard.Press(Key::Escape); },
                                          [&] { LeaveAndReturn(); }, [&] { LoseAndRegainFocus(); },
                                          [&] { AnswerAnError(); }};
    for (const auto& pause : ways) {
        pause();
        EXPECT_TRUE(Session().IsPaused());
        // Asks for a pause twice more while one is already on, by the button's handler and by
        // leaving. The list of views below would show a second popup if either were obeyed.
        View()->HandleSettingsClick();
        PlayUntilShown(pausePopup);
        LeaveAndReturn();
        Play(0.2);
        EXPECT_EQ(Views(), (Words{hud, pausePopup}));
        EXPECT_TRUE(Session().IsPaused());
        keyboard.Press(Key::Escape);
        PlayUntilOnly(hud);
        EXPECT_TRUE(Session().IsPlayerPlaying());
        EXPECT_FALSE(EventSystem::Selected());
    }

    EXPECT_TRUE(Controller()->IsUIEnabled());
    Controller()->SetIsUIEnabled(false);
    EXPECT_FALSE(Controller()->IsUIEnabled());
    EXPECT_EQ(CanvasGroup::StateOf(*Part("Score")).alpha, 0);
    Controller()->SetIsUIEnabled(true);

    engine.ApplyEvent(DravixEventType::HardDrop);
    player.givesUp = true;
    // The scripted player acts before each check, and goes on until its pieces end the game.
    PlayUntil([&] { return player.Act(), engine.IsGameOver(); });
    // Both requests come after the end but before the blockout popup, the moment when a pause
    // popup could still slip in.
    View()->HandleSettingsClick();
    LeaveAndReturn();
    PlayUntilShown(blockoutPopup);
    EXPECT_EQ(Views(), (Words{hud, blockoutPopup}));
    // Plain digits match the label only below 1,000, since larger scores are shown with commas.
    EXPECT_EQ(Score(), std::to_string(engine.CurrentScore()));
}

TEST_F(HudTest, CallsCoverNoPiece) {
    StartSolo();
    // Without this wait there might be no cells yet, and the loops below would pass without
    // comparing anything.
    PlayUntil([] { return !Scene::FindComponents<MonominoObject>().empty(); });
    const Ref<Canvas> calls = Canvas::Of(*Part("LevelUp"));
    for (const auto& cell : Scene::FindComponents<MonominoObject>())
        for (const auto& sprite : cell->Object().GetComponentsInChildren<SpriteRenderer>())
            EXPECT_LT(std::pair(calls->sortingLayer, calls->sortingOrder),
                      std::pair(sprite->sortingLayer, sprite->sortingOrder));
}

TEST_F(HudTest, StandsStillBehindThePopupsThatEndTheProgram) {
    Protocol::Error tooOld(Protocol::ErrorReason::ErrorPopup, "");
    tooOld.errorPopup.emplace("Too old", "Get the new version.",
                              std::vector{Protocol::ErrorButton("Bye", Protocol::ErrorButtonAction::Retry)});
    for (const Local::Fault& fault : {Local::Fault::Refusal(tooOld), Local::Fault::Maintenance("")}) {
        const Engine::DravixEngine& engine = StartSolo();
        server.Inject(fault, {"inbox/completeform", 1});
        // The request is only there to meet the injected fault while a game is running.
        App().ServerConnection()->RequestCompleteInboxForm("news");
        PlayUntilShown("UIGenericPopupView");
        const int step = engine.Step();
        Play(1);
        // The engine's step count has to stay the same for a whole second, which shows that the
        // game itself stands still and not just the picture.
        EXPECT_EQ(engine.Step(), step);
        EXPECT_EQ(Views(), (Words{hud, pausePopup, "UIGenericPopupView"}));
        // Starts the program anew to get rid of the popups, so that the next fault meets a fresh
        // game.
        App().RestartApp();
        PlayUntilOnly(home);
    }
}

TEST_F(HudTest, TheCountdownWaitsUntilEveryErrorIsAnswered) {
    StartAtHome();
    // A theme that does not exist brings up an error of its own, answered with "OK". Together with
    // the one shown below, two errors hold back the countdown.
    ProfileManager::Player()->playerPreferences->selectedTheme = "gone";
    Press("Solo");
    Frame();
    ShowAnError();
    EXPECT_EQ(WatchCalls(3), Words{});
    EXPECT_EQ(Views(), (Words{hud, "UIGenericPopupView", "UIGenericPopupView"}));
    Press("Fine");
    // One error is answered and one is left, so not even "3" may appear.
    EXPECT_EQ(WatchCalls(1), Words{});
    Press("OK");
    EXPECT_EQ(WatchCalls(0.8), (Words{"3", "2"}));

    finger.Tap(Part("Pause"));
    PlayUntilShown(pausePopup);
    ShowAnError();
    // The error comes on top of the player's own pause. Answering it takes away only one of the
    // two reasons to wait.
    EXPECT_EQ(WatchCalls(1), Words{"2"});
    Press("Fine");
    EXPECT_EQ(WatchCalls(2), Words{"2"}) << "the player's own pause lasts";
    Press("Resume");
    EXPECT_EQ(WatchCalls(1.5), (Words{"2", "1", "Go"}));
    PlayUntil([] { return Session().IsPlayerPlaying(); }, 0.5);
}

TEST_F(HudTest, AnotherGameBeginsFromThePlayingScreenWhateverIsOnIt) {
    StartAtHome();
    // The moments run in this order, and each round ends with a game in play. Only the first meets
    // a game that has just been started; the others go on from the one the round before left
    // behind.
    const std::function<void()> moments[] = {[] {},
                                             [&] { Frame(); },
                                             [&] { PlayUntilOnly(hud); },
                                             [&] { PlayUntil([] { return Session().IsPlayerPlaying(); }); },
                                             [&] { keyboard.Press(Key::Escape), PlayUntilShown(pausePopup); },
                                             [&] {
                                                 PlayUntil([] { return Session().IsPlayerPlaying(); });
                                                 while (!Session().MainPlayerEngine().IsGameOver())
                                                     keyboard.Press(Key::Space);
                                                 PlayUntilShown(blockoutPopup);
                                             }};
    Session().StartMinigame(Config::GameMode::Marathon);
    for (const auto& playUntilThen : moments) {
        playUntilThen();
        Session().StartMinigame(Config::GameMode::Marathon);
        // The controller may have no view yet just after the start, and Score would read through
        // it.
        PlayUntil([] { return bool(View()); });
        PlayUntilOnly(hud);
        EXPECT_EQ(Score(), "0");
        // A full countdown from "3" shows that nothing was kept of the game that was replaced,
        // even if that one was already past its own.
        EXPECT_EQ(WatchCalls(2.5), (Words{"3", "2", "1", "Go"}));
        EXPECT_TRUE(Session().IsPlayerPlaying());
    }
    keyboard.Press(Key::Escape);
    Answer("Quit");
    PlayUntilOnly(home);
    EXPECT_FALSE(Session().MainPlayerHub());
}

/// Rules whose pieces all have one shape and appear just above the floor, and in which every turn of the T is a spin.
void AddRulesWithOneShape(Config::Data& data, const std::string& id, const std::vector<std::int16_t>& cells) {
    // Works on a copy of the solo rules, so everything not set below stays as in a normal game.
    Config::DravixData rules = *data.dravixDatas.Find("solo");
    rules.dravixDataID = id;
    rules.startPositionY = 1;
    rules.nextTetrominoSteps = 1;
    for (auto& pieceId : rules.tetrominoSet) {
        Config::TetrominoData piece = *data.tetrominoDatas.Find("O");
        // The letter has to be taken before the next line renames the entry in the set. "O" under
        // "squares" becomes "squaresO" but keeps its letter, by which IsT still tells a T from
        // pieces of the same shape.
        piece.letter = pieceId;
        piece.tetrominoDataID = pieceId = id + std::string(pieceId);
        // The numbers are x and y in turn: 0, 0, 1, 0, 0, 1, 1, 1 is a square two wide, and 0, 0,
        // 0, 1, 0, 2, 0, 3 a bar one wide and four high.
        piece.monominosPoints = cells;
        piece.tSpinPoints = {50, 50, 50, 50, 50, 50, 50, 50};
        data.tetrominoDatas[pieceId] = piece;
    }
    data.dravixDatas[id] = rules;
}

// Plays pieces into chosen columns. The spawn handler stores the newest piece, and the helpers
// wait on that pointer to know when the next one can be moved.
class HudScoringTest : public HudTest {
protected:
    // The pointer must be null on entry when an earlier game was played, or the wait at the end is
    // over before the new game has a piece.
    void Begin(const std::string& rules) {
        App().ResetApp();
        PlayUntilOnly(home);
        Session().StartMinigame(rules);
        engine = Session().MainPlayerEngine();
        engine->Observables().OnSpawnTetromino.Add([this](Engine::Tetromino& spawned) { piece = &spawned; });
        PlayUntil([&] { return piece; });
    }
    bool IsT() const { return piece->Letter() == Engine::TetrominoLetter::T; }
    void Give(DravixEventType input) {
        // Cleared before the event, because the event may bring the next piece at once and
        // clearing afterwards would lose it. The input must be one that brings a piece, or the
        // wait has nothing to end it.
        piece = nullptr;
        engine->ApplyEvent(input);
        PlayUntil([&] { return piece; });
    }
    /// Keeps the first T that comes in the hold box, for the piece that is to spin.
    void Place(int column, bool spins = false) {
        // Holds in two cases: a T arrives for a plain place while none is kept, or a spin is
        // wanted while the T is in the box and another piece is in play. A T that arrives while
        // one is kept is placed like any other piece. A spin needs a T in play or kept, so plain
        // rounds have to come first.
        if (IsT() != spins && holdsT == spins) {
            Give(DravixEventType::Hold);
            holdsT = !spins;
        }
        // One event for each column: from column 4 to column 2 the distance is -2, which gives two
        // moves to the left.
        for (int way = column - piece->Point().x; way != 0; way += way < 0 ? 1 : -1)
            engine->ApplyEvent(way < 0 ? DravixEventType::MoveLeft : DravixEventType::MoveRight);
        if (spins) {
            // The turn comes once the piece has sunk to the bottom row, so the drop after it moves
            // the piece no further and the turn stays its last movement. This wait needs gravity.
            PlayUntil([&] { return piece->Point().y == 0; });
            engine->ApplyEvent(DravixEventType::RotateClockwise);
        }
        Give(DravixEventType::HardDrop);
    }
    void ClearWithSquares(int spinningColumn = -1) {
        // Five squares two wide fill the ten columns, and column 4 comes last and clears both
        // rows. A spin at 8 therefore clears nothing, and one at 4 clears two. The default of -1
        // matches no column.
        for (const int column : {0, 2, 8, 6, 4})
            Place(column, column == spinningColumn);
    }

    Ref<Engine::DravixEngine> engine;
    const Engine::Tetromino* piece = nullptr;
    bool holdsT = false;
};

TEST_F(HudScoringTest, TellsTheViewOfSpinsClearsAndLevelsAndCallsThemOneAtATime) {
    server.ChangeConfig([](Config::Data& data) {
        AddRulesWithOneShape(data, "squares", {0, 0, 1, 0, 0, 1, 1, 1});
        AddRulesWithOneShape(data, "bars", {0, 0, 0, 1, 0, 2, 0, 3});
    });
    StartAtHome();
    Begin("squares");
    std::string told;
    View()->OnTSpin.Add([&](TSpinType type, int rows) {
        told += (type == TSpinType::NoTSpin ? "-" : "T") + std::to_string(rows) + " ";
    });
    View()->OnAllClear.Add([&] { told += "clear "; });
    for (const int spinningColumn : {8, 4}) {
        for (int round = 0; round < 3; ++round) // a T comes at least once in thirteen
            ClearWithSquares();
        // The last square of a plain round adds only "clear": a clear without a spin is not told
        // through OnTSpin. The fifteen pieces of three rounds are enough to get a T into the box.
        EXPECT_TRUE(told.ends_with("clear -0 -0 -0 -0 clear ")) << told;
        told.clear();
        ClearWithSquares(spinningColumn);
        EXPECT_EQ(told, spinningColumn == 8 ? "-0 -0 T0 -0 clear " : "-0 -0 -0 -0 T2 clear ");
    }
    EXPECT_EQ(Score(), Format("{0:N0}", engine->CurrentScore()));

    // Still points to a piece of the old game, which would end the wait in Begin at once.
    piece = nullptr;
    Begin("bars");
    // Ten bars side by side fill four rows, and the one in column 4 clears them all. Gravity is
    // then turned off, so that the next piece does not fall while the calls are watched; hard
    // drops work without it.
    const auto clearFour = [&] {
        for (const int column : {0, 1, 2, 3, 9, 8, 7, 6, 5, 4})
            Place(column);
        engine->SetGravity(false);
        return WatchCalls(2.5);
    };
    holdsT = true; // so that it holds nothing
    EXPECT_EQ(clearFour(), Words{"All clear"});
    EXPECT_EQ(clearFour(), (Words{"Back to back", "All clear"}));
    // By now twelve rows are cleared, and the level rises between the eighth and the twelfth. Its
    // call takes its turn between the other two.
    EXPECT_EQ(clearFour(), (Words{"Back to back", "Level up", "All clear"}));

    struct Case {
        TSpinType type;
        int rows;
        Words calls;
    };
    // "Mini" is named only with no row or one. With two rows a mini spin reads like a full one,
    // and four rows have no word of their own, so only "T-spin" is left.
    for (const Case& spin : std::vector<Case>{{TSpinType::NoTSpin, 0, {}},
                                              {TSpinType::TSpin, 0, {"T-spin"}},
                                              {TSpinType::MiniTSpin, 0, {"Mini T-spin"}},
                                              {TSpinType::TSpin, 1, {"T-spin single"}},
                                              {TSpinType::MiniTSpin, 1, {"Mini T-spin single"}},
                                              {TSpinType::MiniTSpin, 2, {"T-spin double"}},
                                              {TSpinType::TSpin, 3, {"T-spin triple"}},
                                              {TSpinType::MiniTSpin, 4, {"T-spin"}}}) {
        View()->SetLevel(1, 60);
        View()->ShowTSpin(spin.type, spin.rows);
        EXPECT_EQ(WatchCalls(1), spin.calls);
    }

    VisualEffects::GameplayUIEffects& effects = *View()->VisualEffects();
    // One call stands and one waits when the alerts are turned off, and a third comes while they
    // are off. None of the three may show up after they are turned on again, so "Frenzy" stands
    // alone.
    effects.AllClearHandler();
    effects.BackToBackHandler(1);
    effects.ToggleAlerts(false);
    effects.ChangeLevelHandler(2);
    Frame();
    effects.ToggleAlerts(true);
    effects.StartFrenzyTimeHandler();
    EXPECT_EQ(WatchCalls(1.5), Words{"Frenzy"});
}

TEST_F(HudTest, TheTimersFollowAPieceFromItsSpawnToItsLock) {
    Engine::DravixEngine& engine = StartSolo();
    const GameTimersWidget& timers = *View()->GameTimers();
    int fallSteps = 0;
    engine.Observables().OnFallStep.Add([&](Engine::Tetromino&) { ++fallSteps; });
    PlayUntil([&] { return fallSteps == 3; });
    EXPECT_TRUE(timers.FallspeedTimer());
    // Brings the piece down quickly but does not lock it, so the lockdown timer can be seen
    // running.
    engine.ApplyEvent(DravixEventType::SoftDropStart);
    PlayUntil([&] { return timers.LockdownTimer(); });
    // The fall timer stops when the piece has locked, and the lockdown timer must have ended with
    // it.
    PlayUntil([&] { return !timers.FallspeedTimer(); });
    EXPECT_FALSE(timers.LockdownTimer());
    // Round brackets make four zeros; braces would make a list of the two numbers 4 and 0. The
    // next piece starts its list afresh, so it has fewer than four entries at first.
    EXPECT_EQ(timers.FallspeedTimes(), std::vector<float>(4, 0));
    PlayUntil([&] { return timers.FallspeedTimer(); });
    EXPECT_LT(timers.FallspeedTimes().size(), 4u);
}

} // namespace
} // namespace Quarrow::Vexa
