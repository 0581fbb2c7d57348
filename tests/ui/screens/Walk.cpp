/*
 * Walks through the app as a player would, going in by taps on buttons and out by the Back button
 * or the Escape key. One test follows fixed ways from the home screen and undoes them one screen
 * at a time, so a step can rely on the screen that the step before it waited for. The other opens
 * no screen: it loads the view templates and asks those with a way out whether they take Escape.
 */
#include "runtime/controls/Button.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/scene/Resources.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/widgets/KeyShortcut.h"

namespace Quarrow::Vexa {
namespace {

class WalkTest : public ScreenTest {
protected:
    static constexpr const char* home = "UIGameSelectionView";

    static SceneObject& Screen() { return UI().CurrentScreenView()->Object(); }
    static Ref<ScrollView> List() { return Screen().GetComponentInChildren<ScrollView>(); }

    void Enter(const std::string& button, const std::string& screen) {
        const Ref<SceneObject> entry = Screen().Find(button);
        // An entry inside the list may be scrolled out of sight, so it is revealed first and given
        // half a second to come to rest before the tap.
        if (const Ref<ScrollView> list = List(); list && entry->IsInside(list->Object())) {
            list->Reveal(*entry);
            Play(0.5);
        }
        finger.Tap(entry);
        PlayUntilOnly(screen);
    }
    void ExpectTheWheelToScroll() {
        const Ref<ScrollView> list = List();
        // Content that is no taller than the area around it has nowhere to go, and the check for a
        // larger position below would fail on it.
        if (!list || list->content->Size().y <= list->content->Parent()->Size().y)
            return;
        const float before = list->content->AnchoredPosition().y;
        finger.Wheel(list, {0, -1});
        Play(0.5);
        EXPECT_GT(list->content->AnchoredPosition().y, before);
        // Turns the wheel back, so that the next step doesn't start from a list that this check
        // has moved.
        finger.Wheel(list, {0, 1});
        Play(0.5);
    }
};

/// Each way is a list of the buttons to press from home on, each with the screen that it opens. To leave one leads back
/// to the screen before it.
TEST_F(WalkTest, EveryScreenLeadsBackByButtonAndByKey) {
    using Steps = std::vector<std::pair<std::string, std::string>>;
    const Steps ways[] = {
        {{"Profile", "UIProfileView"}},
        {{"Inbox", "UIInboxView"}, {"InboxPreview", "UIInboxMessageDetailsView"}},
        {{"Settings", "UISettingsView"}, {"Rules", "UIHowToPlayView"}},
        {{"Themes", "UIThemeSelectionView"}},
        {{"Ranks", "UILeaderboardView"}},
    };
    const std::function<void()> exits[] = {[&] { finger.Tap(Screen().Find("Back")); },
                                           [&] { keyboard.Press(Key::Escape); }};
    StartAtHome();
    // The second step of the Inbox way opens a message, so the player is given one.
    server.EditPlayer([](Profile::Player& player) {
        player.inboxMessages.emplace_back("news", "News", "All about it", 0, true, true, "news", "test");
    });
    for (const Steps& way : ways)
        for (const auto& leave : exits) {
            SCOPED_TRACE(way.back().second);
            // Works as a stack with home at the bottom. For the Settings way it holds home,
            // UISettingsView and UIHowToPlayView, so the first exit must lead to UISettingsView
            // and the second to home.
            Words before{home};
            for (const auto& [button, screen] : way) {
                Enter(button, screen);
                ExpectTheWheelToScroll();
                before.push_back(screen);
            }
            while (before.size() > 1) {
                before.pop_back();
                leave();
                PlayUntilOnly(before.back());
            }
        }
}

/// A view with such a button must take the key, also one that no test opens.
TEST_F(WalkTest, EscapeIsBoundWhereverThereIsAWayBack) {
    const auto hasWayBack = [](const SceneObject& view) {
        return std::ranges::any_of(view.GetComponentsInChildren<Button>(), [&](const Ref<Button>& button) {
            bool shown = true;
            // Climbs from the button up to the view without looking at the view itself. One
            // inactive object on the way hides the button, which then doesn't count as a way back.
            for (SceneObject* object = &button->Object(); object && object != &view; object = object->PeekParent())
                shown &= object->ActiveSelf();
            return shown && Has({"Back", "Close", "Cancel", "Later", "Leave", "Done"}, button->Object().Name());
        });
    };
    int bound = 0;
    for (const std::string& path : Resources::List("UI", ".xml")) {
        const Ref<SceneObject> view = Resources::LoadTemplate(path);
        if (path.starts_with("UI/parts/") || !view->GetComponent<UIView>() || !hasWayBack(*view))
            continue;
        const Ref<KeyShortcut> shortcut = view->GetComponent<KeyShortcut>();
        EXPECT_TRUE(shortcut && shortcut->OnKey({Key::Escape})) << path;
        ++bound;
    }
    // Without this the test would also pass if the listing were empty or the filter skipped all of
    // it.
    EXPECT_GT(bound, 10);
}

} // namespace
} // namespace Quarrow::Vexa
