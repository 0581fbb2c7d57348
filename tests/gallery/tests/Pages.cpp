/*
 * Opens the gallery's pages and judges them by their pictures, their texts and the work that they
 * cause. The tests with a width run once for each screen size, and the others at the stage's own.
 * Several tests count the scene's objects before and after a round of taps, because a page that
 * leaves something behind still looks right.
 */
#include "runtime/canvas/Layout.h"
#include "runtime/text/Typesetting.h"
#include "tests/gallery/Playing.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

/// How much of a part of the picture differs clearly from the left edge of its row.
float CoveredShare(const Bitmap& picture, const Rect& part) {
    // Takes a sample every 7 pixels both ways, so a part of 70 by 70 gives 100. The part must not
    // be empty, or the share would be 0 / 0.
    int covered = 0, all = 0;
    for (float y = part.min.y; y < part.Max().y; y += 7)
        for (float x = part.min.x; x < part.Max().x; x += 7, ++all) {
            // The ground may change from row to row, so each sample is compared with the first
            // pixel of its own row.
            const Color change = picture.At({x, y}) - picture.At({0, y});
            covered += glm::length(Vector3(change.r, change.g, change.b)) > 0.1f;
        }
    return float(covered) / float(all);
}

/// The lengths of the runs of half-lit pixels, along the middle row of light letters on a dark ground.
std::vector<int> EdgeWidths(const Bitmap& picture, const Rect& label) {
    std::vector<int> widths;
    bool wasLit = false;
    int between = 0;
    for (float x = label.min.x; x < label.Max().x; ++x) {
        const float red = picture.At({x, label.Center().y}).r;
        // Neither clearly dark nor clearly lit: the pixel lengthens the run and leaves wasLit as
        // it was.
        if (red > 0.2f && red < 0.93f) {
            ++between;
            continue;
        }
        if (std::exchange(wasLit, red > 0.5f) != wasLit)
            widths.push_back(between);
        between = 0;
    }
    return widths;
}

class AtWidth : public GalleryTest, public testing::WithParamInterface<int> {
    // Runs before the body of each test, so the page is laid out for this width from the start.
    void SetUp() override { Resize(ScreenOfWidth(GetParam())); }
};

TEST_P(AtWidth, EveryPageOpensAndDraws) {
    for (const Ref<Page>& page : Page::All()) {
        SCOPED_TRACE(page->Name());
        Open(page->Name());
        Play(0.3);
        const Bitmap picture = Screenshot();
        // Leaves out 15% on each side. In a picture of 480 by 1000, the part starts at (72, 150)
        // and measures 336 by 700.
        EXPECT_GT(CoveredShare(picture, {picture.Size() * 0.15f, picture.Size() * 0.7f}), 0.03f);
        EXPECT_EQ(TakeErrors(), std::vector<std::string>());
    }
}

TEST_P(AtWidth, LettersHaveEdgesOfOnePixel) {
    const Ref<Text> title = Open("Cells").Find("TitleBar/Title")->GetComponent<Text>();
    // Three upright strokes, each with a left and a right edge, give the six widths expected
    // below.
    title->SetContent("III");
    Frame();
    const std::vector<int> widths = EdgeWidths(Screenshot(), ScreenRect(title->Object()));
    ASSERT_EQ(widths.size(), 6u);
    EXPECT_EQ(std::ranges::max(widths), 1);
}

INSTANTIATE_TEST_SUITE_P(Gallery, AtWidth, testing::Values(480, 1080), testing::PrintToStringParamName());

TEST_F(GalleryTest, AFingerPagesThroughAllOfIt) {
    const auto openName = [] { return Scene::FindComponent<Page>()->Name(); };
    const auto tap = [&](std::string_view path) {
        finger.Tap(Scene::Find(path));
        Frames(2);
    };
    const std::vector<Ref<Page>> pages = Page::All();
    // Opened before the objects are counted, so that the services are in both counts.
    Open("Downloads"); // whose services stay
    Open(Page::index);
    const int objects = Scene::ObjectCount();

    tap("Content/" + pages[1]->Name());
    // Each "Next" must lead to the following page of the list, and that of the last page back to
    // the index.
    for (std::size_t place = 1; place < pages.size(); ++place) {
        ASSERT_EQ(openName(), pages[place]->Name());
        tap("Footer/Next");
    }
    EXPECT_EQ(openName(), Page::index);
    // The walk has opened and closed the pages of the list, and none may leave an object behind.
    EXPECT_EQ(Scene::ObjectCount(), objects);

    Open("Cells");
    tap("Footer/Previous");
    EXPECT_EQ(openName(), "Kit");
    tap("TitleBar/Back");
    EXPECT_EQ(openName(), Page::index);
}

TEST_F(GalleryTest, PicturesAreDownloadedAsOftenAsOneLikes) {
    const SceneObject& page = Open("Downloads");
    // The second round shows that the pictures come again after the first ones are gone.
    for (int time = 0; time < 2; ++time) {
        Play(2);
        const Ref<SceneObject> fox = page.Find("Pictures/LoadedTile");
        EXPECT_TRUE(ShowsAt(fox, {7, 25}, "#4CC296"));
        finger.Tap(page.Find("Again"));
        Frames(2);
        // A Ref turns false when its object is destroyed, so the next round can't find the old
        // tile.
        EXPECT_FALSE(fox);
    }
}

TEST_F(GalleryTest, ATemplatedCardIsSetUpAgainByEveryPress) {
    const SceneObject& page = Open("Templates");
    Play(1);
    const SceneObject& card = *page.Find("RecordCard");
    const auto shows = [&](std::string_view label) {
        return card.Find(label)->GetComponentInChildren<Text>()->Content();
    };
    const auto press = [&](std::string_view control) {
        finger.Tap(page.Find(control));
        Play(0.5);
    };
    // Counted when the card is complete. Setting it up again must replace its parts and not add to
    // them, so the count is the same after all the presses.
    const int objects = Scene::ObjectCount();
    const float height = card.Size().y;
    press("Prizes/Top");
    press("Looks/Season");
    EXPECT_EQ(shows("Name"), "Top 3");
    EXPECT_EQ(shows("Ends"), "Season ends in 2d 23h");
    EXPECT_FALSE(card.Find("Winner")->IsActive());
    press("Badge/Switch");
    EXPECT_FALSE(card.Find("New")->IsActive());
    press("Nested/Switch");
    // The switch takes the nested part out of the layout, and the second press must bring back
    // exactly the old height.
    EXPECT_LT(card.Size().y, height - 30);
    press("Nested/Switch");
    EXPECT_EQ(card.Size().y, height);
    EXPECT_EQ(Scene::ObjectCount(), objects);
}

TEST_F(GalleryTest, AnIdlePageRedoesNothing) {
    // Counts of layout passes, shapings and meshes, which are compared as a whole.
    const auto work = [] {
        return std::tuple(Layout::PassCount(), Typesetting::Counters().shapings, Typesetting::Counters().meshes);
    };
    for (const std::string_view name : {"Index", "Cells", "Icons"}) {
        SCOPED_TRACE(name);
        Open(name);
        // The screenshot and the frame after it do the work that is left over from opening, so the
        // counts start from a page at rest.
        Screenshot();
        DrawnFrame();
        const auto before = work();
        Play(1);
        const DrawCounters idle = DrawnFrame();
        // Shows that the frame was really drawn, as the zeros below would mean nothing otherwise.
        EXPECT_GT(idle.drawCalls, 0);
        EXPECT_EQ(idle.uploadedBytes, 0);
        EXPECT_EQ(idle.renderedSprites, 0);
        EXPECT_EQ(work(), before);
    }
}

TEST_F(GalleryTest, ThePlayingSceneLiesOnItsPixels) {
    // The points below are in the canvas's units from its upper left corner, as ShowsAt takes
    // them.
    const Ref<SceneObject> canvas = Open("Playing").Find("Canvas");
    const std::pair<Vector2, std::string_view> places[] = {
        {{131, 109.7}, "tile"},    // the frame of the well
        {{23, 124}, "well"},       // inside it
        {{16, 584}, "piece-i"},    // the lower left cell
        {{208, 584}, "piece-j"},   // the last of its row
        {{232, 176}, "piece-i"},   // the falling piece
        {{239, 580}, "#2D272B"},   // its ghost
        {{272.5, 153}, "piece-t"}, // the held piece, over its panel
        {{160, 645}, "#6B3B62"},   // the valley
    };
    for (const auto& [point, color] : places)
        EXPECT_TRUE(ShowsAt(canvas, point, color)) << point.x << " " << point.y;
}

TEST_F(GalleryTest, AFullBoardTakesFewDrawCalls) {
    SceneObject& page = Open("Playing");
    // The button that fills the board is in the pause panel, so the game is paused first. Filling
    // closes the panel again.
    finger.Tap(page.Find("Pause"));
    Play(0.5);
    finger.Tap(page.Find("Paused/Fill"));
    Play(2);
    EXPECT_FALSE(page.Find("Paused")->IsActive());
    EXPECT_EQ(page.Find("Board")->ChildCount(), 200);
    EXPECT_GE(page.Find("Storm")->GetComponent<ParticleSystem>()->LiveCount(), 300);

    const Text& score = *page.Find("Score")->GetComponent<Text>();
    // A copy, to compare with the text after the game has run on.
    const std::string before = score.Content();
    OpenWindow();
    EXPECT_LE(DrawnFrame().drawCalls, 30);
    // The score has changed, so the draw calls were counted in a running game and not in one at
    // rest.
    EXPECT_NE(score.Content(), before);
}

} // namespace
} // namespace Quarrow::Gallery
