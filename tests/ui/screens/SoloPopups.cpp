/*
 * Opens the pause, result and rating popups and the theme selection over the home screen and
 * answers them by finger and keyboard. Callbacks write into the shared list of reports, which the
 * tests compare and empty, so a second answer would show up as an extra word. Several tests press
 * again, or too early, to prove that a popup answers once and not before it is ready. The rating
 * and theme tests also compare the requests sent and the player stored on the server, with replies
 * failed or held back where their order matters.
 */
#include "app/polling/PollingManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/requests/IServerConnection.h"
#include "protocol/config.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/format/Format.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/home/UIRateUsPopupController.h"
#include "ui/screens/home/UIThemeSelectionController.h"
#include "ui/screens/solo/UIMarathonBlockoutPopupController.h"
#include "ui/screens/solo/UIQuitGamePopupController.h"

namespace Quarrow::Vexa {
namespace {

class SoloPopupTest : public ScreenTest {
protected:
    // Recording starts once home is reached, so requests made during the start are not counted.
    void SetUp() override {
        StartAtHome();
        server.RecordRequests();
    }

    // For buttons whose popup may already be closing at the second press; callers expect a single
    // answer.
    void PressTwice(std::string_view label) {
        Press(label);
        Press(label);
    }
    // Returns as soon as the view exists plus one frame, not when it is fully shown, so the caller
    // can watch the popup come in. The callback closes the popup through its argument, because the
    // variable does not exist yet when the callback is made.
    Ref<SceneObject> ShowResult(int score) {
        const auto onDone = [this](Ref<UIMarathonBlockoutPopupController> popup) {
            reports.push_back("done");
            UI().ClosePopup(popup);
        };
        const auto popup = UI().ShowPopup<UIMarathonBlockoutPopupController>(
            std::make_shared<UIMarathonBlockoutModel>("UIMarathonBlockoutPopupView", score, onDone));
        PlayUntil([&] { return bool(popup->View()); });
        Frame();
        return popup->View()->Object();
    }
    // Waits for an answer before the next request. This keeps the games in order and also keeps
    // the captured flag alive until the callback has used it. The last half second lets a popup
    // that the answer calls for appear.
    void FinishGames(int count) {
        for (int game = 0; game < count; ++game) {
            bool answered = false;
            App().ServerConnection()->RequestAddSoloGameResult("game" + std::to_string(++games), 100, 1, clock.Utc(),
                                                               [&](auto*) { answered = true; });
            PlayUntil([&] { return answered; });
        }
        Play(0.5);
    }

    // Goes on counting across calls, so ids are not repeated: after nine games the next one is
    // "game10".
    int games = 0;
};

TEST_F(SoloPopupTest, ThePausePopupAnswersOnceAndCloses) {
    // With nothing selected, Escape and Enter both resume. The first Tab selects the button that
    // resumes and the second the one that quits.
    const std::pair<Action, const char*> cases[] = {
        {[&] { PressTwice("Resume"); }, "resume"},
        {[&] { PressTwice("Quit"); }, "quit"},
        {[&] { keyboard.Press(Key::Escape); }, "resume"},
        {[&] { keyboard.Press(Key::Enter); }, "resume"},
        {[&] { keyboard.Press(Key::Tab), keyboard.Press(Key::Enter); }, "resume"},
        {[&] { keyboard.Press(Key::Tab), keyboard.Press(Key::Tab), keyboard.Press(Key::Enter); }, "quit"},
    };
    for (const auto& [answer, expected] : cases) {
        UI().ShowPopup<UIQuitGamePopupController>(std::make_shared<UIQuitGameModel>(
            "UIQuitGamePopupView", [&] { reports.push_back("resume"); }, [&] { reports.push_back("quit"); }));
        // Pressed before the popup has come in, so it must not count as an answer; nor must Space
        // once it is shown.
        keyboard.Press(Key::Escape);
        PlayUntilShown("UIQuitGamePopupView");
        keyboard.Press(Key::Space);
        EXPECT_EQ(reports, Words{});
        answer();
        PlayUntilOnly("UIGameSelectionView");
        // Takes the list and leaves it empty for the next case. Exactly one word is expected, even
        // where the button was pressed twice.
        EXPECT_EQ(std::exchange(reports, {}), Words{expected});
    }
}

TEST_F(SoloPopupTest, TheResultLeavesTheBoardInSightAndCannotBeDismissedBeforeItHasCountedUp) {
    // Zero has nothing to count up, so few numbers and ticks are expected. 2147483647 is the
    // largest 32-bit int, which a count that overflowed would not reach.
    const std::tuple<int, const char*, bool, Action> cases[] = {
        {48250, "48,250", true, [&] { PressTwice("Done"); }},
        {0, "0", false, [&] { keyboard.Press(Key::Enter); }},
        {2147483647, "2,147,483,647", true, [&] { Press("Done"); }},
    };
    for (const auto& [score, written, counts, dismiss] : cases) {
        // Drops the sounds of the previous case, among them the press that closed its popup.
        TakeSounds();
        const Ref<SceneObject> popup = ShowResult(score);
        const Ref<Text> label = popup->Find("Score")->GetComponent<Text>();
        // Early in the opening both the dimming and the sheet are still transparent, so the board
        // can be seen, and the count has not begun.
        Play(0.4);
        EXPECT_EQ(CanvasGroup::StateOf(*popup->Find("Dim")).alpha, 0);
        EXPECT_EQ(CanvasGroup::StateOf(*popup->Find("Sheet")).alpha, 0);
        EXPECT_EQ(label->Content(), "0");

        std::set<std::string> numbers;
        float largest = 0;
        // Tries to dismiss the popup twenty times during the count and samples the label in
        // between. A score of 48250 gives many different numbers, while 0 gives just "0".
        for (int tap = 0; tap < 20; ++tap) {
            finger.Tap(popup->Find("Done"));
            keyboard.Press(Key::Enter);
            numbers.insert(label->Content());
            largest = std::max(largest, label->Object().LocalScale().x);
        }
        PlayUntilShown("UIMarathonBlockoutPopupView");
        keyboard.Press(Key::Space);
        EXPECT_EQ(reports, Words{});
        EXPECT_EQ(Texts(), (Words{"Nice run!", "Score", written, "Done"}));
        EXPECT_EQ(numbers.size() > 5, counts);
        // Holds for zero as well: the label swells briefly even when there is nothing to count.
        EXPECT_GT(largest, 1.02f);
        const Words sounds = TakeSounds();
        EXPECT_EQ(std::ranges::count(sounds, "tick") > 5, counts);
        // The early taps on the button must not even make its sound.
        EXPECT_TRUE(Has(sounds, "dusk") && !Has(sounds, "press"));

        dismiss();
        PlayUntilOnly("UIGameSelectionView");
        EXPECT_EQ(std::exchange(reports, {}), Words{"done"});
    }
}

TEST_F(SoloPopupTest, ARatingIsAskedForWhenTheServerSaysSoAndTheAnswerGoesBack) {
    // Nine finished games are not enough; the tenth makes the server ask.
    FinishGames(9);
    EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
    FinishGames(1);

    const std::tuple<const char*, bool, bool> cases[] = {
        {"Maybe later", false, false}, {"Don't ask again", false, true}, {"Rate Vexa", true, false}};
    for (const auto& [answer, rated, refused] : cases) {
        PlayUntilShown("UIRateUsPopupView");
        // A second check while the popup is open must not put another on top of it.
        UIRateUsPopupController::Check();
        Play(0.1);
        EXPECT_EQ(Views(), (Words{"UIGameSelectionView", "UIRateUsPopupView"}));
        server.RecordRequests();
        PressTwice(answer);
        Play(0.5);
        EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
        EXPECT_EQ(server.Requests("player/rateus/handle").size(), 1u);
        EXPECT_EQ(server.Player().rateUsConfig->hasRated, rated);
        EXPECT_EQ(server.Player().rateUsConfig->hasPressedDontAskAgain, refused);
        // Taking the calls empties the list, so a case counts its own: the store page opens once
        // for a rating and not at all for the other answers.
        EXPECT_EQ(std::ranges::count(host.TakeCalls(), "OpenUrl|" + server.Origin() + "/app/android"), int(rated));

        // Prepares the next case by withdrawing the refusal and asking again. The answer to one
        // more game then brings this to the client. The rating comes last and needs no such step.
        if (!rated) {
            server.EditPlayer([](Profile::Player& player) {
                player.rateUsConfig->hasPressedDontAskAgain = false;
                player.rateUsConfig->showRateUs = true;
            });
            FinishGames(1);
        }
    }

    using Record = std::optional<Profile::RateUs>;
    // The first profile has no rating record, which the check has to cope with; the others hold an
    // answer already given.
    for (const Record& record : {Record(), Record({true, false, {}, true}), Record({false, true, {}, true})}) {
        ProfileManager::Player()->rateUsConfig = record;
        UIRateUsPopupController::Check();
        EXPECT_FALSE(UI().IsPopupActive<UIRateUsPopupController>());
    }
}

TEST_F(SoloPopupTest, AnAnswerThatTheServerNeverHearsAsksForNothingMore) {
    server.EditPlayer([](Profile::Player& player) { player.rateUsConfig->showRateUs = true; });
    // The flag was set on the server, so a poll is needed before the client can know of it.
    App().PollingManager()->ForcePollAll();
    PlayUntilShown("UIRateUsPopupView");
    // The answer fails, so the server may go on saying that a rating is wanted. After twenty
    // seconds for the failure to play out, another poll must still not bring the popup back.
    server.Inject(Local::Fault::Status(502), {"player/rateus/handle"});
    Press("Maybe later");
    Play(20);
    App().PollingManager()->ForcePollAll();
    Play(1);
    EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
}

TEST_F(SoloPopupTest, ARatingIsAskedForOnceWhateverComesInBetween) {
    server.EditPlayer([](Profile::Player& player) { player.rateUsConfig->showRateUs = true; });
    const auto poll = [&] { App().PollingManager()->ForcePollAll(); };
    poll();
    PlayUntilShown("UIRateUsPopupView");

    // Another popup that opens and closes at once must not make the game forget that the rating
    // popup is already there.
    UI().ClosePopup(UI().ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView));
    poll();
    Play(1);
    EXPECT_EQ(Views(), (Words{"UIGameSelectionView", "UIRateUsPopupView"}));

    server.Inject(Local::Fault::Stall(), {"player/poll", 1});
    poll();
    // Makes sure that the reply was formed before the player answers. It is then out of date when
    // released and must not open the popup again.
    PlayUntil([&] { return server.HeldReplies() == 1; });
    Press("Don't ask again");
    PlayUntilOnly("UIGameSelectionView");
    server.Release();
    Play(1);
    EXPECT_TRUE(server.Player().rateUsConfig->hasPressedDontAskAgain);
    EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
}

// Runs the theme selection with a catalogue and configuration of its own, written before the start
// so that the game loads them.
class ThemeSelectionTest : public ScreenTest {
protected:
    void SetUp() override {
        std::string list;
        // The order differs on purpose from that of the tiles. "Unlisted" gets no tile, and
        // neither does "NzDuskfern", which is made inactive below.
        for (const char* id : {"Unlisted", "Anime", "Minimal", "NzDuskfern", "Korvu", "Base"})
            list += Format(R"(<list id="{0}"/>)", id);
        resources.Write("themes/catalog.xml", "<DravixThemeCatalog>" + list + "</DravixThemeCatalog>");
        server.ChangeConfig([](Config::Data& data) {
            // Gives two themes the same place. "Base" is expected before "Minimal" although the
            // catalogue names them the other way round.
            data.themes["Base"].sortOrder = data.themes["Minimal"].sortOrder;
            data.themes["NzDuskfern"].active = false;
        });
        StartAtHome();
        server.RecordRequests();
        analytics = &Testing::RecordingModule::AddTo(*App().Analytics());
    }

    void Open() {
        UI().ShowScreen<UIThemeSelectionController>(ViewModelID::UIThemeSelectionView);
        PlayUntilOnly("UIThemeSelectionView");
    }
    /// The ids of the tiles, the highlighted one with a star.
    Words Tiles() const {
        Words ids;
        for (const auto& tile : UI().CurrentScreenView()->Object().GetComponentsInChildren<ThemePreview>())
            ids.push_back(tile->ThemeId() + (tile->Object().Find("Chosen")->ActiveSelf() ? "*" : ""));
        return ids;
    }
    /// With a double tap, whose second half must not press what lies behind the popup.
    void Answer(std::string_view theme, std::string_view answer) {
        Press(theme);
        // The spot is kept for both taps, since by the second one the popup may be closing.
        const Testing::Spot button = PlayUntilShown("UIThemeConfirmPopupView")->Find(answer);
        // Makes sure that the popup asks about the tile that was pressed.
        EXPECT_EQ(Texts().front(), theme);
        finger.Tap(button);
        Play(0.25);
        finger.Tap(button);
    }
    // Also empties the recording, so a later call sees new events only.
    Words ThemeEvents() const {
        Words events = analytics->Take();
        std::erase_if(events, [](const std::string& event) { return !event.starts_with("Event|PLAYERTheme"); });
        return events;
    }
    std::size_t Updates() const { return server.Requests("player/preferences/change").size(); }

    Testing::RecordingModule* analytics = nullptr;
};

TEST_F(ThemeSelectionTest, OnlyAConfirmedNewThemeIsSentAndTheServerKeepsIt) {
    Open();
    EXPECT_EQ(Tiles(), (Words{"Korvu", "Base*", "Minimal", "Anime"}));
    Answer("Red Dot", "Cancel");
    PlayUntilOnly("UIThemeSelectionView");
    const Words events = ThemeEvents();
    // Stops the test here if an event is missing, because both are read by index below.
    ASSERT_EQ(events.size(), 2u);
    EXPECT_TRUE(events[0].starts_with("Event|PLAYERThemeReview") && events[0].find("Red Dot") != std::string::npos)
        << events[0];
    EXPECT_TRUE(events[1].starts_with("Event|PLAYERThemeCancel") && events[1].find("Red Dot") != std::string::npos)
        << events[1];
    EXPECT_EQ(Tiles(), (Words{"Korvu", "Base*", "Minimal", "Anime"}));

    // Confirming the theme already in use goes home without sending anything.
    Answer("Sunrise Valley", "Confirm");
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(Updates(), 0u);

    Open();
    Answer("Paper Clouds", "Confirm");
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(Updates(), 1u);
    // Tiles are pressed by their title but stored by id: "Paper Clouds" is "Korvu".
    EXPECT_EQ(server.Player().playerPreferences->selectedTheme, "Korvu");
    Open();
    EXPECT_EQ(Tiles(), (Words{"Korvu*", "Base", "Minimal", "Anime"}));
    keyboard.Press(Key::Escape);
    PlayUntilOnly("UIGameSelectionView");
}

TEST_F(ThemeSelectionTest, AThemeWithoutItsPictureIsShownAndCanBeChosen) {
    // Written before the screen opens, so the tile meets the broken picture when it loads.
    resources.Write("sprites/minimal/tile.svg", "no picture");
    Open();
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(Tiles(), (Words{"Korvu", "Base*", "Minimal", "Anime"}));
    Answer("Red Dot", "Confirm");
    PlayUntilOnly("UIGameSelectionView");
    // The earlier errors were taken, so this is a new one, and the choice still reaches the
    // server.
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(server.Player().playerPreferences->selectedTheme, "Minimal");
}

TEST_F(ThemeSelectionTest, APreviewOnItsWayInTakesNoSecondTapAndLeavesWithItsScreen) {
    Open();
    Press("Summer Sky");
    const auto view = UI().CurrentScreenView().As<UIThemeSelectionView>();
    // Calls the view directly, as a quick second tap on another tile would, since the popup may
    // already cover the tiles.
    view->OnThemeSelected(view->ThemeCatalog().GetTheme("Korvu"));
    // The popup is still coming in at this point, so neither the button nor Enter may confirm the
    // theme yet.
    Play(0.15);
    Press("Use theme");
    keyboard.Press(Key::Enter);
    PlayUntilShown("UIThemeConfirmPopupView");
    EXPECT_EQ(Texts().front(), "Summer Sky");
    EXPECT_EQ(ThemeEvents().size(), 1u);

    // Leaves while the popup is open: it has to go along with its screen, and nothing may be sent.
    ShowHomeScreen();
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(Updates(), 0u);
}

} // namespace
} // namespace Quarrow::Vexa
