/*
 * Tests what text looks like on the screen and how much work it takes. Labels are drawn on a
 * canvas over a black camera picture, and Ink reduces a screenshot to the area, centre and box of
 * one colour channel, which are compared with sizes worked out from the type or with another
 * picture. Other tests read counters of shaping, layout, mesh building and glyph making to show
 * what is done again after a change. The canvas is 320 units wide, so on the usual 480 pixels a
 * unit is 1.5 pixels.
 */
#include "runtime/text/Text.h"
#include "runtime/text/Typesetting.h"
#include "runtime/text/WorldText.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

/// What one channel shows on a black ground, in pixels from the middle of the screen.
struct Ink {
    float area = 0;
    Vector2 center;
    Rect box; // of the pixels that are more than half covered

    explicit Ink(const Bitmap& picture, int channel = 0) {
        Vector2 low(1e6f), high(-1e6f);
        const std::uint8_t* value = picture.bytes.data() + channel;
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x, value += Bitmap::channels) {
                // The loop's own step still moves value on, so skipping a black pixel doesn't lose
                // the place.
                if (*value == 0)
                    continue;
                // Rows run from the bottom up, so y grows upwards as it does on the canvas.
                const Vector2 corner = Vector2(x, y) - picture.Size() / 2.0f;
                area += float(*value) / 255;
                // Weighted by brightness, which lets the centre move by less than a pixel; the
                // half leads to the pixel's middle.
                center += (corner + 0.5f) * (float(*value) / 255);
                if (*value > 127) {
                    low = glm::min(low, corner);
                    high = glm::max(high, corner + 1.0f);
                }
            }
        // With a channel that stays black the centre has no meaning, but the area is a usable 0.
        center /= area;
        box = Rect::Between(low, high);
    }
};

class TextPicture : public StageTest {
protected:
    TextPicture() : StageTest({480, 200}) {
        Make("<Object tag='MainCamera' at='0 0 -10'><Camera orthographicSize='2' clearColor='black'/></Object>");
        canvas = Make("<Object><Canvas/></Object>");
    }

    Ref<Text> Label(const std::string& attributes, std::string_view content) {
        const Ref<Text> text =
            Make("<Object><Text align='center' " + attributes + "/></Object>", canvas)->GetComponent<Text>();
        text->SetContent(content);
        return text;
    }

    Bitmap PictureOf(const std::string& attributes, std::string_view content) {
        const Ref<Text> text = Label(attributes, content);
        Bitmap picture = Screenshot();
        // Hidden once it is taken, so that it isn't in the next picture. A text made by Label
        // alone stays visible.
        text->Object().SetActive(false);
        return picture;
    }

    // Shapings, layouts, meshes and glyphs made, in this order; the draw call test changes entries
    // by index.
    static std::array<std::int64_t, 4> Work() {
        const auto [shapings, layouts, meshes] = Typesetting::Counters();
        return {shapings, layouts, meshes, Typesetting::Current().letters.GlyphsMade()};
    }

    Ref<SceneObject> canvas;
};

TEST_F(TextPicture, CapitalsAreCentredAndKeepTheirWeightAtEverySize) {
    Resize({1080, 300});
    float weight = 0;
    for (const int size : {96, 46, 23, 14, 9, 4}) {
        // The type size in pixels: 96 * 1080 / 320 = 324 for the largest, 13.5 for the smallest.
        const float em = float(size) * 1080 / 320;
        const Ink ink(PictureOf("role='heading' size='" + std::to_string(size) + "'", "HIH"));
        EXPECT_TRUE(Near(ink.center, {0, 0}, 0.01f * em)) << size;
        // The first size, the largest, sets the weight for the others. Dividing by the square of
        // the em makes them comparable.
        weight = weight > 0 ? weight : ink.area / (em * em);
        EXPECT_NEAR(ink.area / (em * em), weight, 0.03f * weight) << size;
    }
}

TEST_F(TextPicture, TheLargestLettersHaveSharpEdgesAndCorners) {
    Resize({1080, 300});
    const Bitmap picture = PictureOf("role='countdown' lip='0'", "I");
    const Rect stem = Ink(picture).box;
    // The box is counted from the middle of the screen, At from the lower left corner.
    const Vector2 corner = stem.min + picture.Size() / 2.0f;
    EXPECT_GT(picture.At(corner + 1.0f).r, 0.95f);
    // Exactly 0 two pixels outside the edge and exactly 1 a pixel inside it, so the blur is no
    // wider than that.
    EXPECT_EQ(picture.At(corner + Vector2(-2, 50)).r, 0);
    EXPECT_EQ(picture.At(corner + Vector2(1, 50)).r, 1);
}

TEST_F(TextPicture, GlidesBetweenPixels) {
    const Ref<Text> text = Label("role='label'", "Score 48");
    const Ink first(Screenshot());
    for (int step = 1; step <= 5; ++step) {
        const Vector2 pixels(0.2f * float(step));
        // Up to one pixel in steps of 0.2, turned into canvas units.
        text->Object().SetAnchoredPosition(pixels / 1.5f);
        const Ink ink(Screenshot());
        EXPECT_TRUE(Near(ink.center - first.center, pixels, 0.1f)) << step;
        EXPECT_NEAR(ink.area, first.area, 0.02f * first.area);
    }
}

TEST_F(TextPicture, ShowsColoursLipGlowAndEmoji) {
    const Ink plain(PictureOf("role='call' lip='0'", "HI"));
    const Bitmap call = PictureOf("role='call' lip='6' color='#FF0000' lipColor='#00FF00'", "HI");
    EXPECT_EQ(Ink(call, 0).box, plain.box);
    // Six units of lip reach 6 * 1.5 = 9 pixels further down, while the face above stays where it
    // was.
    EXPECT_EQ(Ink(call, 1).box.min, plain.box.min - Vector2(0, 9));

    const Bitmap tagged = PictureOf("role='call' lip='0' color='#FF0000@.5'", "H<color=#00FF00>I</color>");
    EXPECT_NEAR(Ink(tagged, 0).area + Ink(tagged, 1).area, plain.area / 2, 3);
    EXPECT_LT(Ink(tagged, 0).center.x, Ink(tagged, 1).center.x);

    const Bitmap heart = PictureOf("size='40' color='#0000FF'", "❤\ufe0f");
    // The label is blue, yet red prevails, since an emoji brings its own colours.
    EXPECT_GT(Ink(heart, 0).area, 2 * Ink(heart, 2).area);
    EXPECT_NEAR(Ink(heart).box.size.x, 66, 6);

    const Ref<Text> glowing = Label("role='call' lip='0'", "HI");
    glowing->FontMaterial().Set("_GlowPower", 1.0f);
    EXPECT_GT(Ink(Screenshot()).area, plain.area * 1.2f);
    glowing->SetEnabled(false);
    // The glow belongs to the one label; another of the same role looks as before.
    EXPECT_EQ(Ink(PictureOf("role='call' lip='0'", "HI")).area, plain.area);
}

TEST_F(TextPicture, HiddenCharactersKeepTheirRoom) {
    const Ink all(PictureOf("", "H<b>H</b>HH")), half(PictureOf("maxVisibleCharacters='2'", "H<b>H</b>HH"));
    // The text is centred, so if the hidden letters gave up their room, the first one would move
    // to the right.
    EXPECT_EQ(half.box.min, all.box.min);
    EXPECT_NEAR(half.box.size.x, all.box.size.x / 2, 2);
}

TEST_F(TextPicture, InTheWorldAnEmOf24IsOneCell) {
    Make("<Object at='1 0'><WorldText role='call' lip='0' align='center'>H</WorldText></Object>");
    const Ink ink(Screenshot());
    // The camera shows 2 units above and below its middle on 200 pixels, so a unit is 50.
    EXPECT_TRUE(Near(ink.center, {50, 0}, 0.5f));
    EXPECT_NEAR(ink.box.size.y, 0.73f * 50, 1);
}

TEST_F(TextPicture, LabelsShareADrawCallAndRestWhileTheyMoveOrFade) {
    OpenWindow();
    const Ref<Text> moving = Label("role='call'", "All <color=sun>clear</color>"),
                    score = Label("role='game-number'", "10");
    Label("", "Read the <link=rules><b>rules</b></link>");
    EXPECT_EQ(DrawnFrame().drawCalls, 1);

    // Taken after a drawn frame, when the first shaping, layout and meshes are done and counted.
    auto expected = Work();
    moving->Object().SetAnchoredPosition({3.3f, 7});
    moving->SetAlpha(0.5f);
    score->color = Color::FromHex(0xFFCE3D);
    // Setting the same content again must not count as a change.
    score->SetContent("10");
    EXPECT_EQ(DrawnFrame().textureUploads, 0);
    EXPECT_EQ(Work(), expected);

    moving->Object().SetSize({200, 50});
    DrawnFrame();
    // A new size needs one more layout and one more mesh, but no shaping and no new glyphs.
    ++expected[1], ++expected[2];
    EXPECT_EQ(Work(), expected);
}

TEST_F(TextPicture, AFullAtlasStartsAnewUnseen) {
    Label("", "Before");
    const Bitmap before = Screenshot();
    GlyphAtlas& atlas = Typesetting::Current().letters;
    const auto font = Resources::Require<Font>("sora-extrabold");
    // A different lip in each round makes a glyph the atlas doesn't have yet, until it runs full
    // and its generation changes.
    for (int lip = 256; atlas.Generation() == 0; --lip)
        atlas.Find({font.get(), font->GlyphOf('W'), 256, lip});
    // The label's glyphs went with the old atlas; within this frame it has to get them back.
    Frame();
    EXPECT_NEAR(Ink(Screenshot()).area, Ink(before).area, 0.5f);
}

TEST_F(TextPicture, ALongTextIsDrawnToItsEnd) {
    std::string content;
    for (int line = 0; line < 420; ++line)
        content += std::string(40, 'i') + "\n";
    // The 16,800 letters in front are black on black, so only End leaves ink. Aligned to the
    // bottom, it stands on the screen while the rest runs out at the top.
    const Ink end(PictureOf("verticalAlign='bottom' color='black'", content + "<color=white>End"));
    EXPECT_NEAR(end.area, Ink(PictureOf("verticalAlign='bottom'", "End")).area, 0.5f);
}

} // namespace
} // namespace Quarrow::Testing
