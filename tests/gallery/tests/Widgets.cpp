/*
 * Puts a finger on the pages of touch, windows, numbers and hands, and checks what the widgets
 * show afterwards. Places and sizes are compared with those measured before the touch, so the
 * tests don't depend on the exact layout. Where something moves by itself, the test plays some
 * time first, and the expected texts depend on how much has passed.
 */
#include "runtime/controls/ScrollView.h"
#include "runtime/text/Text.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

TEST_F(GalleryTest, AFingerFindsCarriesAndWakesItems) {
    const SceneObject& page = Open("Touch");
    const Ref<Text> names = page.Find("Board/Names")->GetComponent<Text>();
    const Ref<SceneObject> owl = page.Find("Owl");
    // A point on the screen where the owl lies over the fox. It is worked out once, so it stays
    // there when the owl is dragged away.
    const Vector2 shared = LocalToScreen(*owl, {-30, 30, 0});
    finger.Tap(shared);
    EXPECT_EQ(names->Content(), "Owl, then Fox");
    // Takes the owl off the shared point, and the next tap there finds the fox alone.
    finger.Drag(owl, {0, -30});
    finger.Tap(shared);
    EXPECT_EQ(names->Content(), "Fox");

    for (const char* name : {"Panda", "Tiger"}) {
        finger.Tap(page.Find(name));
        EXPECT_EQ(names->Content(), name);
    }

    finger.Tap(page.Find("Rest"));
    // Both are at rest, so a tap on them leaves the name from before, "Tiger".
    for (const auto& [object, name] : {std::pair("Owl", "Tiger"), {"Koala", "Tiger"}}) {
        finger.Tap(page.Find(object));
        EXPECT_EQ(names->Content(), name);
    }
    // After two seconds the owl answers again, but the koala still doesn't.
    Play(2);
    finger.Tap(owl);
    EXPECT_EQ(names->Content(), "Owl");
    finger.Tap(page.Find("Koala"));
    EXPECT_EQ(names->Content(), "Owl");
}

TEST_F(GalleryTest, AWindowScrollsWithItsPage) {
    const SceneObject& page = Open("Windows");
    const Ref<SceneObject> window = page.Find("Shop/Window");
    const auto showsCube = [&] {
        const Color color = Screenshot().At(LocalToScreen(*window));
        // The brightest channel decides, so the cube may have any hue.
        return std::max({color.r, color.g, color.b}) > 0.55f; // brighter than the ground
    };
    const float before = LocalToScreen(*window).y;
    EXPECT_TRUE(showsCube());
    finger.Drag(page.Find("Night"), {0, 60});
    Play(0.5);
    // Half of the drag is enough, as a part of it may be used up before the scrolling starts.
    EXPECT_GT(LocalToScreen(*window).y, before + 30);
    EXPECT_TRUE(showsCube());
}

TEST_F(GalleryTest, NumbersAndTitlesFollowTheFinger) {
    const SceneObject& page = Open("Numbers");
    const auto shows = [&](std::string_view label) { return page.Find(label)->GetComponent<Text>()->Content(); };
    EXPECT_EQ(shows("Start/Title"), "Waiting for the others");
    // The title and the number must agree at each stage: 1.5 seconds in, both say 4, and after 6.5
    // seconds the game has started.
    Play(1.5);
    EXPECT_EQ(shows("Start/Title") + ", " + shows("Start/Seconds"), "The game starts in 4 s, 4");
    Play(5);
    EXPECT_EQ(shows("Start/Title") + ", " + shows("Start/Seconds"), "Everybody is playing, Go!");
    EXPECT_FALSE(page.Find("Confetti/Heart")->IsActive());
    EXPECT_FALSE(page.Find("Overlay")->IsActive()) << "the wait is over";

    page.GetComponentInChildren<ScrollView>()->SetNormalizedPosition(Vertical, 0);
    Frame();
    EXPECT_EQ(shows("Player/#Name") + " and " + shows("Parts/#Name"), "Bo and Kiri");
    finger.Tap(page.Find("Introduction/Next"));
    EXPECT_EQ(shows("Player/#Name") + " and " + shows("Parts/#Name"), "Mirabel and Imke");
    const SceneObject& programme = *page.Find("Programme");
    finger.Tap(Ref(programme.Child(2)));
    // The tapped title is the third, and it must be the only one that plays.
    for (int title = 0; title < programme.ChildCount(); ++title)
        EXPECT_EQ(programme.Child(title).Find("Playing")->IsActive(), title == 2);
    finger.Tap(page.Find("Again"));
    Play(1);
    // The wait starts afresh, and its overlay returns.
    EXPECT_TRUE(page.Find("Overlay")->IsActive());
}

TEST_F(GalleryTest, CardsAndBoardsFollowTheFinger) {
    const SceneObject& page = Open("Hands");
    const Ref<SceneObject> cat = page.Find("Friends")->Children().front();
    // Kept as a number, since the cat itself moves.
    const float before = cat->Position().x;
    finger.Drag(page.Find("Closer/Knob"), {-120, 0});
    Frames(3);
    EXPECT_LT(cat->Position().x, before) << "the friends move apart";

    const Ref<ScrollView> view = page.GetComponentInChildren<ScrollView>();
    view->SetNormalizedPosition(Vertical, 0.5f);
    Frame();
    const Ref<SceneObject> board = page.Find("Board");
    const Vector2 size = board->Size();
    for (int stamp = 0; stamp < 5; ++stamp)
        finger.Tap(page.Find("Add"));
    // The board keeps its width, so five more stamps have to go onto a new line and make it
    // higher.
    EXPECT_EQ(board->Size().x, size.x);
    EXPECT_GT(board->Size().y, size.y) << "a third line";
}

} // namespace
} // namespace Quarrow::Gallery
