// A finger that taps, drags, scrolls and types at random over all menus and through solo games, battles and cups, in
// all themes, while the server has every kind of trouble. The same seed gives the same walk:
//
//     VEXA_FINGER_SEED=17 VEXA_FINGER_STEPS=5000 build/debug/bin/ui-tests --gtest_filter=RandomFinger.*
#include "app/errors/ErrorManager.h"
#include "app/profile/PlayerPrefsSugar.h"
#include "app/profile/ProfileManager.h"
#include "backend/requests/IServerConnection.h"
#include "config/DateTimes.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/controls/InputField.h"
#include "runtime/core/Screen.h"
#include "runtime/motion/Tween.h"
#include "server/links/GameServer.h"
#include "tests/ui/screens/ScreenTest.h"
#include "themes/framework/DravixThemeCatalog.h"

#include <charconv>
#include <map>
#include <random>

namespace Quarrow::Vexa {
namespace {

using Local::Fault;

// An unset variable gives the default. A text that doesn't start with a number gives 0, which as a
// number of steps means that no step is taken.
unsigned Setting(const char* variable, unsigned otherwise) {
    const char* value = std::getenv(variable);
    return value ? unsigned(std::strtoul(value, nullptr, 10)) : otherwise;
}

// Every choice draws from the one generator, random, so a seed fixes the whole sequence of draws.
// Adding, removing or reordering a draw changes the rest of the walk for known seeds. TakeAStep
// picks between the finger, the keys, a running game and an event around the game; GoHome then
// proves that the app can still be led back from wherever the walk has ended.
class RandomFinger : public ScreenTest {
protected:
    static constexpr const char* home = "UIGameSelectionView";

    RandomFinger() : ScreenTest({480, 1038}, {}, 9) {}

    // Chance

    int Below(int end) { return int(random() % unsigned(end)); }
    // Below gives 0 to end - 1 and divides by end, which therefore must not be 0. OneIn(4) is true
    // when the remainder is 0, one time in four.
    bool OneIn(int count) { return Below(count) == 0; }
    // The size comes from the array's type, so the index can't run past the end. An entry that is
    // listed twice is drawn twice as often, as with "prize" in AnyMessage.
    template <class T, std::size_t size>
    const T& OneOf(const T (&choices)[size]) {
        return choices[Below(int(size))];
    }
    Vector2 AnyPixel() {
        // Read anew for each pixel, as Resize may have changed the screen. The braces below
        // evaluate from left to right, so x is drawn before y.
        const Vector2 size = Screen::Size();
        return {float(Below(int(size.x))), float(Below(int(size.y)))};
    }
    std::string AnyText() {
        // Covers what texts from a server or a keyboard may hold: nothing, markup, placeholders,
        // joined emoji, bytes that aren't valid UTF-8, line breaks and great length. One of these
        // twelve is drawn each time.
        static const std::string texts[] = {"",
                                            " ",
                                            "Tess",
                                            "<b>Bo</b><br><color=sun>ld",
                                            "<link=\"file:///etc/passwd\">x",
                                            "{inbox.kind.name} {0} {",
                                            "👩‍👩‍👧🇳🇿😀 \u0301",
                                            "\xff\xfe\x80",
                                            "tess@mail.example",
                                            "one\ntwo\n\n\nthree",
                                            std::string(3000, 'W'),
                                            "Many words. Many words. Many words. Many words. Many words."};
        return OneOf(texts);
    }

    // What the finger does

    static Ref<UIView> FrontView() {
        // The last view found counts as the foremost. There may be none, for instance while the
        // app restarts, so AnySpot and UseTheKeys check the result for null.
        const std::vector<Ref<UIView>> views = UI().Object().GetComponentsInChildren<UIView>();
        return views.empty() ? nullptr : views.back();
    }
    /// The middle of a control, mostly of the foremost view, or any pixel.
    Vector2 AnySpot() {
        // The list stays empty when there is no view, when the view has no controls and in one
        // case out of five by chance. In all three a pixel is drawn instead.
        std::vector<Ref<Control>> controls;
        if (const Ref<UIView> front = FrontView(); front && !OneIn(5))
            controls = front->Object().GetComponentsInChildren<Control>();
        return controls.empty() ? AnyPixel() : Testing::Spot(controls[std::size_t(Below(int(controls.size())))]).pixel;
    }
    void UseTheFinger() {
        // The difference of two pixels can point in any direction and be nearly as long as the
        // screen. It is drawn before the switch, so gestures that don't need it use up its draws
        // too.
        const Vector2 way = AnyPixel() - AnyPixel();
        // The special gestures get one case in ten each; the remaining half are plain taps.
        switch (Below(10)) {
        case 0:
            return finger.Drag(AnySpot(), way, 0.1);
        case 1:
            return finger.Flick(AnySpot(), way);
        case 2:
            // Below(21) - 10 runs from -10 to 10, so the wheel turns both ways or not at all.
            return finger.Wheel(AnySpot(), {0, float(Below(21) - 10)});
        case 3: {
            Testing::Finger second(*this, 1);
            // The first finger stays down while the second taps, and then is lifted or, one time
            // in three, cancelled as the system may do.
            finger.Down(AnySpot());
            second.Tap(AnySpot());
            return OneIn(3) ? finger.Cancel() : finger.Up();
        }
        case 4: {
            // Drawn once for both taps, so that they fall on the same spot.
            const Vector2 spot = AnySpot();
            finger.Tap(spot);
            return finger.Tap(spot);
        }
        default:
            return finger.Tap(AnySpot());
        }
    }
    /// So that a form can be sent.
    void FillIn(const std::vector<Ref<InputField>>& fields) {
        for (const Ref<InputField>& field : fields) {
            EventSystem::Select(field); // wherever it has been scrolled to
            // Selects what the field holds, so that the typed text replaces it instead of being
            // added.
            keyboard.Press({Key::LeftControl, Key('a')});
            // Three times in four the address is typed. Otherwise it is the first 20 bytes of a
            // text, which can split a character: in the emoji text the joined family takes 18
            // bytes, so the cut falls inside the next sign.
            keyboard.Type(OneIn(4) ? AnyText().substr(0, 20) : "tess@mail.example");
        }
    }
    void UseTheKeys() {
        static const std::vector<Key> presses[] = {{Key::Escape},
                                                   {Key::Tab},
                                                   {Key::Tab},
                                                   {Key::LeftShift, Key::Tab},
                                                   {Key::Enter},
                                                   {Key::Space},
                                                   {Key::Up},
                                                   {Key::Down},
                                                   {Key::Left},
                                                   {Key::Right},
                                                   {Key::Home},
                                                   {Key::End},
                                                   {Key::LeftControl, Key('a')},
                                                   {Key::LeftControl, Key('x')},
                                                   {Key::LeftControl, Key('v')},
                                                   {Key::Backspace}};
        const Ref<UIView> front = FrontView();
        // Filling in comes before the key, so an Enter drawn below may send the completed form.
        if (front && OneIn(3))
            FillIn(front->Object().GetComponentsInChildren<InputField>());
        keyboard.Press(OneOf(presses));
    }

    // What happens to the game meanwhile

    void TroubleTheServer() {
        static const std::string paths[] = {"",
                                            "/bundles/android/rankings.bin",
                                            "player/poll",
                                            "player/preferences/change",
                                            "inbox/read",
                                            "inbox/bulkread",
                                            "inbox/completeform",
                                            "zentide/match",
                                            "leaderboard/fetchwinners",
                                            "v2/requests.json",
                                            Local::ConfigPath};
        // The fault is aimed at one of the paths, for one to four requests. The target is drawn
        // even for cases that don't use it.
        const Local::Target target{OneOf(paths), 1 + Below(4)};
        // Of fifteen cases, two stall, two release held replies and two mend everything, so that
        // trouble builds up but also ends during the walk.
        switch (Below(15)) {
        case 0:
            return server.Inject(Fault::Status(502), target);
        case 1:
            return server.Inject(Fault::CutOff(), target);
        case 2:
            return server.Inject(Fault::BrokenBody(), target);
        case 3:
            return server.Inject(Fault::Refusal(VEXA::Protocol::ErrorReason::RenewSessionToken), target);
        case 4:
            return server.ExpireSessions();
        case 5:
            // Drawing the new state, rather than switching off, lets a server that is gone come
            // back by the same case.
            return server.SetListening(OneIn(2));
        case 6:
        case 7:
            return server.Inject(Fault::Stall(), target);
        case 8:
        case 9:
            return server.Release();
        case 10:
            return server.GameServer().CutLinks();
        case 11:
            return server.GameServer().SetListening(OneIn(2));
        case 12:
            return server.GameServer().SetMuted(OneIn(2));
        default:
            return MendTheServer();
        }
    }
    // Has to undo each lasting state that TroubleTheServer can bring about, or it would reach into
    // the checks at home. Expired sessions and cut links aren't undone here: the app has to
    // recover from those itself.
    void MendTheServer() {
        // Faults go before the held replies are released, so that requests sent in response don't
        // run into them again.
        server.ClearFaults();
        server.SetListening(true);
        server.Release();
        server.GameServer().SetListening(true);
        server.GameServer().SetMuted(false);
    }

    Profile::InboxMessage AnyMessage(int number) {
        // The last display isn't configured, and ChangeTheConfiguration may have removed "cup", so
        // messages also arrive whose display can't be found.
        static const char* const displays[] = {"news", "cup", "prize", "prize", "no such display"};
        Profile::InboxMessage message(std::to_string(number), AnyText(), AnyText(), 0, OneIn(2), OneIn(2),
                                      OneOf(displays), "test");
        message.previewBody = AnyText();
        message.bodyHeader = AnyText();
        message.prizeDisplay = AnyText();
        message.prizeDrawId = OneIn(2) ? "top-10" : AnyText();
        message.zentideEventId = OneIn(2) ? "friday-cup" : AnyText();
        // Otherwise both times keep the values that the constructor gave them.
        if (OneIn(2))
            message.timestamp = message.zentideGameStartTime = Config::FromDateTime(clock.Utc());
        return message;
    }
    /// More than a page, with the player on the second one. A new season has none of these points.
    void FillTheRankings() {
        // The rivals are created once and their ids kept; later calls just add points, as after a
        // change of season.
        while (rivals.size() < 70)
            rivals.push_back(server.AddPlayer(AnyText()));
        // Rivals get 1 to 70 points in the order of the list, and the player 20. Starting from
        // nothing, 50 rivals are ahead and one has as many. A second call doubles these points and
        // so keeps the order.
        for (int points = 0; const std::string& rival : rivals)
            server.AddPoints(++points, rival);
        server.AddPoints(20);
    }
    std::string AnyTheme() {
        const auto themes = Resources::Require<Theme::DravixThemeCatalog>("themes/catalog");
        // One time in twenty the id is any text, so that the app also meets a theme missing from
        // the catalog.
        return OneIn(20) ? AnyText() : themes->List()[std::size_t(Below(int(themes->List().size())))].id;
    }
    void ChangeTheProfile() {
        server.EditPlayer([this](Profile::Player& player) {
            std::vector<Profile::InboxMessage> messages;
            // The count is drawn once, from 0 to 19, and the growing list itself is the counter.
            // Its size also gives each message its number.
            for (int count = Below(20); std::ssize(messages) < count;)
                messages.push_back(AnyMessage(int(messages.size())));
            player.inboxMessages = std::move(messages);
            player.basicInfo->cityId = AnyText();
            player.location->city = AnyText();
            player.zentideInfo->eligible = OneIn(2);
            player.basicInfo->banState = OneIn(8) ? Profile::BanState::Banned : Profile::BanState::NonBanned;
            player.playerPreferences->selectedAvatar = OneIn(2) ? "owl" : AnyText();
            player.playerPreferences->selectedTheme = AnyTheme();
            player.rateUsConfig->showRateUs = OneIn(4);
            // Cleared each time, so that an earlier answer doesn't keep the question for a rating
            // away for the rest of the walk.
            player.rateUsConfig->hasRated = player.rateUsConfig->hasPressedDontAskAgain = false;
        });
        // The edit above changes the server's player; the app learns of it through this poll.
        App().ServerConnection()->RequestPlayerPoll({});
    }
    void ChangeTheConfiguration() {
        using View = Config::LeaderboardViewType;
        static const std::vector<View> views[] = {
            {View::Global}, {View::City, View::Global}, {View::Global, View::Region, View::City}, {}};
        server.ChangeConfig([this](Config::Data& data) {
            data.leaderboards["season"].leaderboardViewTypes = OneOf(views);
            // Putting the display back as a copy of "news" lets later calls remove it again.
            if (OneIn(2))
                data.inboxDisplays.erase("cup");
            else
                data.inboxDisplays["cup"] = Config::InboxDisplay(data.inboxDisplays.at("news"));
            // ChangeTheProfile often selects the owl, so a player may hold an avatar that can't be
            // chosen any more.
            data.avatars["owl"].active = OneIn(2);
        });
    }
    void LeaveForAWhile() {
        Lifecycle::Report(Lifecycle::Change::Pause);
        // Up to two frames still run after the pause is reported.
        Frames(Below(3));
        if (OneIn(2)) {
            // A single frame of up to a million seconds, which is more than eleven days, so
            // sessions and seasons can end while the player is away.
            Frame(Below(1'000'000));
            FillTheRankings();
        }
        Lifecycle::Report(Lifecycle::Change::Resume);
        Frame();
    }
    /// At home, waits for the quick cup and enters it, mostly while its lobby is open. Elsewhere, lets the time pass.
    void TakePartInACup() {
        if (Views() != Words{home}) {
            for (int frames = Below(60); frames > 0; --frames)
                Frame(0.25);
            return;
        }
        constexpr int period = 240, lobbyIsOpen = 92;
        const auto now = std::chrono::floor<std::chrono::seconds>(clock.Utc().time_since_epoch()).count();
        // Goes to the start of the next period and on into it. If 100 of the 240 seconds have
        // passed, 140 lead to the next start and 92 more into the open lobby, 232 together. One
        // time in four the second part is any moment of the period.
        Frame(double(period - now % period + (OneIn(4) ? Below(period) : lobbyIsOpen)));
        // Seventy frames at sixty a second last a little longer than the second between two looks.
        Frames(70); // the game looks for the event once a second
        if (Views() != Words{home})
            return; // the session has run out meanwhile
        if (const Ref<SceneObject> banner = UI().CurrentScreenView()->Object().Find("Cup"); banner->IsActive())
            finger.Tap(Testing::Spot(banner));
        // Gives the view behind the banner half a second to open, and a question to appear if
        // there is one.
        Frames(30);
        if (Has(Texts(), "Accept"))
            Press("Accept");
    }
    /// At home; a battle's lobby takes a quarter of a minute.
    void StartAGame() {
        const char* const game = OneIn(2) ? "Solo" : "Battle";
        // Press needs a button with this label, and it may be missing even at home.
        if (Views() != Words{home} || !Has(Texts(), game))
            return;
        Press(game);
        // A quarter of a minute is 60 of these frames. Below(80) reaches that one time in four, so
        // many battles are still in their lobby when the next step comes.
        for (int frames = Below(80); frames > 0; --frames)
            Frame(0.25);
    }
    void LetSomethingHappen() {
        static const Vector2 sizes[] = {{480, 1038}, {1080, 1920}, {360, 640}, {1200, 800}};
        switch (Below(12)) {
        case 0:
            return ChangeTheProfile();
        case 1:
            return ChangeTheConfiguration();
        case 2:
            return LeaveForAWhile();
        case 3:
            return Resize(OneOf(sizes));
        case 4:
            // One time in four the whole app restarts; otherwise a popup shows any two texts.
            return OneIn(4) ? App().RestartApp()
                            : App().ErrorManager()->ShowErrorPopup(AnyText(), AnyText(), "Fine", {});
        case 5:
            return OneIn(4) ? App().ResetApp() : TroubleTheServer(); // as when a match is lost
        case 6:
        case 7:
            return StartAGame();
        case 8:
        case 9:
            return TakePartInACup();
        default:
            return TroubleTheServer();
        }
    }

    /// Plays as a good player would, for up to twenty seconds, or gives up. The app may restart meanwhile.
    void PlayTheGame() {
        // Becomes null when the app restarts during the loop, so the condition tests it before
        // asking whether the game still runs.
        const Ref<MinigameManager> games = App().MinigameManager();
        Engine::ScriptedPlayer player(games->MainPlayerEngine());
        player.givesUp = OneIn(6);
        for (int frames = Below(1200); frames > 0 && games && games->IsPlayerPlaying(); --frames) {
            // Acts every eighth frame, right after the condition has been checked and before Frame
            // can end the game, so the engine still exists.
            if (frames % 8 == 0)
                player.Act();
            Frame();
        }
    }

    void TakeAStep() {
        // During a restart there may be no app or no managers. Then just the finger and the keys
        // act, since the other branches go through App().
        const bool isRunning = AppManager::Instance() && App().ManagersLoaded();
        // The branches are tried in turn: an event one time in five, then half of the rest for a
        // game that is running, then the keys one time in four, and else the finger.
        if (isRunning && OneIn(5))
            LetSomethingHappen();
        else if (isRunning && App().MinigameManager()->IsPlayerPlaying() && OneIn(2))
            PlayTheGame();
        else if (OneIn(4))
            UseTheKeys();
        else
            UseTheFinger();
        // Three times in four at most four frames pass, so the next step can fall into the middle
        // of a transition.
        Frames(OneIn(4) ? Below(60) : Below(5));
        // This walk doesn't check calls to the host or sounds; they are taken so that they don't
        // pile up over thousands of steps.
        host.TakeCalls();
        TakeSounds();
    }

    /// Presses Escape, or a button of a popup that doesn't take that key. The winner of a cup may have to wait a minute
    /// for the others.
    void GoHome() {
        Lifecycle::Report(Lifecycle::Change::Resume);
        // Twenty rounds of seven seconds are 140 seconds, enough for the minute a winner may wait.
        for (int presses = 0; presses < 20; ++presses) {
            Play(6); // for what still comes in, and for a call that waits before its next attempt
            const Words before = Views();
            if (before == Words{home})
                return;
            // With Escape, these popups would close and lead back into the game, round after
            // round. Without it the views stay the same, so the comparison below hands over to
            // PressAButton.
            if (!Has({"UIQuitGamePopupView", "UILeaveBattlePopupView", "UILeaveCupPopupView"}, before.back()))
                keyboard.Press(Key::Escape); // which these popups take as a wish to stay
            Play(1);
            if (Views() == before)
                PressAButton();
        }
        // FAIL ends this method but not the test, which is why the callers wrap it in
        // ASSERT_NO_FATAL_FAILURE.
        FAIL() << "It can't get home. Views: " << testing::PrintToString(Views())
               << " Texts: " << testing::PrintToString(Texts());
    }
    void PressAButton() {
        const std::vector<Ref<Button>> buttons = FrontView()->Object().GetComponentsInChildren<Button>();
        const auto usable = std::ranges::find_if(buttons, [](const Ref<Button>& button) { return button->IsUsable(); });
        // If no button can be used yet, nothing is pressed and GoHome tries again in its next
        // round.
        if (usable != buttons.end())
            finger.Tap(*usable);
    }

    /// Nothing comes over the board for ten seconds.
    void PlaySoloInPeace() {
        Engine::DravixEngine& engine = StartSolo();
        Engine::ScriptedPlayer player(engine);
        // The engine takes one step a frame while nothing holds it up, so 600 frames, ten seconds,
        // must add exactly 600 steps. A popup that paused the game would leave it short.
        const int step = engine.Step(), frames = 600;
        for (int frame = 0; frame < frames; ++frame) {
            if (frame % 8 == 0)
                player.Act();
            Frame();
        }
        ASSERT_EQ(engine.Step(), step + frames) << testing::PrintToString(Texts());
        // Escape during a game brings up the question whether to quit, and its "Quit" leads back
        // home.
        keyboard.Press(Key::Escape);
        Play(1);
        Press("Quit");
        PlayUntilShown(home);
    }
    /// A bundle that can't be downloaded is logged as an error.
    Words UnexpectedErrors() {
        Words errors = TakeErrors();
        // Failed downloads are the expected result of the injected trouble and of a server that is
        // gone. Other errors stay in the list and fail the test.
        std::erase_if(errors,
                      [](const std::string& error) { return error.find("downloading asset bundle") != error.npos; });
        return errors;
    }

    std::mt19937 random;
    std::vector<std::string> rivals; // their ids
};

TEST_F(RandomFinger, AlwaysFindsHomeAndLeavesNothingBehind) {
    const unsigned seed = Setting("VEXA_FINGER_SEED", 1);
    const int steps = int(Setting("VEXA_FINGER_STEPS", 200));
    // Printed first, so that a failed run can be repeated with the same walk.
    std::cout << "VEXA_FINGER_SEED=" << seed << " VEXA_FINGER_STEPS=" << steps << "\n";
    random.seed(seed);
    // Changed before the start, so that the app loads these durations from the beginning.
    server.ChangeConfig([](Config::Data& data) {
        for (auto& [id, gate] : data.trialGateDatas)
            gate.duration = 300; // so that a cup ends before the next hundred steps
    });
    StartAtHome();
    PlayerPrefsSugar::SetInt("LocationBannerDontShowAgain", 1);
    FillTheRankings();
    // Counted after the rankings are filled, as the base for the checks at home.
    const int objectsAtStart = ObjectsInUse();
    for (int step = 1; step <= steps; ++step) {
        SCOPED_TRACE("Step " + std::to_string(step));
        TakeAStep();
        // Home is checked after each full hundred: with the default of 200 steps twice, and with
        // fewer than 100 not at all.
        if (step % 100 == 0) {
            // The server has to work again before the poll below, which waits for its answer.
            MendTheServer();
            ASSERT_NO_FATAL_FAILURE(GoHome());
            bool isAnswered = false;
            App().ServerConnection()->RequestPlayerPoll([&] { isAnswered = true; });
            // The callback writes to a local variable, so the wait also makes sure that it has run
            // before the variable is gone.
            PlayUntil([&] { return isAnswered; });
            // The margin allows for objects that are loaded once and kept. What is left over from
            // each visit to a view would add up and go beyond it.
            EXPECT_LT(ObjectsInUse(), objectsAtStart + 100);
            EXPECT_LT(Scene::ObjectCount(), 7500) << "each view twice";
            EXPECT_LT(Routines::Current().Count(), 10u);
            EXPECT_LT(Tweens::Current().Count(), 20u);
            // At home no link to a match or a cup may be left, and analytics must have forgotten
            // the last event.
            EXPECT_FALSE(App().MultiplayerManager()->RealtimeServer());
            EXPECT_FALSE(App().MultiplayerManager()->PubNubConnection());
            EXPECT_EQ(App().Analytics()->ZentideId(), "");
        }
        // Checked after each step, so that the trace names the step that caused the error.
        ASSERT_EQ(UnexpectedErrors(), Words());
    }
}

TEST_F(RandomFinger, FindsHomeAndPlaysInPeaceWhenTheServerIsGone) {
    random.seed(Setting("VEXA_FINGER_SEED", 1));
    // The default of 200 steps gives two rounds; fewer than 100 give none.
    const int rounds = int(Setting("VEXA_FINGER_STEPS", 200)) / 100;
    StartAtHome();
    FillTheRankings();
    for (int round = 1; round <= rounds; ++round) {
        SCOPED_TRACE("Round " + std::to_string(round));
        // The order matters: each round ends with the server gone, so the way home and the solo
        // game below have to work without it.
        for (const bool isThere : {true, false}) {
            server.SetListening(isThere);
            server.GameServer().SetListening(isThere);
            // Links that already stand are cut too, besides refusing new ones.
            if (!isThere)
                server.GameServer().CutLinks();
            server.EditPlayer([this](Profile::Player& player) {
                player.inboxMessages = {AnyMessage(1), AnyMessage(2), AnyMessage(3)};
            });
            // In the second half of the round nobody answers this poll, and the app must cope with
            // that during the steps below.
            App().ServerConnection()->RequestPlayerPoll({});
            for (int step = 0; step < 25; ++step) {
                OneIn(4) ? UseTheKeys() : UseTheFinger();
                Frames(Below(40));
            }
        }
        ASSERT_NO_FATAL_FAILURE(GoHome());
        ASSERT_NO_FATAL_FAILURE(PlaySoloInPeace());
        ASSERT_EQ(UnexpectedErrors(), Words());
        host.TakeCalls();
        TakeSounds();
    }
}

} // namespace
} // namespace Quarrow::Vexa
