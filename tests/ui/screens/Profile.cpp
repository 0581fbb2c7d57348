/*
 * Tests the profile view, where the player picks an avatar. A test goes from home to the profile
 * and back, taps tiles of the grid and compares three places: the view, the app's own copy of the
 * preferences and the server's player. A choice shows at once in the first two, but is sent when
 * the app is left or the view is closed, which Updates makes visible by counting the requests.
 */
#include "app/profile/ProfileManager.h"
#include "protocol/PlayerPreferences.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Toggle.h"
#include "runtime/text/Text.h"
#include "tests/ui/screens/ScreenTest.h"

namespace Quarrow::Vexa {
namespace {

class ProfileTest : public ScreenTest {
protected:
    // Looks the part up anew in the current view, because the view changes between the calls.
    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    static std::string SpriteOf(std::string_view path) { return Part(path)->GetComponent<Image>()->Sprite()->Name(); }
    // Joins the names of the marked tiles: none gives an empty text, and two at once would give
    // "foxowl", which fails the comparisons too.
    static std::string Chosen() {
        std::string names;
        for (const Ref<Toggle>& tile : Part("Grid")->GetComponentsInChildren<Toggle>())
            if (tile->IsOn())
                names += tile->Object().Name();
        return names;
    }

    void OpenProfile() {
        finger.Tap(Part("Profile"));
        PlayUntilOnly("UIProfileView");
    }
    void GoHome() {
        finger.Tap(Part("Back"));
        PlayUntilOnly("UIGameSelectionView");
        Play(0.5);
    }
    std::size_t Updates() const { return server.Requests("player/preferences/change").size(); }
};

TEST_F(ProfileTest, AChosenAvatarReachesHomeAndTheServer) {
    server.ChangeConfig([](Config::Data& data) { data.avatars["cat"].active = false; });
    StartAtHome("<b>Tess</b>");
    OpenProfile();
    server.RecordRequests();
    EXPECT_EQ(Part("Name")->GetComponent<Text>()->Content(), "<b>Tess</b>");
    EXPECT_EQ(Part("Grid")->ChildCount(), 11) << "the cat can't be chosen any more";
    EXPECT_EQ(Chosen() + " " + SpriteOf("Portrait/Face"), "fox avatars/fox");

    // A copy, not a reference, or the comparison after the tap would compare the preferences with
    // themselves.
    const Profile::PlayerPreferences before = *ProfileManager::Player()->playerPreferences;
    finger.Tap(Part("Grid/fox"));
    EXPECT_EQ(*ProfileManager::Player()->playerPreferences, before);
    finger.Tap(Part("Grid/owl"));
    EXPECT_EQ(Chosen() + " " + SpriteOf("Portrait/Face"), "owl avatars/owl");
    EXPECT_EQ(ProfileManager::Player()->playerPreferences->selectedAvatar, "owl");
    // The choice has changed the app's copy, but nothing is sent until the app is left below.
    EXPECT_EQ(Updates(), 0u);
    LeaveAndReturn();
    Play(0.5);
    EXPECT_EQ(Updates(), 1u);
    finger.Tap(Part("Grid/frog"));
    GoHome();
    EXPECT_EQ(Updates(), 2u);
    EXPECT_EQ(server.Player().playerPreferences->selectedAvatar, "frog");
    EXPECT_EQ(SpriteOf("Profile/Icon"), "avatars/frog");

    OpenProfile();
    EXPECT_EQ(Part("Grid")->ChildCount(), 11);
    EXPECT_EQ(Chosen(), "frog");
}

TEST_F(ProfileTest, AnAvatarThatIsGoneShowsTheFirstOneAndMarksNone) {
    server.EditNewPlayers([](Profile::Player& player) {
        // The name lets the start lead straight home instead of to the question for a name.
        player.basicInfo->name = "Tess";
        player.playerPreferences->enabledZTNotifications = true;
        player.playerPreferences->selectedAvatar = "dodo";
    });
    Start();
    OpenProfile();
    // Chosen adds nothing here, as no tile is marked, while the portrait falls back to the fox.
    EXPECT_EQ(SpriteOf("Portrait/Face") + Chosen(), "avatars/fox");
    GoHome();
    EXPECT_EQ(server.Player().playerPreferences->selectedAvatar, "dodo") << "a visit alone changes nothing";
}

} // namespace
} // namespace Quarrow::Vexa
