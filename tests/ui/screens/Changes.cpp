// The profile and the configuration change while the game runs. Screens follow, whether they are open or come later.
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "config/LocalizedText.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/text/Text.h"
#include "tests/ui/screens/ScreenTest.h"

namespace Quarrow::Vexa {
namespace {

class ChangesTest : public ScreenTest {
protected:
    // An empty name stands for the home screen, where there is nothing to open. Otherwise the wait
    // ends when a single view is left and has a Back button, so Part then searches the opened
    // screen.
    void Open(const std::string& button) {
        if (button.empty())
            return;
        finger.Tap(Part(button));
        PlayUntil([&] { return Views().size() == 1 && Part("Back"); });
    }
    // Without a Back button the home screen is already there, and the wait alone is enough.
    void GoHome() {
        if (const Ref<SceneObject> back = Part("Back"))
            finger.Tap(back);
        PlayUntilOnly("UIGameSelectionView");
    }
    /// The game learns of changes on the server with the next answer to any call.
    void AskServer() {
        bool isAnswered = false;
        // The callback writes to a local variable, so this function must not return before the
        // answer has come.
        App().ServerConnection()->RequestPlayerPoll([&] { isAnswered = true; });
        PlayUntil([&] { return isAnswered; });
        Frame();
    }

    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    static std::string TextOf(std::string_view path) { return Part(path)->GetComponent<Text>()->Content(); }
    // The words follow the order of the children, so a comparison also checks how the tiles are
    // sorted and that none is left over.
    static Words ChildrenOf(std::string_view path, const std::function<std::string(const SceneObject&)>& describe) {
        Words words;
        for (const Ref<SceneObject>& child : Part(path)->Children())
            words.push_back(describe(*child));
        return words;
    }
};

// The first round changes the data while each screen is open. The second opens every screen after
// the last change, so it catches a screen that follows while open but starts from old data.
TEST_F(ChangesTest, AScreenShowsThemAtOnceAndWhenItIsShownAgain) {
    const auto shownThemes = [] {
        return ChildrenOf("Grid",
                          [](const SceneObject& tile) { return tile.Find("Name")->GetComponent<Text>()->Content(); });
    };
    const auto shownAvatars = [] { return ChildrenOf("Grid", [](const SceneObject& tile) { return tile.Name(); }); };
    // Both are functions because their results change: shown reads whatever screen is open when it
    // is called, and expected may ask the server for its present version.
    struct Case {
        std::string button; // on the home screen, or empty for that screen itself
        std::function<Words()> shown;
        std::function<Words(const std::string& name)> expected;
    };
    const Case cases[] = {
        {"", [] { return Words{TextOf("Profile/Label")}; }, [](const std::string& name) { return Words{name}; }},
        {"Profile",
         [&] {
             Words shown = shownAvatars();
             shown.push_back(TextOf("Player/Name"));
             return shown;
         },
         [](const std::string& name) { return Words{"fox", name}; }},
        {"Themes", shownThemes, [](const std::string& name) { return Words{"Board of " + name}; }},
        {"Settings",
         [] {
             const std::string version = TextOf("Version");
             // What follows the last hyphen is the version of the configuration: a text ending in
             // "-7" gives "7". Without a hyphen the whole text would be compared, since npos + 1
             // is 0.
             return Words{version.substr(version.rfind('-') + 1), Part("Legal")->ActiveSelf() ? "legal" : "none"};
         },
         [&](const std::string&) { return Words{std::to_string(server.ConfigVersion()), "none"}; }},
    };

    StartAtHome();
    for (const Case& each : cases) {
        SCOPED_TRACE("behind " + each.button);
        // Each case has its own name, such as UmaProfile, so what an earlier case left behind
        // cannot satisfy a later one.
        const std::string name = "Uma" + each.button;
        Open(each.button);
        server.EditPlayer([&](Profile::Player& player) { player.basicInfo->name = name; });
        server.ChangeConfig([&](Config::Data& data) {
            // One theme and one avatar stay active, so the grids must lose tiles as well as rename
            // them.
            for (auto& [id, theme] : data.themes) {
                theme.active = id == "Korvu";
                theme.name = Config::Create("NAME_OF_A_TEST", "Board of " + name);
            }
            for (auto& [id, avatar] : data.avatars)
                avatar.active = id == "fox";
            data.legalSettings->legalUrl = "";
        });
        // The change must not be visible before the server is asked, or the check below would
        // prove nothing. For Settings the version makes the difference, as the legal link has been
        // gone since the first case.
        EXPECT_NE(each.shown(), each.expected(name));
        AskServer();
        EXPECT_EQ(each.shown(), each.expected(name)) << "while it is open";
        GoHome();
    }
    // The data is still that of the last case, so every screen is expected to show UmaSettings.
    const std::string last = "Uma" + std::end(cases)[-1].button;
    for (const Case& each : cases) {
        SCOPED_TRACE("behind " + each.button);
        Open(each.button);
        EXPECT_EQ(each.shown(), each.expected(last));
        GoHome();
    }
}

TEST_F(ChangesTest, TheListOfThemesStaysWhereItWasScrolledTo) {
    StartAtHome();
    Open("Themes");
    // The reference is used again after the change, so the scroll view has to outlive it. Only the
    // position would be lost if the list were scrolled back.
    const ScrollView& list = *Part("Grid")->GetComponentInParents<ScrollView>();
    finger.Drag(Ref(&list.Object()), {0, 500});
    // The list has to come to rest first, because the position is compared exactly later on.
    Play(2);
    const float place = list.NormalizedPosition(Vertical);
    EXPECT_LT(place, 1);
    server.ChangeConfig([](Config::Data& data) { data.themes["Base"].name = Config::Create("NAME_OF_A_TEST", "New"); });
    AskServer();
    Frames(2);
    // The new name proves that the list has taken in the change. Without it, an unchanged position
    // would mean little.
    EXPECT_TRUE(Has(Texts(), "New"));
    EXPECT_EQ(list.NormalizedPosition(Vertical), place);
}

TEST_F(ChangesTest, ThePreviewOfAThemeGoesWithTheTheme) {
    StartAtHome();
    Open("Themes");
    // The second tile must be a theme other than Base, as Base alone stays active below. The popup
    // then has to close without a press.
    finger.Tap(Ref<SceneObject>(Part("Grid")->Child(1)));
    PlayUntilShown("UIThemeConfirmPopupView");
    server.ChangeConfig([](Config::Data& data) {
        for (auto& [id, theme] : data.themes)
            theme.active = id == "Base";
    });
    AskServer();
    PlayUntilOnly("UIThemeSelectionView");
}

} // namespace
} // namespace Quarrow::Vexa
