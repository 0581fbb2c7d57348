// Whatever happens during a cup, the player comes to a home from which the next cup starts. Nothing of the last one
// runs there any more. All this is played on a slow machine.
#include "app/profile/PlayerPrefsSugar.h"
#include "backend/requests/IServerConnection.h"
#include "backend/video/VideoManager.h"
#include "config/EventSchedule.h"
#include "engine/DravixEngine.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/scene/Routine.h"
#include "server/links/GameServer.h"
#include "tests/support/Videos.h"
#include "tests/support/game/GameRecord.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"

#include <random>

namespace Quarrow::Vexa {
namespace {

// Strikes a cup with resets, lost links, pauses and changed data, and checks that the player gets
// home with nothing left running. A table of cases goes through `Try`, which enters a cup,
// strikes, answers the views up to home and compares what is left with the counts that `SetUp`
// took there. The methods that enter build on each other and begin by sleeping into the next
// period. So one application plays all the cases of a test, and each case also shows that a cup
// can be entered after the one before.
class CupFaultTest : public ScreenTest {
protected:
    static constexpr auto home = "UIGameSelectionView", details = "UIZentideDetailsView",
                          rules = "UIZentideLegalPopupView", lobby = "UIZentLobbyView", hud = "UIZentideView",
                          celebration = "UIWinnersLoadingPopupView", winners = "UIZentideWinnerPopupView",
                          summary = "UIPrizeDrawsSummaryPopupView", ending = "UIZentideEndGameVideoPopupView",
                          message = "UIGenericPopupView";
    /// The times of the quick cup, in seconds since the start of its preview.
    static constexpr double period = 240, lobbyOpens = 45, lobbyCloses = 100, gameStarts = 105;
    static constexpr int gateSteps = 300;
    // A quarter adds up without rounding, so six seconds are exactly 24 frames.
    static constexpr double frame = 0.25;

    // `enter` leads to the moment and `strikes` does the harm. `heals` undoes it for the next
    // case, and stays empty where nothing lasts.
    struct Case {
        const char* what;
        Action enter, strikes;
        std::string next; // the view that the player has to answer then, or home
        Action heals{};
    };

    CupFaultTest() : ScreenTest({480, 1038}, {}, 9) { Testing::OpenWebVideosAsStills(); }

    /// The gates are so short that a player gets through them without a move.
    void SetUp() override {
        // This comes before the start, so that the game begins with the short gates. The copy is
        // taken after the edit, so putting it back later keeps them short.
        server.ChangeConfig([this](Config::Data& data) {
            for (auto& [id, gate] : data.trialGateDatas)
                gate.duration = gateSteps;
            configuration = data;
        });
        StartAtHome();
        // With this set, the banner is expected to lead straight to the details or the rules, with
        // no question about the location in between.
        PlayerPrefsSugar::SetInt("LocationBannerDontShowAgain", 1);
        PlayUntilOnly(home);
        Frame(1);
        // Taken before the first cup. `ExpectQuietHome` measures every later home against these
        // two counts, so nothing of a cup may be in them.
        objectsAtHome = ObjectsInUse();
        routinesAtHome = Routines::Current().Count();
    }

    void TearDown() override {
        Settle(); // until then, the server may write into the record
        replay.reset();
        ScreenTest::TearDown();
    }

    // The order matters: the player comes home while the harm still lasts, and it is healed after
    // that. Healing any earlier would hide a way home that needs the server.
    void Try(const std::vector<Case>& cases) {
        for (const Case& one : cases) {
            SCOPED_TRACE(one.what);
            one.enter();
            one.strikes();
            std::vector<std::string> answered = ComeHome();
            // Without this, `front` would have nothing to return when the player had no view to
            // answer. That is how a case expects `home`.
            answered.push_back(home);
            EXPECT_EQ(answered.front(), one.next);
            if (one.heals)
                one.heals();
            ExpectQuietHome();
        }
    }

    // Rounds up to whole frames: 0.3 seconds take two, and zero seconds take none.
    void Wait(double seconds) {
        for (double waited = 0; waited < seconds; waited += frame)
            Frame(frame);
    }
    // The condition is asked before the first frame, so one that already holds lets no time pass.
    // The limit is 120 seconds of the game's time, half a period.
    void Await(const std::function<bool()>& condition) {
        for (double waited = 0; !condition(); waited += frame) {
            ASSERT_LT(waited, 120) << testing::PrintToString(Views()) << testing::PrintToString(Texts());
            Frame(frame);
        }
    }
    // The view has to be the last of `Views()`, so one that lies under a popup doesn't count yet.
    void AwaitView(const std::string& view) {
        Await([&] { return Views().back() == view; });
        PlayUntilShown(view);
    }

    // Each of these enters another cup, and goes through it up to this moment.

    /// The time since the start of the present cup's preview.
    double Second() const {
        // This holds because the previews start at multiples of the period since the epoch. 1000
        // seconds after it, the fourth full period ended at 960, and the result is 40.
        return std::fmod(std::chrono::duration<double>(clock.Utc().time_since_epoch()).count(), period);
    }
    /// `second` counts from the start of the next cup's preview.
    void SleepUntil(double second) {
        // One long frame into the next period, even if `second` is still to come in this one. From
        // second 130 to 37 it takes 240 - 130 + 37 = 147 seconds.
        Frame(period - Second() + second);
        Play(1.1); // the game looks for the event once a second
    }
    void OpenBanner() { finger.Tap(Testing::Spot(UI().CurrentScreenView()->Object().Find("Cup"))); }
    void EnterDetails() {
        // Second 37, when the lobby is still closed and the banner leads to the details.
        SleepUntil(lobbyOpens - 8);
        OpenBanner();
        AwaitView(details);
    }
    void EnterRules() {
        // Second 92, when the lobby is open and the banner leads to the rules. Some seven seconds
        // are left to accept them.
        SleepUntil(lobbyCloses - 8);
        OpenBanner();
        AwaitView(rules);
    }
    void EnterLobby() {
        EnterRules();
        Press("Accept");
        AwaitView(lobby);
    }
    void EnterCountdown() {
        EnterLobby();
        AwaitView(hud);
    }
    void EnterGate() {
        EnterCountdown();
        Await([] { return App().MinigameManager()->IsPlayerPlaying(); });
        Frame(frame);
    }
    void EnterBreak() {
        EnterGate();
        // The first gate ends at step 300, so this is 200 steps into what follows it.
        Await([] { return App().MinigameManager()->MainPlayerEngine().Step() > gateSteps + 200; });
    }
    void EnterCelebration() {
        EnterGate();
        // Being anywhere among the views is enough here, unlike in `AwaitView`.
        Await([this] { return Has(Views(), celebration); });
    }
    void EnterSummary() {
        EnterCelebration();
        AwaitView(winners);
        Press("Continue");
        AwaitView(summary);
    }
    void EnterEnding() {
        EnterSummary();
        Press("Continue");
        AwaitView(ending);
    }

    /// Presses whatever leads on. Returns the views that the player has answered.
    Words ComeHome() {
        Words answered;
        // Home has to stay alone for two seconds on end, since a late popup may still cover it.
        // The other limit, 300 seconds, leaves room for a whole cup that the player has yet to sit
        // through after accepting the rules.
        for (double atHome = 0, played = 0; atHome < 2 && played < 300; played += frame) {
            Frame(frame);
            atHome = Views() == Words{home} ? atHome + frame : 0;
            if (atHome > 0)
                continue;
            // Copied before the press, which may close the view.
            const std::string view = Views().back();
            // The details have none of the labels below. They are closed by key and don't count as
            // answered.
            if (view == details)
                keyboard.Press(Key::Escape);
            // One press a frame, and the first label found wins. The next frame looks at the views
            // afresh.
            for (const char* label : {"Accept", "OK", "Continue", "Home"})
                if (Has(Texts(), label)) {
                    answered.push_back(view);
                    Press(label);
                    break;
                }
        }
        return answered;
    }
    // Called when `ComeHome` has returned, and in `Try` after the healing.
    void ExpectQuietHome() {
        ASSERT_EQ(Views(), Words{home});
        const MultiplayerManager& matches = *App().MultiplayerManager();
        EXPECT_FALSE(matches.RealtimeServer() || matches.PubNubConnection());
        EXPECT_FALSE(App().MinigameManager()->MainPlayerHub());
        EXPECT_FALSE(App().ZentideManager()->PrizeDrawBag());
        for (const VideoPlayerId film : {VideoPlayerId::ZentidePlayer, VideoPlayerId::ZentideEndPlayer})
            EXPECT_FALSE(App().VideoManager()->GetOrCreateVideoPlayer(film)->IsPrepared());
        EXPECT_EQ(App().Analytics()->ZentideId() + App().Analytics()->InstanceId(), "");
        // Routines may take a while to end, so this waits for the count to fall instead of
        // checking it once.
        Await([this] { return Routines::Current().Count() <= routinesAtHome; }); // those of home itself come and go
        // The allowance is for the whole test, not for each cup, because the base stays that of
        // `SetUp`. A leak of three objects a cup passes six times with 18, and fails at the
        // seventh with 21.
        EXPECT_LT(ObjectsInUse(), objectsAtHome + 20);
    }

    // Makes the game ask the server, and plays on until the answer is there. So a change has
    // arrived before the player goes on.
    void LoadProfile() {
        bool isLoaded = false;
        App().ServerConnection()->RequestPlayerPoll([&] { isLoaded = true; });
        Await([&] { return isLoaded; });
    }
    // Changes nothing yet: the edit runs when a case strikes or heals. It is captured by value,
    // since the parameter is gone by then.
    Action Configure(std::function<void(Config::Data&)> edit) {
        return [this, edit] {
            server.ChangeConfig(edit);
            LoadProfile();
        };
    }
    // Sets both values each time, so one call with the good ones undoes any other.
    Action ChangePlayer(bool isEligible, Profile::BanState state) {
        return [=, this] {
            server.EditPlayer([&](Profile::Player& player) {
                player.zentideInfo->eligible = isEligible;
                player.basicInfo->banState = state;
            });
            LoadProfile();
        };
    }

    // The methods as actions, so that the tables can name them.
    const Action enterDetails = [this] { EnterDetails(); }, enterRules = [this] { EnterRules(); },
                 enterLobby = [this] { EnterLobby(); }, enterCountdown = [this] { EnterCountdown(); },
                 enterGate = [this] { EnterGate(); }, enterBreak = [this] { EnterBreak(); },
                 enterCelebration = [this] { EnterCelebration(); };
    std::optional<Testing::GameRecord> game, replay; // of the last cup
    // As `SetUp` left it, with the short gates.
    Config::Data configuration;
    int objectsAtHome = 0;
    std::size_t routinesAtHome = 0;
};

TEST_F(CupFaultTest, AResetOfTheApplicationEndsACupAtAnyMoment) {
    const Action reset = [] { App().ResetApp(); };
    const auto beginToCelebrate = [this] {
        EnterGate();
        // The connection is given up before the celebration shows, and the reset falls into this
        // gap.
        Await([] { return !App().MultiplayerManager()->RealtimeServer(); });
    };
    Try({{"in the details", enterDetails, reset, home},
         {"before the rules", enterRules, reset, home},
         {"in the lobby", enterLobby, reset, home},
         {"in the countdown", enterCountdown, reset, home},
         {"in a break", enterBreak, reset, home},
         {"right after the verdict", beginToCelebrate, reset, home},
         {"in the celebration", enterCelebration, reset, home},
         {"at the end", [this] { EnterEnding(); }, reset, home}});
}

TEST_F(CupFaultTest, ALostServerIsToldAndAShortBreakIsNot) {
    Local::GameServer& links = server.GameServer();
    const Action cut = [&] { links.CutLinks(); };
    // Listening stops first. The other way round, the game could link up again in between. `cut`
    // leaves the server listening, so there the link can be restored.
    const Action lose = [&] {
        links.SetListening(false);
        links.CutLinks();
    };
    const Action loseChannel = [&] { server.SetListening(false); };
    const Action loseAll = [=] { lose(), loseChannel(); };
    // Opens both, whichever was closed, so that one action heals every case.
    const Action heal = [&] { links.SetListening(true), server.SetListening(true); };
    // Heals within the strike, before `ComeHome`, and so the case needs no `heals`.
    const Action loseAllForAWhile = [=, this] { loseAll(), Wait(6), heal(); };
    Try({{"the link breaks in the lobby", enterLobby, cut, winners},
         {"the link is lost in the lobby", enterLobby, lose, message, heal},
         {"the link is lost in the countdown", enterCountdown, lose, message, heal},
         {"the link is lost in a break", enterBreak, lose, message, heal},
         {"the channel and the boards are lost in the lobby", enterLobby, loseChannel, message, heal},
         {"all is lost in a gate", enterGate, loseAll, message, heal},
         {"all is lost for a while in a gate", enterGate, loseAllForAWhile, winners}});
}

TEST_F(CupFaultTest, SecondsWithoutTheNetworkCostNothing) {
    server.WatchReplays([this](const std::string&, Engine::DravixEngine& engine) { replay.emplace(engine); });
    Local::GameServer& links = server.GameServer();
    const MultiplayerManager& matches = *App().MultiplayerManager();
    MinigameManager& session = *App().MinigameManager();
    session.OnGameControllerCreated.Add([&] { game.emplace(session.MainPlayerEngine()); });
    // A fixed seed, so that each run draws the same numbers.
    std::mt19937 random(1);
    for (int times = 0; times < 14; ++times) {
        SCOPED_TRACE(times);
        // Together with the choice of outages, this makes four combinations that repeat every four
        // cups.
        const bool givesUp = times % 2 == 0;
        const auto outages = times % 4 < 2 ? std::pair(Outage::Refusals, Outage::LostPackets)
                                           : std::pair(Outage::LostPackets, Outage::Refusals);
        // Second 75 and not 92 as in `EnterRules`, because the rules are accepted into an outage
        // of seven seconds and the lobby closes at 100.
        SleepUntil(lobbyOpens + 30);
        OpenBanner();
        AwaitView(rules);
        Press("Accept");
        PlayThrough(Outage::LostPackets, 7);
        AwaitView(lobby);
        // The outage of eight seconds moves on by two with each cup. It begins at 88 in the first,
        // well before the start at 105, at 98 in the sixth, right across it, and at 114 in the
        // last.
        Await([&] { return Second() > gameStarts - 17 + 2 * times; });
        PlayThrough(outages.first, 8);

        Await([&] { return session.IsPlayerPlaying(); });
        Engine::ScriptedPlayer player(session.MainPlayerEngine());
        player.givesUp = givesUp;
        // No frame passes between the last input and the end of this wait, so the cut below comes
        // before that input is sent.
        Await([&] {
            for (int act = 0; act < 9 && session.IsPlayerPlaying(); ++act)
                player.Act();
            return !session.IsPlayerPlaying();
        });
        if (times % 4 < 2) // before the last input has left
            links.CutLinks();
        else
            Wait(frame * double(random() % 2));
        PlayThrough(outages.second, std::uniform_real_distribution(3.0, 8.0)(random));
        // The records are compared when the connection has been given up. Before that, the server
        // may still lack the inputs that the outage held back.
        Await([&] { return !matches.RealtimeServer(); });
        EXPECT_EQ(game->moments, replay->moments);
        const Words answered = ComeHome();
        // Who gives up ends in the game's own view and sees no winners. Who plays on sees the
        // winners and the summary.
        EXPECT_EQ(Has(answered, hud), givesUp);
        EXPECT_EQ(Has(answered, winners) && Has(answered, summary), !givesUp);
        ExpectQuietHome();
    }
}

TEST_F(CupFaultTest, TheCupGoesOnWhileTheWindowIsMinimised) {
    // Frames go on during the pause. In `sleep` below, the same time passes in a single frame, as
    // on a machine that stood still.
    const auto minimise = [this](double seconds) {
        return [=, this] {
            Lifecycle::Report(Lifecycle::Change::Pause);
            Wait(seconds);
            Lifecycle::Report(Lifecycle::Change::Resume);
        };
    };
    const auto sleep = [this](double seconds) {
        return [=, this] {
            Lifecycle::Report(Lifecycle::Change::Pause);
            Frame(seconds);
            Lifecycle::Report(Lifecycle::Change::Resume);
        };
    };
    // The lengths are made to cross a time of the cup. The rules come up at about second 93, so 12
    // seconds lead past the closing at 100, and from the lobby past the start at 105.
    Try({{"over the opening of the lobby", enterDetails, minimise(12), rules},
         {"over the end of the lobby, before the rules", enterRules, minimise(12), message},
         {"over the start", enterLobby, minimise(12), winners},
         {"over the end of a gate", enterGate, minimise(8), winners},
         {"asleep over the start", enterLobby, sleep(12), winners},
         {"asleep for too long", enterGate, sleep(70), hud}});
}

TEST_F(CupFaultTest, ANewConfigurationOrProfileLeadsNowhere) {
    using Profile::BanState;
    const Action changePrizes = Configure([](Config::Data& data) {
        // The right side is copied in full before `[]` adds the new entry.
        data.prizeDrawSets["new"] = Config::PrizeDrawSet(data.prizeDrawSets.at("cup"));
        data.prizeDrawSets.erase("cup");
        for (auto& [id, event] : data.zentideEvents)
            event.prizeDrawSetId = "new";
    });
    const Action changeGame = Configure([](Config::Data& data) {
        data.dravixDatas.erase("three-gates");
        for (auto& [id, event] : data.zentideEvents)
            event.dravixDataId = "five-gates";
    });
    const Action cancel = Configure([](Config::Data& data) {
        data.zentideEvents.erase("quick-cup");
        data.events.erase("quick-cup");
    });
    const Action makeItTheLast = Configure([](Config::Data& data) {
        Config::Event& event = data.events["quick-cup"];
        // The repetition is read when the case strikes, since it is another one for each cup.
        event = Config::SampleAtRepetition(event, App().ZentideManager()->ZentEventInfo()->repeatCount);
        event.eventId = "quick-cup";
        // The other cup goes too, so that none is left to follow.
        data.zentideEvents.erase("friday-cup");
    });
    const Action keepBoardsOpen =
        Configure([](Config::Data& data) { data.settings->zentideWinnerLeaderboardRetries = 0; });
    const Action restore = Configure([this](Config::Data& data) { data = configuration; });
    const Action forgive = ChangePlayer(true, BanState::NonBanned);
    // A cup that the player has entered goes on to its winners, even if its prizes, its game or
    // the cup itself are gone from the configuration.
    Try({{"other prizes before the rules", enterRules, changePrizes, rules, restore},
         {"other prizes in the lobby", enterLobby, changePrizes, winners, restore},
         {"another game in the lobby", enterLobby, changeGame, winners, restore},
         {"no cup before the rules", enterRules, cancel, rules, restore},
         {"no cup in the lobby", enterLobby, cancel, winners, restore},
         {"the last cup", enterGate, makeItTheLast, winners, restore},
         {"boards that never close", enterGate, keepBoardsOpen, message, restore},
         {"banned before the rules", enterRules, ChangePlayer(true, BanState::Banned), rules, forgive},
         {"not eligible in the lobby", enterLobby, ChangePlayer(false, BanState::NonBanned), winners, forgive},
         {"blacklisted in a gate", enterGate, ChangePlayer(false, BanState::Blacklisted), winners, forgive}});
    // Asked once after all the cases, so a failure here doesn't tell which of them left the error.
    EXPECT_EQ(TakeErrors(), Words());
}

TEST_F(CupFaultTest, WhoLeavesMayComeBackAtOnce) {
    EnterLobby();
    // All three returns have to fit into the few seconds before the lobby closes. Nobody presses
    // "Accept" again: the banner leads straight back.
    for (int times = 0; times < 3; ++times) {
        keyboard.Press(Key::Escape);
        PlayUntilOnly(home);
        OpenBanner();
        PlayUntilShown(lobby);
    }
    Await([] { return App().MinigameManager()->IsPlayerPlaying(); });
    // During the game, the same key asks first, and leaving is final for this cup.
    keyboard.Press(Key::Escape);
    PlayUntilShown("UILeaveCupPopupView");
    Press("Leave");
    PlayUntilOnly(home);
    OpenBanner(); // of the next cup
    PlayUntilOnly(details);
}

} // namespace
} // namespace Quarrow::Vexa
