/*
 * Tests the popups that open over the home screen: which texts they show, what their buttons run
 * and what closes them. A test shows a popup through UI(), plays until its view appears and
 * presses buttons by their labels. Most then compare reports, the list shared by the popups'
 * actions and the analytics that SetUp listens to; as it keeps the order of events, it also proves
 * what ran first. A view's object can serve a later popup again, so some tests check that nothing
 * of the previous popup is left in it.
 */
#include "app/views/popups/UIBasicPopupController.h"
#include "app/views/popups/UIDLCConsentPopupController.h"
#include "app/views/popups/UIExceptionPopupController.h"
#include "app/views/popups/UIGenericPopupController.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "config/LocalizedText.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/core/Screen.h"
#include "tests/ui/screens/ScreenTest.h"

namespace Quarrow::Vexa {
namespace {

class PopupTest : public ScreenTest {
protected:
    void SetUp() override {
        // Listening begins once home is shown, so that reports doesn't begin with the analytics of
        // the start.
        StartAtHome();
        ListenToAnalytics();
    }

    // The word is copied into the action, which runs long after this call has returned.
    Action Note(std::string word) {
        return [this, word] { reports.push_back(word); };
    }
    Ref<UIGenericPopupController> ShowGeneric(std::string title, std::string message, std::string label,
                                              Action action = {}) {
        return UI().ShowPopup<UIGenericPopupController>(
            std::make_shared<UIGenericPopupModel>("UIGenericPopupView", title, message, label, action));
    }
    // A refusal and the state of the switch leave fixed words in reports; what accepting does is
    // up to the caller.
    void ShowConsent(std::string title, bool automatic, Action onAccept) {
        UI().ShowAlert<UIDLCConsentPopupController>(std::make_shared<UIDLCConsentPopupModel>(
            "UIDLCConsentPopupView", "Inbox", title, "2 MB", "Fetch", "Always", automatic, onAccept, Note("refused"),
            [this](bool on) { reports.push_back(on ? "automatic" : "by hand"); }));
    }
    void PlayUntilClosed() { PlayUntilOnly("UIGameSelectionView"); }
};

TEST_F(PopupTest, TheGenericPopupRunsItsActionOnceAndThenCloses) {
    // The action looks for its own popup, so the word it leaves tells whether it ran before or
    // after the closing.
    ShowGeneric("Title", "Message", "Go", [&] {
        reports.push_back(UI().IsPopupActive<UIGenericPopupController>() ? "while open" : "when closed");
    });
    PlayUntilShown("UIGenericPopupView");
    EXPECT_EQ(Texts(), (Words{"Title", "Message", "Go"}));
    Press("Go");
    // A second press must not run the action again: at the end, reports holds a single word.
    Press("Go");
    PlayUntilClosed();

    // An empty title adds nothing to the texts, an empty label becomes "OK", and the action may be
    // missing.
    ShowGeneric("", "Without title, label or action", "");
    PlayUntilShown("UIGenericPopupView");
    EXPECT_EQ(Texts(), (Words{"Without title, label or action", "OK"}));
    Press("OK");
    PlayUntilClosed();
    EXPECT_EQ(reports, Words{"while open"});
}

TEST_F(PopupTest, APopupWhoseActionFailsClosesAllTheSame) {
    const Action fail = [] { throw Exception("failed"); };
    // A row holds the call that shows a popup, the name of its view and the label of the button
    // that runs the failing action.
    const std::tuple<Action, const char*, const char*> cases[] = {
        {[&] { ShowGeneric("Title", "Message", "Go", fail); }, "UIGenericPopupView", "Go"},
        {[&] { ShowConsent("Title", true, fail); }, "UIDLCConsentPopupView", "Fetch"},
        {[&] {
             UI().ShowPopup<UIExceptionPopupController>(
                 std::make_shared<UIExceptionModel>("UIExceptionPopupView", "Trouble", "at Step", fail));
         },
         "UIExceptionPopupView", "Close"},
    };
    for (const auto& [show, view, button] : cases) {
        show();
        PlayUntilShown(view);
        Press(button);
        Play(0.3);
        // The exception has to end as one logged error. Taking the errors also removes them, or
        // the second row would count two.
        EXPECT_EQ(TakeErrors().size(), 1u) << view;
        EXPECT_FALSE(Has(Views(), view)) << view;
    }
}

TEST_F(PopupTest, AButtonThatWasSwitchedOffWorksInTheNextPopup) {
    const auto first = ShowGeneric("Title", "Message", "Go", Note("first"));
    PlayUntilShown("UIGenericPopupView");
    first->SetButtonInteractable(false);
    // This press must do nothing, so the popup is closed from outside. If the next one took over
    // the switched-off button, "second" would be missing from reports.
    Press("Go");
    UI().ClosePopup(first);
    PlayUntilClosed();

    ShowGeneric("Title", "Message", "Go", Note("second"));
    PlayUntilShown("UIGenericPopupView");
    Press("Go");
    EXPECT_EQ(reports, Words{"second"});
}

TEST_F(PopupTest, HugeTextsStayOnAShortScreenAndTheMessageScrolls) {
    Resize({540, 960});
    std::string huge;
    // One round adds 23 bytes, since ö and ü take two each, so shortening at a fixed byte could
    // split a letter. The label below consists of bytes that aren't valid UTF-8 on their own.
    while (huge.size() < 1'000'000)
        huge += "Wörter über Wörter. ";
    ShowGeneric(huge, huge, std::string(1'000'000, '\x80'));
    const Ref<SceneObject> popup = PlayUntilShown("UIGenericPopupView");
    const Rect sheet = ScreenRect(*popup->Find("Sheet"));
    EXPECT_GT(sheet.min.y, 0);
    EXPECT_LT(sheet.Max().y, Screen::Height());
    for (const std::string& text : Texts())
        EXPECT_LT(text.size(), 4000u);

    const Ref<ScrollView> message = popup->GetComponentInChildren<ScrollView>();
    EXPECT_TRUE(popup->Find("More")->IsActive());
    finger.Drag(message, {0, 150});
    // A position of 1 is the top of the message, so anything less proves that the drag has
    // scrolled it.
    EXPECT_LT(message->NormalizedPosition(Vertical), 1);
    finger.Tap(popup->Find("Accept"));
    PlayUntilClosed();

    ShowGeneric("Short", "Two\nlines", "Go");
    // The same object has to come back, since message and popup still refer to it. Then the checks
    // below show that the height and the scroll position of the huge text are gone.
    ASSERT_EQ(PlayUntilShown("UIGenericPopupView"), popup);
    EXPECT_NEAR(message->Object().Size().y, 36, 0.1);
    EXPECT_NEAR(message->content->AnchoredPosition().y, 0, 0.1);
    EXPECT_FALSE(popup->Find("More")->IsActive());
}

TEST_F(PopupTest, TheBasicPopupAnswersUntilItsOwnerClosesIt) {
    for (const ViewModelID id : {ViewModelID::UIBasicPopupView, ViewModelID::UIGenericTwoButtonsPopupView}) {
        UI().ShowPopup<UIBasicPopupController>(id)->Setup(
            "Leave?", "Really", "Stay", "Leave", [&](auto) { reports.push_back("stay"); },
            [](Ref<UIBasicPopupController> popup) { UI().ClosePopup(popup); });
        PlayUntilShown(AssetIdOf(id));
        EXPECT_EQ(Texts(), (Words{"Leave?", "Really", "Leave", "Stay"}));
        // Unlike the generic popup, this one stays open after a press: both presses of "Stay" are
        // reported, and "Leave" closes it through the callback given to Setup.
        Press("Stay");
        Press("Stay");
        Press("Leave");
        PlayUntilClosed();
        // Empties the list as well, so that the second view starts afresh.
        EXPECT_EQ(std::exchange(reports, {}), (Words{"stay", "stay"}));
    }
}

TEST_F(PopupTest, WaitingPopupsKeepTheirOwnTexts) {
    for (const auto& [id, title] : {std::pair(ViewModelID::UILoadingPopupView, "One moment"),
                                    std::pair(ViewModelID::UIMatchLoadingPopupView, "Finding a match")}) {
        // Without a call of Setup, the title has to come with the view itself.
        const auto popup = UI().ShowPopup<UIBasicPopupController>(id);
        PlayUntilShown(AssetIdOf(id));
        EXPECT_EQ(Texts().at(0), title);
        UI().ClosePopup(popup);
        PlayUntilClosed();
    }
}

TEST_F(PopupTest, ConsentTellsTheSwitchBeforeEachAnswerAndMayLeadToTheNextQuestion) {
    const std::string on = "on UIDLCConsentPopupController", off = "off UIDLCConsentPopupController";
    ShowConsent("First", true, [&] {
        reports.push_back("accepted");
        // Asked from within the answer to the first question, so the second alert must survive the
        // closing of the first.
        ShowConsent("Second", true, {});
    });
    const Ref<SceneObject> first = PlayUntilShown("UIDLCConsentPopupView");
    EXPECT_EQ(Texts(), (Words{"First", "2 MB", "Always", "Not now", "Fetch"}));
    finger.Tap(first->Find("Switch"));
    Press("Fetch");
    Play(0.6);
    // The tap reports the switch once, and "Fetch" reports it again before the action runs. The
    // analytics of the answer come last.
    EXPECT_EQ(std::exchange(reports, {}), (Words{"by hand", off, "by hand", off, "accepted", "accept Inbox"}));
    EXPECT_EQ(Texts().at(0), "Second");
    EXPECT_TRUE(UI().IsAlertActive<UIDLCConsentPopupController>());

    Press("Not now");
    PlayUntilClosed();
    // Though asked with automatic set to true, the second question is expected to report "by
    // hand", as the player left the switch in the first. The third, asked after the alerts have
    // closed, reports its own value, "automatic".
    EXPECT_EQ(std::exchange(reports, {}), (Words{"by hand", off, "refused", "decline Inbox"}));
    EXPECT_FALSE(UI().IsAlertActive<UIDLCConsentPopupController>());

    ShowConsent("Third", true, {});
    PlayUntilShown("UIDLCConsentPopupView");
    Press("Fetch");
    EXPECT_EQ(reports, (Words{"automatic", on, "accept Inbox"}));
}

TEST_F(PopupTest, TheExceptionPopupShowsTheFactsOfTheBuildInNoOtherLanguage) {
    const std::string key = ConfigManager::Active().themes.at("Base").name->key;
    const auto translations = std::make_shared<Config::LocalizationData>();
    // Once this is installed, the theme's name has a translation, yet the popup must go on showing
    // "Sunrise Valley".
    translations->strings[key] = Config::Create(key, "Tal im Morgenlicht");
    Config::InstallTranslations(translations);
    UI().ShowPopup<UIExceptionPopupController>(
        std::make_shared<UIExceptionModel>("UIExceptionPopupView", "Trouble", "at Step", Note("closed")));
    PlayUntilShown("UIExceptionPopupView");
    EXPECT_EQ(Texts(), (Words{"Trouble", "at Step", "Environment: Production", "BuildNumber: " + AppInfo::BuildNumber(),
                              "Theme: Sunrise Valley (Base)", "Close"}));
    Press("Close");
    PlayUntilClosed();
    EXPECT_EQ(reports, Words{"closed"});
}

} // namespace
} // namespace Quarrow::Vexa
