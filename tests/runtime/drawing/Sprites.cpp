/*
 * Checks how sprites come from SVG and PNG resources to the screen: placing, filling, slicing,
 * sharpness at different sizes, and the atlas that keeps their rendered pictures. The earlier
 * tests read pixels from a screenshot. The later ones count draw calls and rendered sprites by
 * frame, so there the number and order of frames is part of the check. Objects stay in the scene
 * until the test ends, so a test that shows several in turn hides the last one before the next.
 */
#include "runtime/drawing/Atlas.h"
#include "runtime/scene/Resources.h"
#include "tests/runtime/drawing/PixelTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

class Sprites : public PixelTest {
protected:
    // The red square is the upper left quarter of its picture, so a wrong flip, pivot or vertical
    // direction moves it to another quarter.
    Sprites() {
        WriteSprite("disc", R"(viewBox="0 0 24 24")", R"(<circle cx="12" cy="12" r="12" fill="#fff"/>)");
        WriteSprite("corner", R"(width="8" height="8" data-pivot="0 0")",
                    R"(<rect width="4" height="4" fill="#f00"/>)");
    }

    /// Of the light in the picture.
    static float CenterX(const Bitmap& picture) {
        // The mean of the pixel centres, weighted by their red. A black picture would divide zero
        // by zero, so something must be shown.
        float sum = 0, moment = 0;
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x) {
                sum += picture.At(x, y).r;
                moment += picture.At(x, y).r * (float(x) + 0.5f);
            }
        return moment / sum;
    }
};

TEST_F(Sprites, StandUprightOnTheirPivotAndFlipAboutIt) {
    const auto renderer = Make(Shown("corner", "32 32", "16"))->GetComponent<SpriteRenderer>();
    // With the pivot in the lower left corner the sprite covers 32 to 48 both ways, and its red
    // quarter x 32 to 40 and y 40 to 48.
    EXPECT_TRUE(Is(Screenshot().At(33, 46), red));
    EXPECT_TRUE(Is(Screenshot().At(33, 34), black));
    renderer->flipX = true;
    // Mirrored about the pivot, the red lands at x 24 to 32. Mirrored within its own rectangle it
    // would be at 40 to 48.
    EXPECT_TRUE(Is(Screenshot().At(30, 46), red));
    renderer->size = {};
    // Without a size the sprite takes that of its picture, at 24 of its pixels to a unit.
    EXPECT_TRUE(Near(renderer->LocalBounds().size, Vector2(8.0f / 24)));
}

TEST_F(Sprites, ShowOnlyTheirFill) {
    // The square covers 16 to 48, so a quarter from the left ends at x 24 and a quarter from the
    // top at y 40. The round fills start at twelve o'clock, and a quarter is the upper right or
    // the upper left part.
    const struct {
        const char* fill;
        Vector2 inside, outside;
    } cases[] = {{"from-left", {20, 32}, {28, 32}},
                 {"from-top", {32, 44}, {32, 36}},
                 {"clockwise", {36, 44}, {28, 44}},
                 {"counter-clockwise", {28, 44}, {36, 44}}};
    for (const auto& [fill, inside, outside] : cases) {
        SCOPED_TRACE(fill);
        const auto shown = Make(Shown("square", "32", "32", "fill='" + std::string(fill) + "' fillAmount='.25'"));
        const Bitmap picture = Screenshot();
        EXPECT_TRUE(Is(picture.At(inside), white));
        EXPECT_TRUE(Is(picture.At(outside), black));
        shown->GetComponent<SpriteRenderer>()->fillAmount = 0;
        EXPECT_TRUE(Is(Screenshot().At(inside), black));
        // Otherwise this square would still be there under the next one.
        shown->SetActive(false);
    }
}

TEST_F(Sprites, AreSharpAtEverySizeAndHaveNoDarkFringe) {
    const Ref<SceneObject> disc = Make(Shown("disc", "32.4 32.5", "1"));
    for (const float size : {6.0f, 20.0f, 60.0f}) {
        disc->SetLocalScale(Vector3(size));
        const Bitmap picture = Screenshot();
        for (int x = 0; x < 64; ++x) {
            // Row 32 has its centre at 32.5, the height of the disc's own centre, so the cover
            // depends on x alone. At size 6, pixel 35 is 3.1 from the centre and gets 3 - 3.1 +
            // 0.5 = 0.4. Curvature and filtering blur the rim, so partly covered pixels have a
            // wider tolerance than full or empty ones.
            const float cover = std::clamp(size / 2 - std::abs(float(x) + 0.5f - 32.4f) + 0.5f, 0.0f, 1.0f);
            EXPECT_NEAR(picture.At(x, 32).r, cover, cover == 0 || cover == 1 ? 0.03f : 0.25f) << size << " " << x;
        }
    }
    camera->clearColor = white;
    // White on white must leave no trace. A rim mixed with the black of transparent texels would
    // push some byte below 255.
    EXPECT_EQ(std::ranges::min(Screenshot().bytes), 255);
}

TEST_F(Sprites, GlideBetweenPixels) {
    for (const char* sprite : {"square", "disc"}) {
        const Ref<SceneObject> object = Make(Shown(sprite, "0", "12"));
        for (float x = 30; x < 31; x += 0.125f) {
            // The steps of an eighth are larger than the tolerance of 0.07, so a sprite that
            // snapped to whole pixels would fail.
            object->SetLocalPosition({x, 32, 0});
            EXPECT_NEAR(CenterX(Screenshot()), x, 0.07f) << sprite;
        }
        object->SetActive(false);
    }
}

TEST_F(Sprites, LeaveNoGapBetweenNeighboursNorAtTheScreensEdge) {
    WriteSprite("coarse", R"(width="8" height="8" data-density=".5")", R"(<rect width="8" height="6" fill="#fff"/>)");
    // These meet at 15.4 and 25.6, inside a pixel. Two soft edges covering 0.4 and 0.6 would blend
    // to 0.76 there instead of white.
    for (const char* at : {"10.3 8", "20.5 8", "30.7 8"})
        Make(Shown("square", at, "10.2 16"));
    // This one covers y 32 to 64 over the full width, with its upper three quarters filled, so its
    // edges lie on those of the screen and its top corners must be fully white.
    Make(Shown("coarse", "32 48", "64 32"));
    const Bitmap picture = Screenshot();
    for (int x = 6; x < 35; ++x)
        EXPECT_TRUE(Is(picture.At(x, 0), white)) << x;
    // Closing the gaps must not make the squares grow: their top is at y 16, and row 16 stays
    // empty.
    EXPECT_TRUE(Is(picture.At(20, 16), black));
    EXPECT_TRUE(Is(picture.At(0, 63), white));
    EXPECT_TRUE(Is(picture.At(63, 63), white));
}

TEST_F(Sprites, KeepTheBorderOfTheirSliceWithoutSeamsOrSmears) {
    // The border is 24 wide at the left, right and bottom and 48 at the top, where the blue middle
    // begins in the SVG.
    WriteSprite("frame", R"(width="96" height="96" data-slice="24 48 24 24")",
                R"(<path d="M0 0H96V96H0ZM24 48H72V72H24Z" fill="#f00" fill-rule="evenodd"/>
                   <rect x="24" y="48" width="48" height="24" fill="#00f"/>)");
    const Ref<SceneObject> frame = Make(Shown("frame", "32 32", "20 16", "color='1 1 1 .5'"));
    frame->SetLocalScale(Vector3(3));
    const Bitmap picture = Screenshot();
    // At 24 pixels to a unit the borders are 1 and 2 units, and the scale of 3 makes them 3 and 6.
    // The whole is 20 by 16 units, so 60 by 48 pixels around (32, 32).
    const Rect outer{{2, 8}, {60, 48}}, inner = Insets{3, 6, 3, 3}.Shrink(outer);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            const Color color = inner.Contains({x, y}) ? blue : outer.Contains({x, y}) ? red : black;
            // The half alpha reveals seams: a pixel painted twice would be brighter than 0.5 and a
            // gap darker. Stretching the border with the middle would put the red and blue in the
            // wrong places.
            ASSERT_TRUE(Is(picture.At(x, y), (color * 0.5f).WithAlpha(1))) << x << " " << y;
        }
}

TEST_F(Sprites, DrawNothingWithinAHollowBorder) {
    // The picture is red throughout, so a black middle can only come from leaving it out.
    WriteSprite("hollow", R"(width="96" height="96" data-slice="24 48 24 24" data-hollow="true")",
                R"(<rect width="96" height="96" fill="#f00"/>)");
    Make(Shown("hollow", "32 32", "20 16"))->SetLocalScale(Vector3(3));
    const Bitmap picture = Screenshot();
    const Rect outer{{2, 8}, {60, 48}}, inner = Insets{3, 6, 3, 3}.Shrink(outer);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            ASSERT_TRUE(Is(picture.At(x, y), outer.Contains({x, y}) && !inner.Contains({x, y}) ? red : black))
                << x << " " << y;
}

TEST_F(Sprites, ComeFromPngsAndFromFramesOfASheet) {
    const Ref<SceneObject> corner = Make(Shown("corner", "0", "64"));
    // The red quarter fills the upper left of the screen, and the screenshot becomes a PNG sprite.
    // Shown 8 wide around (8, 8), its red is x 4 to 8 and y 8 to 12.
    Screenshot().Save(resources.Path() / "sprites/shot.png");
    corner->SetActive(false);
    WriteSprite("sheet", R"(width="32" height="16" data-frame="8 0 8 8")",
                R"(<rect x="8" width="8" height="8" fill="#00f"/>)");
    Make(Shown("shot", "8 8", "8"));
    Make(Shown("sheet", "40 40", "8"));
    const Bitmap picture = Screenshot();
    EXPECT_TRUE(Is(picture.At(5, 10), red));
    EXPECT_TRUE(Is(picture.At(5, 5), black));
    EXPECT_TRUE(Is(picture.At(40, 40), blue));
    // The frame is measured from the top of the sheet, the texture from the bottom: x is 8/32, y
    // is (16 - 8)/16, and the size is 8/32 by 8/16.
    EXPECT_EQ(Resources::Require<Sprite>("sheet")->TextureRect(), (Rect{{0.25f, 0.5f}, {0.25f, 0.5f}}));

    resources.Write("sprites/torn.png", "no picture");
    // A file that can't be read throws, while a missing one gives an empty reference.
    EXPECT_THROW(Resources::Load<Sprite>("torn"), Exception);
    EXPECT_FALSE(Resources::Load<Sprite>("missing"));
}

TEST_F(Sprites, ShareADrawCallAndAreSeldomRenderedWhileTheyPulse) {
    Make(Shown("square", "10 10", "8"));
    const Ref<SceneObject> disc = Make(Shown("disc", "10 10", "1"));
    const auto pulse = [&] {
        std::int64_t rendered = 0;
        for (int frame = 1; frame < 120; ++frame) {
            // The scale runs from 1 up to 60 and back to 1 in 119 frames.
            disc->SetLocalScale(Vector3(float(60 - std::abs(frame - 60))));
            const DrawCounters counters = DrawnFrame();
            EXPECT_EQ(counters.drawCalls, 1);
            rendered += counters.renderedSprites;
        }
        return rendered;
    };
    // Sixty different sizes may cost at most twelve renderings, so neighbouring sizes have to
    // share one. The second pulse finds what it needs from the first.
    EXPECT_LE(pulse(), 12);
    EXPECT_EQ(pulse(), 0);
}

TEST_F(Sprites, ThatAreLargeShowWhatIsThereWhileTheyAreRenderedAnew) {
    const Ref<SceneObject> disc = Make(Shown("disc", "32 -268", "20"));
    DrawnFrame();
    // The diameter becomes 600, which lifts the top of the disc from y -258, below the screen, to
    // y 32.
    disc->SetLocalScale(Vector3(30));
    const DrawCounters grown = DrawnFrame();
    // The disc is drawn in the very frame in which it grew, though nothing was rendered for that
    // frame.
    EXPECT_EQ(grown.renderedSprites, 0);
    EXPECT_EQ(grown.drawCalls, 1);
    const Bitmap picture = Screenshot();
    EXPECT_TRUE(Is(picture.At(32, 30), white));
    EXPECT_TRUE(Is(picture.At(32, 33), black));
}

TEST_F(Sprites, AreRenderedAheadOneInEachFrame) {
    DrawnFrame();
    // The repeated density asks for nothing new, so four requests make three renderings, spread
    // over three frames.
    for (const float density : {1.0f, 2.0f, 2.0f, 4.0f})
        Atlas::Current().Expect(Resources::Require<Sprite>("disc"), density);
    for (const int rendered : {1, 1, 1, 0})
        EXPECT_EQ(DrawnFrame().renderedSprites, rendered);
}

TEST_F(Sprites, ThatAreNoLongerShownMakeRoomForOthers) {
    Make(Shown("corner", "0", "16"));
    const Bitmap before = Screenshot();
    Atlas& atlas = Atlas::Current();
    const Texture* const page = atlas.Page();
    for (int round = 0; round < 3; ++round) {
        // Keeps only the latest picture alive here, as each assignment lets go of the one before.
        std::shared_ptr<Raster> last;
        for (int count = 0; count < 13; ++count) // more than a page full
            last = atlas.Add(Bitmap(1000, 300), 1);
        ASSERT_NE(last->texture.get(), page);
        for (int frame = 0; frame < 70; ++frame) {
            // No renderer draws this picture, so its use has to be renewed by hand. The other
            // twelve go unused through the 70 frames and lose their places.
            last->lastUse = atlas.Frame();
            EXPECT_EQ(DrawnFrame().renderedSprites, 0);
        }
        // The survivor has moved from the second page to the first, no sprite was rendered for it,
        // and the memory is back to one page of four bytes a pixel. Further rounds show that the
        // freed room can be used again.
        EXPECT_EQ(last->texture.get(), page);
        EXPECT_EQ(atlas.Bytes(), std::size_t(Atlas::pageSide * Atlas::pageSide * 4));
    }
    // The sprite that was on the page from the start must have come through the moves unharmed.
    EXPECT_TRUE(Screenshot() == before);
}

} // namespace
} // namespace Quarrow::Testing
