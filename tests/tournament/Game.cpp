// A tournament's playing screen, from the joined match to the end of the game. The game server is the test.
#include "config/DateTimes.h"
#include "engine/ScriptedPlayer.h"
#include "game/board/DravixHub.h"
#include "game/session/MinigameManager.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/drawing/Camera.h"
#include "tests/support/game/BattleLink.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"
#include "tournament/game/PrizeToasts.h"
#include "tournament/game/UIZentideController.h"
#include "tournament/game/ZentideBlockOutWidget.h"
#include "tournament/game/ZentideHighlightsWidget.h"

namespace Quarrow::Vexa {
namespace {

using Testing::BattleLink;

// Plays a cup with the test in the server's place. Calls such as link->OnCurrentPlayerLose() are
// the server's words to the app, and notices keeps what the app says to the link. Time is mostly
// given in engine steps, counted from the start of the first gate and running on through the
// breaks.
class CupGameTest : public ScreenTest {
protected:
    static constexpr auto home = "UIGameSelectionView", hud = "UIZentideView", question = "UILeaveCupPopupView",
                          error = "UIGenericPopupView", end = "UIZentideEndGameVideoPopupView",
                          winners = "UIWinnersLoadingPopupView";
    // Sixty steps make a second, so a gate lasts 30 seconds and a break 12.5. The gates begin at
    // steps 0, 2550 and 5100.
    static constexpr int gateSteps = 1800, breakSteps = 750;

    static MinigameManager& Session() { return *App().MinigameManager(); }
    // Works only while the cup's own screen is the current one.
    static Ref<UIZentideView> View() { return UI().GetCurrentUIController<UIZentideController>()->View(); }
    static std::string Label(std::string_view name) {
        return View()->Object().Find(name)->GetComponent<Text>()->Content();
    }
    /// Whether this part of the view can be seen.
    static bool Shows(std::string_view name) {
        const Ref<SceneObject> part = View()->Object().Find(name);
        // A part can be active and yet faded out completely, so both are checked.
        return part->IsActive() && CanvasGroup::StateOf(*part).alpha > 0;
    }
    static float CameraSize() { return Camera::Main()->orthographicSize; }

    /// As the lobby does when the server starts the game. The player is in the cup, and three are out in their city.
    void Join() {
        // Several tests join more than once in one run, and some start the app themselves
        // beforehand.
        if (!AppManager::Instance())
            StartAtHome();
        PlayUntilOnly(home);
        notices.clear();
        link = BattleLink::JoinCup(notices);
        // The cup is entered before its news arrives, and the match has begun before the screen is
        // asked for. The screen therefore finds its prizes, its counters and its link ready.
        App().ZentideManager()->EnterZentide(*App().ZentideManager()->EventToEnter());
        // Of 10 local players 7 are left, which makes the three beaten ones that later texts speak
        // of. The 87 returns in the report of a pause.
        App().ZentideManager()->ProcessPubSubMessage(News(87, 100, 7, 10));
        link->OnBattleStart(3);
        Session().StartMinigame(Config::GameMode::Zentide);
    }
    static Protocol::Common::ZentidePubSubMessage News(int active, int initial, int localActive, int localInitial) {
        Protocol::Common::ZentidePubSubMessage news;
        news.zentideCounters.emplace(active, initial, localActive, localInitial);
        // Two names and no third, so the third place on the podium has to stay hidden.
        news.miniGameMessage.emplace(Protocol::Common::LobbySocialInfo("Sol", "Valencia", "fox"));
        news.miniGameMessage->secondPlayer.emplace("Clover", "Melbourne", "owl");
        return news;
    }
    Engine::DravixEngine& StartCup() {
        Join();
        PlayUntil([] { return Session().IsPlayerPlaying(); });
        // Taken once play has begun, as the measure for the wider view of the breaks and of the
        // end.
        restSize = CameraSize();
        return Session().MainPlayerEngine();
    }
    /// From this step on, piles the pieces up where they appear until the stack has so many rows. Plays until the game
    /// or the first gate is over.
    void PileUp(int rows, int firstStep) {
        Engine::DravixEngine& engine = Session().MainPlayerEngine();
        Engine::ScriptedPlayer player(engine);
        player.givesUp = true;
        // Rows count from 0, so the highest y plus one is the number of rows; an empty board gives
        // 0.
        const auto height = [&] {
            int most = 0;
            for (const Engine::Monomino* cell : engine.GetBoardMonominos())
                most = std::max(most, cell->Point().y + 1);
            return most;
        };
        // Acts at most once per check and only while the pile is too low. Afterwards it just waits
        // for the end of the game or of the first gate, so in a later gate it would return at
        // once.
        PlayUntil(
            [&] {
                if (engine.Step() >= firstStep && height() < rows)
                    player.Act();
                return engine.IsGameOver() || engine.Step() >= gateSteps;
            },
            60);
    }
    // Returns at once if the step is already past. A gate and a break take 42.5 seconds together,
    // within the limit of 60.
    void PlayToStep(int step) {
        const Engine::DravixEngine& engine = Session().MainPlayerEngine();
        PlayUntil([&] { return engine.Step() >= step; }, 60);
    }
    /// What the link was told, but for the player's inputs and the measurements.
    Words Notices() const {
        Words rest = notices;
        std::erase_if(rest, [](auto& notice) { return notice.starts_with("input") || notice.starts_with("frames"); });
        return rest;
    }
    int Inputs() const {
        return int(std::ranges::count_if(notices, [](auto& notice) { return notice.starts_with("input"); }));
    }
    // For a game lost on the player's own board. The screen has to stay until they leave it, and
    // only then may the link be destroyed.
    void ExpectTheWayOut() {
        // Read before the three seconds, because the report must name the step at which the game
        // stopped. It ends in False for a lost game and in True for one played to its end.
        const int step = Session().MainPlayerEngine().Step();
        Play(3);
        EXPECT_EQ(Notices(), Words{Format("over {0} False", step)}) << "the server may not have everything yet";
        EXPECT_FALSE(Shows("Missed") || Shows("Clock"));
        EXPECT_GT(CameraSize(), 1.4f * restSize);
        EXPECT_TRUE(Label("Beaten").starts_with("You beat 3 in "));
        // With the game over, the back key leads on without asking whether to leave.
        keyboard.Press(Key::Escape);
        PlayUntilShown(end);
        ExpectNothingRuns();
        EXPECT_EQ(Notices().back(), "destroyed");
    }
    // The board, the link to the game's server and the channel with the counters are separate, and
    // each has to be gone.
    static void ExpectNothingRuns() {
        EXPECT_FALSE(Session().MainPlayerHub());
        EXPECT_FALSE(App().MultiplayerManager()->RealtimeServer());
        EXPECT_FALSE(App().MultiplayerManager()->PubNubConnection());
    }
    // Needs a game in progress, since only then does the back key bring the question.
    void Leave() {
        keyboard.Press(Key::Escape);
        PlayUntilShown(question);
        Press("Leave");
        PlayUntilOnly(home);
        ExpectNothingRuns();
    }

    // The link writes into this as long as it lives. Members are destroyed in reverse order, so it
    // has to be declared first.
    BattleLink::Notices notices;
    Ref<BattleLink> link;
    float restSize = 0;
};

TEST_F(CupGameTest, AWholeGameGoesThroughItsBreaksToTheWinners) {
    server.ChangeConfig([](Config::Data& data) { data.prizeDraws["third-gate"].value = 1; });
    Engine::DravixEngine& engine = StartCup();
    Engine::ScriptedPlayer player(engine);
    for (int gate = 1; gate <= 3; ++gate) {
        const int start = (gate - 1) * (gateSteps + breakSteps);
        PlayToStep(start + 2);
        EXPECT_EQ(Label("Trials"), Format("Gate {0} of 3", gate));
        // Two steps in, 1798 are left, or 29.97 seconds; the clock shows whole seconds that have
        // not yet begun to run out.
        EXPECT_EQ(Label("Time"), "00:29");
        EXPECT_EQ(CameraSize(), restSize);
        EXPECT_TRUE(Shows("Clock") && Shows("Points") && Shows("PlayersLeft"));
        // The comma makes the player act at each check, while only the step decides when to stop.
        // Without the moves the pieces would pile up and end the game early.
        PlayUntil([&] { return player.Act(), engine.Step() >= start + gateSteps; }, 60);
        TakeSounds();
        Play(1);
        EXPECT_TRUE(Shows("Passed"));
        EXPECT_TRUE(Has(TakeSounds(), "pass"));
        if (gate == 3)
            break;

        if (gate == 1)
            link->OnPrizeDrawAchieved("third-gate"); // too late for the toasts before the highlights
        // Four seconds after the gate the highlights are in full view, and the prize won meanwhile
        // has to keep quiet.
        Play(3);
        EXPECT_FALSE(Has(TakeSounds(), "prize"));
        EXPECT_GT(CameraSize(), 1.4f * restSize);
        EXPECT_FALSE(Shows("Clock") || Shows("Points") || Shows("PlayersLeft"));
        EXPECT_TRUE(Shows("Podium/First") && Shows("Podium/Second"));
        EXPECT_FALSE(Shows("Podium/Third"));
        EXPECT_EQ(Label("Rank"), "You're better than 33% of players");
        // Nine seconds into the break of 12.5 the highlights have gone. Now the prize held back is
        // heard, in the first break alone.
        Play(5);
        EXPECT_EQ(CameraSize(), restSize);
        EXPECT_FALSE(Shows("Highlights"));
        EXPECT_EQ(Has(TakeSounds(), "prize"), gate == 1);
        PlayToStep(start + gateSteps + breakSteps);
        EXPECT_EQ(Label("Time"), "00:30") << "it has run up meanwhile";
        // The sounds were taken a moment ago, so these are just the ones that count the next gate
        // in.
        EXPECT_EQ(TakeSounds(), (Words{"ready", "ready", "ready-go"}));
    }
    EXPECT_FALSE(Shows("OthersFinishing"));
    Play(2);
    EXPECT_FALSE(Shows("Passed"));
    EXPECT_TRUE(Shows("OthersFinishing")) << "until the server has decided";
    // All steps count, breaks included: 3 × 1800 + 2 × 750 = 6900.
    EXPECT_EQ(Notices(), Words{Format("over {0} True", 3 * gateSteps + 2 * breakSteps)});
    EXPECT_FALSE(Session().IsPlayerPlaying());
    EXPECT_EQ(Views(), Words{hud}) << "only the server decides";

    // Cleared so that what follows is due to the verdict alone. The link has to be destroyed once,
    // and not again when the screen goes.
    notices.clear();
    link->OnCurrentPlayerWin();
    EXPECT_EQ(Notices(), Words{"destroyed"});
    Play(0.3);
    EXPECT_FALSE(Shows("OthersFinishing"));
    PlayUntilShown(winners);
    PlayUntil([] { return !Session().MainPlayerHub(); });
    ExpectNothingRuns();
    EXPECT_EQ(Notices(), Words{"destroyed"});
}

TEST_F(CupGameTest, TheTimerWarnsAndTheCountersFollowTheChannel) {
    StartCup();
    const auto color = [] { return View()->Object().Find("Time")->GetComponent<Text>()->color; };
    // 660 steps are left, which is 11 seconds. The warning begins at 600, so one step beyond that
    // it must be seen and heard.
    PlayToStep(gateSteps - 660);
    EXPECT_EQ(Label("Time"), "00:11");
    EXPECT_FALSE(Shows("Danger"));
    TakeSounds();
    PlayToStep(gateSteps - 600 + 1);
    EXPECT_TRUE(Has(TakeSounds(), "pulse"));
    EXPECT_TRUE(Shows("Danger"));
    EXPECT_NE(color(), Color::White());
    PlayToStep(gateSteps);
    EXPECT_EQ(Label("Time"), "00:00");
    // The warning must not last into the break, where the clock runs up again.
    EXPECT_EQ(color(), Color::White());
    EXPECT_FALSE(Shows("Danger"));

    App().ZentideManager()->ProcessPubSubMessage(News(12, 100, 2, 10));
    EXPECT_EQ(Label("All") + " " + Label("Local"), "12 2");
}

TEST_F(CupGameTest, FrenzyBeginsWithThePointAfterTheGoal) {
    constexpr int goal = 300;
    Engine::DravixEngine& engine = StartCup();
    int frenzies = 0;
    View()->OnStartFrenzyTime.Add([&] { ++frenzies; });
    Engine::ScriptedPlayer player(engine);
    // Stops up to 45 points short of the goal, so that no single move leaps over it; the next line
    // makes sure of that.
    PlayUntil([&] { return player.Act(), engine.CurrentScore() >= goal - 45; });
    ASSERT_LT(engine.CurrentScore(), goal);
    engine.ApplyEvent(Engine::DravixEventType::SoftDropStart); // a point a row
    // Collects the scores that were seen. Unless 300 itself is among them, the check at the very
    // edge would never have taken place.
    std::set<int> scores;
    PlayUntil([&] {
        engine.ApplyEvent(Engine::DravixEventType::SoftDropStart);
        scores.insert(engine.CurrentScore());
        // The comparison gives 0 or 1, so it fails both when frenzy begins with the goal itself
        // and when it is announced twice.
        EXPECT_EQ(frenzies, engine.CurrentScore() > goal) << engine.CurrentScore();
        return engine.CurrentScore() > goal + 2;
    });
    EXPECT_TRUE(scores.contains(goal));
}

TEST_F(CupGameTest, AToastShowsAtOnceOrWaitsForTheBreak) {
    StartCup();
    // Shared, so the bag outlives the cup and can still report a prize after the player has left.
    const std::shared_ptr<PrizeDrawBag> prizes = App().ZentideManager()->PrizeDrawBag();
    const Ref<PrizeToasts> toasts = View()->PrizeToasts();
    // Writes one sign for each toast, + if it can be seen and - if not, and one ! for each prize
    // sound since the last call: "+!" is a single visible toast that has just been heard.
    const auto shown = [&] {
        std::string states;
        for (const Ref<SceneObject>& toast : toasts->Object().Children())
            states += toast->IsActive() ? "+" : "-";
        return states + std::string(std::size_t(std::ranges::count(TakeSounds(), "prize")), '!');
    };

    // A copy, so that the prizes in the bag keep their own pictures.
    Config::PrizeDraw draw = prizes->AllPrizeDraws().back();
    for (const char* asset : {"", "Nowhere"}) {
        draw.notificationAssetId = asset;
        prizes->OnPrizeDrawAchieved(draw);
    }
    const Words errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("asset missing: Nowhere"), std::string::npos);
    toasts->ShowHeldBack();
    EXPECT_EQ(shown(), "");

    // Three prizes but one toast: the $50 tell that it is the high score's.
    for (const char* id : {"champion", "top-3", "high-score"})
        prizes->AchievePrizeDraw(id);
    EXPECT_EQ(shown(), "+!");
    EXPECT_EQ(toasts->Object().Find("Amount")->GetComponent<Text>()->Content(), "$50");
    Play(0.5);
    EXPECT_EQ(PartsUnder(*toasts->Object().Children().front()), Words());
    // Prizes for a gate wait for the break. The type is asserted because the place in the list
    // alone doesn't promise it.
    const Config::PrizeDraw& forGate = prizes->AllPrizeDraws().at(3);
    ASSERT_EQ(forGate.type, Config::PrizeDrawType::Round);
    for (int times = 0; times < 2; ++times)
        prizes->OnPrizeDrawAchieved(forGate);
    // The first toast is still visible, and the two new ones exist but are hidden and silent.
    EXPECT_EQ(shown(), "+--");
    Play(3);
    // Two calls in a row must leave one toast visible and one sound, not two on top of each other.
    toasts->ShowHeldBack();
    toasts->ShowHeldBack();
    EXPECT_EQ(shown(), "-+!") << "the second took the place of the first";

    Leave();
    // The prize comes after the screen has gone. No toast may appear for it and nothing may be
    // heard.
    prizes->OnPrizeDrawAchieved(forGate);
    EXPECT_EQ(shown(), "");
}

TEST_F(CupGameTest, AFullBoardEndsTheGame) {
    const Engine::DravixEngine& engine = StartCup();
    // Asks for more rows than will fit, so the pile grows until the engine itself ends the game.
    PileUp(30, 0);
    Play(0.5);
    EXPECT_TRUE(engine.IsGameOver());
    EXPECT_TRUE(Shows("BlockOut"));
    for (const char* part : {"Marker", "Level"})
        EXPECT_FALSE(Session().MainPlayerHub()->Object().Find(part)->IsActive()) << part;
    ExpectTheWayOut();
}

TEST_F(CupGameTest, GarbageThatFindsNoRoomEndsTheGame) {
    const Engine::DravixEngine& engine = StartCup();
    // Begins 200 steps before the gate ends and stops at 18 rows. The board survives the gate, and
    // only the garbage that follows pushes it over the top.
    PileUp(18, gateSteps - 200);
    Play(0.5);
    EXPECT_FALSE(engine.IsGameOver());
    // Half a second has been played, yet the step stands still: the game has been stopped although
    // the engine doesn't call it over.
    EXPECT_EQ(engine.Step(), gateSteps);
    EXPECT_FALSE(Shows("BlockOut")) << "the garbage is seen first";
    ExpectTheWayOut();
}

TEST_F(CupGameTest, TheServersVerdictAloneEndsAGateABreakAndAScreenToCome) {
    // The verdict comes before the screen has loaded, within a gate, and two and 7.5 seconds into
    // the break.
    for (const int step : {0, 600, gateSteps + 120, gateSteps + 450}) {
        Join();
        if (step > 0) {
            PlayUntil([] { return Session().IsPlayerPlaying(); });
            PlayToStep(step);
        }
        link->OnCurrentPlayerLose();
        PlayUntilOnly(hud);
        Play(4);
        EXPECT_TRUE(Shows("BlockOut/Card"));
        EXPECT_FALSE(Shows("Clock") || Shows("Highlights") || Shows("NextGate") || Shows("Countdown"));
        EXPECT_FALSE(Session().IsPlayerPlaying());
        // Together with the four seconds before, this is longer than a whole break, so a next gate
        // that was still planned would show its clock by now.
        Play(10);
        EXPECT_FALSE(Shows("Clock"));
        App().ResetApp();
        PlayUntilOnly(home);
        ExpectNothingRuns();
        // Neither "exit" nor "over" is sent, because the server made the decision itself.
        EXPECT_EQ(Notices(), Words{"destroyed"});
    }
    Join();
    link->OnCurrentPlayerWin();
    PlayUntilShown(winners);
    EXPECT_FALSE(Session().IsPlayerPlaying());
}

TEST_F(CupGameTest, NothingPausesACupAndTheBackKeyAsksWhetherToLeave) {
    const Engine::DravixEngine& engine = StartCup();
    Testing::RecordingModule& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    LeaveAndReturn();
    View()->HandleSettingsClick();
    keyboard.Press(Key::Escape);
    PlayUntilShown(question);
    EXPECT_TRUE(
        std::ranges::any_of(analytics.Take(), [](auto& report) { return report.starts_with("ZentidePause|87|"); }));
    const int step = engine.Step();
    Play(0.5);
    // Half a second is 30 steps: the game runs on behind the question.
    EXPECT_EQ(engine.Step(), step + 30);
    keyboard.Press(Key::Space);
    EXPECT_EQ(Inputs(), 0) << "the player looks at the question";
    keyboard.Press(Key::Escape);
    PlayUntilOnly(hud);
    keyboard.Press(Key::Space);
    EXPECT_EQ(Inputs(), 1);

    // Five seconds into the break, so the player leaves while its highlights and its camera are
    // under way.
    PlayToStep(gateSteps + 300);
    analytics.Take();
    Leave();
    for (const std::string& report : analytics.Take())
        EXPECT_FALSE(report.starts_with("Event|")) << "no other game has been left: " << report;
    // Leaving by choice is told to the server before the link goes, unlike a defeat it has
    // decreed.
    EXPECT_EQ(Notices(), (Words{"exit", "destroyed"}));
    StartCup();
    EXPECT_FALSE(Shows("Highlights") || Shows("NextGate")) << "the break before was left in its middle";
    Play(1);
    EXPECT_TRUE(Shows("Clock"));
}

TEST_F(CupGameTest, ALostLinkIsToldAndLeadsHome) {
    const DisconnectedInfo full(DisconnectedReason::RealTimeError, "full",
                                Protocol::RealTime::RealTimeErrorReason::MaxPlayersReached);
    // The first round loses the link before play begins, because the match is full. The others
    // lose it within a gate and within a break, when reconnecting has been given up.
    for (const int step : {0, 300, gateSteps + 300}) {
        Join();
        if (step > 0) {
            PlayUntil([] { return Session().IsPlayerPlaying(); });
            PlayToStep(step);
        }
        Testing::RecordingModule& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
        link->OnNetworkDisconnected(step > 0 ? DisconnectedInfo(DisconnectedReason::AbortReconnect) : full);
        PlayUntilShown(error);
        EXPECT_TRUE(
            Has(analytics.Take(), step > 0 ? "ZtMiniGamePopupError|AbortReconnect" : "ZtMiniGamePopupError|full"));
        EXPECT_EQ(Texts().at(1), step > 0 ? "The game's server doesn't answer. It may be switched off."
                                          : "This match is full. Join the next one.");
        Play(4);
        // The message doesn't stop a game that was running, and a game that hadn't begun must not
        // begin behind it.
        EXPECT_EQ(Session().IsPlayerPlaying(), step > 0);
        Press("OK");
        PlayUntilOnly(home);
        ExpectNothingRuns();
        EXPECT_EQ(Notices(), Words{"destroyed"});
    }
    // A game of another kind has to start normally after the lost ones.
    StartSolo();
}

TEST_F(CupGameTest, ACupThatOpensMeanwhileDoesntChangeTheRules) {
    const Instant opens = clock.Utc() + std::chrono::seconds(20);
    server.ChangeConfig([&](Config::Data& data) {
        Config::Event& friday = data.events["friday-cup"];
        friday.previewStartTime = Config::FromDateTime(opens);
        // All later phases lie an hour ahead, so the cup stays in its preview but is already the
        // current one when the match begins.
        friday.mainStartTime = friday.mainEndTime = friday.recapEndTime =
            Config::FromDateTime(opens + std::chrono::hours(1));
    });
    StartAtHome();
    PlayUntil([&] { return clock.Utc() > opens; }, 30);
    // Without this the rules could be right merely because no other cup had come up.
    ASSERT_EQ(GetCurrentZentEventInfo()->eventId, "friday-cup");
    Join();
    EXPECT_EQ(Session().DravixDataId(), "three-gates");
}

TEST_F(CupGameTest, WithoutAMatchThePlayerIsToldAndComesHome) {
    StartAtHome();
    // The caller gets the exception and the player the message; one doesn't replace the other.
    EXPECT_THROW(Session().StartMinigame("three-gates"), Exception);
    PlayUntilShown(error);
    Press("OK");
    PlayUntilOnly(home);
    ExpectNothingRuns();
}

TEST_F(CupGameTest, WithoutGatesThereIsNoGame) {
    server.ChangeConfig([](Config::Data& data) { data.trialsDatas["three-gates"].gates.clear(); });
    // The refusal comes before a board is made, so there is nothing to clean up.
    EXPECT_THROW(Join(), Exception);
    EXPECT_FALSE(Session().MainPlayerHub());
}

TEST_F(CupGameTest, AScreenThatComesAfterItsGameLeadsHome) {
    StartAtHome();
    // Opened with empty actions and no game behind it, as when the game has ended while the screen
    // was loading.
    UI().ShowScreen<UIZentideController>(ViewModelID::UIZentideView, GameplayActions(), ZentideActions());
    PlayUntilShown(hud);
    PlayUntilOnly(home);
    StartCup();
}

TEST_F(CupGameTest, ARefusedDownloadLeadsHome) {
    Join();
    // Goes back while the game is still loading. The link exists by then, so the server is told
    // before it is destroyed.
    UI().GetCurrentUIController()->GoBack();
    PlayUntilOnly(home);
    EXPECT_EQ(Notices(), (Words{"exit", "destroyed"}));
    ExpectNothingRuns();
}

TEST_F(CupGameTest, AMinimisedWindowHoldsUpNeitherTheStartNorABreak) {
    Join();
    PlayUntilOnly(hud);
    // Only the change is reported, and frames go on. The start has to come within four seconds all
    // the same.
    Lifecycle::Report(Lifecycle::Change::Pause);
    PlayUntil([] { return Session().IsPlayerPlaying(); }, 4);
    Lifecycle::Report(Lifecycle::Change::Resume);
    Frame();
    EXPECT_FALSE(Shows("Countdown"));

    // This test calls Join instead of StartCup, so it has to take the measure itself.
    restSize = CameraSize();
    for (const int step : {gateSteps - 60, gateSteps + breakSteps + 60}) {
        PlayToStep(step);
        // Fourteen seconds are 840 steps in a single frame. From step 1740 that leads to 2580,
        // just beyond the break's end at 2550. The second time it stays inside gate 2, which lasts
        // until 4350.
        Frame(14); // the machine has slept over the break, or a part of the next gate
        Play(2);
        EXPECT_EQ(CameraSize(), restSize);
        EXPECT_TRUE(Shows("Clock"));
        EXPECT_EQ(Label("Trials"), "Gate 2 of 3");
        EXPECT_FALSE(Shows("Highlights") || Shows("NextGate"));
    }
}

TEST(CupTexts, TellHowThePlayerStands) {
    struct Case {
        int beaten, total;
        bool isLeading;
        const char *standing, *blockOut;
    };
    // The percentage leaves the player out of the total: 3 of 9 others are 33%, 9 of 9 are 100%.
    // Nobody beaten gives the number remaining instead, unless the player is alone. Leading goes
    // before any percentage but doesn't change the text shown on being out.
    for (const Case& player : {Case{3, 10, false, "You're better than 33% of players", "You beat 3 in Bergen"},
                               Case{9, 10, false, "You're better than 100% of players", "You beat 9 in Bergen"},
                               Case{0, 10, false, "10 Players remaining locally", "First out in Bergen"},
                               Case{0, 1, false, "You're the top player locally", "First out in Bergen"},
                               Case{3, 10, true, "You're the top player locally", "You beat 3 in Bergen"}}) {
        EXPECT_EQ(ZentideHighlightsWidget::StandingText(player.beaten, player.total, player.isLeading),
                  player.standing);
        EXPECT_EQ(ZentideBlockOutWidget::ScoreText("Bergen", player.beaten, player.total), player.blockOut);
    }
}

} // namespace
} // namespace Quarrow::Vexa
