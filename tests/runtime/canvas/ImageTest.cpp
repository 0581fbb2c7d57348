/*
 * Draws images on a canvas and compares the pixels, or the mesh behind them, with what the markup
 * asks for. Two sprites with a red left edge on green show where a picture was stretched, cut or
 * moved. ExpectPicture shows some markup, takes one screenshot, probes it and hides the markup
 * again, so that cases in a row don't cover each other. MeshSpy answers what pixels can't: whether
 * a mesh was built at all, and what the modifiers before it have made of it.
 */
#include "runtime/canvas/Image.h"
#include "runtime/canvas/Layout.h"
#include "runtime/canvas/RawImage.h"
#include "runtime/scene/FieldList.h"
#include "tests/runtime/canvas/CanvasStage.h"

#include <glm/trigonometric.hpp>

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

constexpr Color red{1, 0, 0}, green{0, 1, 0}, black = Color::Black(), white = Color::White();

class MeshSpy : public Component, public IMeshModifier {
public:
    // A copy of the latest mesh. It stays empty as long as no image on the object hands one over.
    Mesh seen;

    void ModifyMesh(Mesh& mesh) override { seen = mesh; }
};

const Registered<MeshSpy> registeredImageTest;

class ImageTest : public CanvasStage {
protected:
    // The colour expected at a point in units from the upper left corner.
    struct Probe {
        float x, y;
        Color color;
    };

    // The sprites have to be written before any markup names them. In both, red covers the left 10
    // units; the flag is 40 by 20, and the sliced one keeps a border of 10 on each side.
    ImageTest() {
        resources.Write("sprites/flag.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20">
            <rect width="40" height="20" fill="#0f0"/> <rect width="10" height="20" fill="#f00"/> </svg>)");
        resources.Write("sprites/sliced.svg",
                        R"(<svg xmlns="http://www.w3.org/2000/svg" width="30" height="30" data-slice="10 10 10 10">
            <rect width="30" height="30" fill="#0f0"/> <rect width="10" height="30" fill="#f00"/> </svg>)");
    }

    void ExpectPicture(const std::string& objects, const std::vector<Probe>& probes) {
        const auto shown = Show(objects);
        const Bitmap picture = Screenshot();
        for (const auto& [x, y, color] : probes) {
            const Color seen = picture.At(Pixel(x, y));
            EXPECT_TRUE(Near(Vector3(seen.r, seen.g, seen.b), {color.r, color.g, color.b}, 0.02f))
                << x << " " << y << " of " << objects;
        }
        // Without this, the objects of one case would still be drawn in the next.
        shown->SetActive(false);
    }
};

TEST_F(ImageTest, FitsSlicesAndFills) {
    // The flag is stretched to twice its width, so red ends at 20. Contained, it is 80 by 40 and
    // leaves 20 free above and below. Covering, it is 160 by 80 and loses 40 on each side, which
    // is all of its red. A sliced border keeps its 10 units, or 5 at half scale. A fill cuts the
    // picture and doesn't squeeze it, so red still ends at 20 when half is shown. Without a kind
    // of fill the amount has no effect.
    const std::pair<std::string, std::vector<Probe>> cases[] = {
        {"sprite='flag'", {{19, 1, red}, {21, 79, green}}},
        {"sprite='flag' fit='contain'", {{19, 19, black}, {19, 21, red}, {79, 59, green}}},
        {"sprite='flag' fit='cover'", {{2, 1, green}, {79, 79, green}, {81, 40, black}}},
        {"sprite='sliced'", {{9, 40, red}, {11, 40, green}}},
        {"sprite='sliced' borderScale='.5'", {{4, 40, red}, {6, 40, green}}},
        {"sprite='flag' fill='from-left' fillAmount='.5'", {{19, 1, red}, {39, 1, green}, {41, 1, black}}},
        {"fill='from-right' fillAmount='.25'", {{59, 1, black}, {61, 1, white}}},
        {"fill='from-bottom' fillAmount='.25'", {{1, 59, black}, {1, 61, white}}},
        {"fill='from-top' fillAmount='.25'", {{1, 19, white}, {1, 21, black}}},
        {"fill='clockwise' fillAmount='0'", {{40, 20, black}}},
        {"fillAmount='0'", {{40, 20, white}}},
    };
    for (const auto& [settings, probes] : cases)
        ExpectPicture("<Object rect='0 0 80 80'> <Image " + settings + "/> </Object>", probes);
}

TEST_F(ImageTest, ARoundFillCoversItsSliceWithoutSeamsOrHairs) {
    const auto image = Show("<Object size='41'> <Image fillStart='20'/> </Object>")->GetComponentInChildren<Image>();
    for (const float sweep : {2.0f, 60.0f, -135.0f, 180.0f, -250.0f, 300.0f, 358.0f}) {
        image->fill = sweep > 0 ? ImageFill::Clockwise : ImageFill::CounterClockwise;
        image->fillAmount = std::abs(sweep) / 360;
        const Bitmap picture = Screenshot();
        int wrong = 0;
        // The image is 82 pixels wide, so the 80 by 80 looked at lie wholly within it. The offset
        // runs from the image's middle to the middle of a pixel, and the angle counts clockwise
        // from the top, as the fill does.
        for (int index = 0; index < 80 * 80; ++index) {
            const Vector2 offset = Vector2(index % 80, index / 80) - 39.5f;
            const float angle = glm::degrees(std::atan2(offset.x, offset.y));
            // The slice is taken as its middle and half its width, which serves both directions;
            // the remainder brings the difference into -180 to 180. With a sweep of 60 the middle
            // is at 50, so a pixel at 25 degrees and 30 pixels out is 5 degrees inside, an arc of
            // 2.6 pixels, and must be white.
            const float fromMiddle = std::abs(std::remainder(angle - 20 - sweep / 2, 360.0f));
            const float pixelsInside = glm::radians(std::abs(sweep) / 2 - fromMiddle) * glm::length(offset);
            // Pixels within one of an edge or of the centre may be blended. All others must be
            // exactly white or black, so a faint seam or a stray hair counts as wrong.
            if (std::abs(pixelsInside) > 1 && glm::length(offset) > 1)
                wrong += picture.At(Vector2(320, 200) + offset) != (pixelsInside > 0 ? white : black);
        }
        EXPECT_EQ(wrong, 0) << sweep;
    }
}

TEST_F(ImageTest, APlainRectangleGlidesBetweenPixels) {
    SceneObject& bar = Show("<Object size='5'> <Image/> </Object>")->Child(0);
    // These shifts are fractions of a pixel, and the last bar is only half a pixel wide.
    for (const auto& [shift, width] : {std::pair(0.0f, 5.0f), {0.1f, 5}, {0.3f, 5}, {0.45f, 5}, {0.1f, 0.25f}}) {
        bar.SetAnchoredPosition({shift, 0});
        bar.SetSize(Horizontal, width);
        const Bitmap picture = Screenshot();
        // The brightness along one row adds up to the covered width in pixels, and its centre of
        // gravity is the middle of the bar. A shift of 0.1 units must move that from 320 to 320.2;
        // a bar that snapped to whole pixels would miss it.
        float light = 0, moment = 0;
        for (int x = 300; x < 340; ++x) {
            light += picture.At(x, 200).r;
            moment += picture.At(x, 200).r * (float(x) + 0.5f);
        }
        EXPECT_NEAR(light, 2 * width, 0.03);
        EXPECT_NEAR(moment / light, 320 + 2 * shift, 0.03);
    }
}

TEST_F(ImageTest, DrawsInOrderThroughGroupsAndClips) {
    // At 25 the later sibling covers the red child, which covers its parent at 15. Nested groups
    // give .5 * .5 = .25. The two clips share only 30 to 60 across and 20 to 30 down, and the
    // inner one ends with its object: the red sibling after it shows at 5, outside the inner clip
    // but inside the outer.
    ExpectPicture(R"(
        <Object rect="0 0 30 10"> <Image/> <Object rect="10 0 20 10"> <Image color="1 0 0"/> </Object> </Object>
        <Object rect="20 0 10 10"> <Image color="0 1 0"/> </Object>
        <Object> <CanvasGroup alpha=".5"/> <Object size="10"> <CanvasGroup alpha=".5"/> <Image/> </Object> </Object>
        <Object rect="100 0 10 10"> <CanvasGroup alpha="0"/>
          <Object anchors="fill"> <CanvasGroup ignoreParents="true"/> <Image/> </Object> </Object>
        <Object rect="0 20 60 10"> <RectClip/>
          <Object rect="30 0 60 20"> <RectClip/> <Object rect="-30 0 200 50"> <Image/> </Object> </Object>
          <Object rect="-20 0 30 50"> <Image color="1 0 0"/> </Object> </Object>)",
                  {{5, 5, white},
                   {15, 5, red},
                   {25, 5, green},
                   {160, 100, white * 0.25f},
                   {105, 5, white},
                   {29, 25, black},
                   {31, 25, white},
                   {61, 25, black},
                   {45, 31, black},
                   {5, 25, red},
                   {5, 31, black}});
}

TEST_F(ImageTest, BuildsNoMeshForWhatCannotBeSeen) {
    // Each object has one reason to stay unseen: its colour, its group, its scale, its place off
    // the screen, or a clip it misses by one unit. "Seen" proves that the spy would notice a mesh.
    const auto shown = Show(R"(
        <Object size="10"> <Image color="white@0"/> <MeshSpy/> </Object>
        <Object size="10"> <CanvasGroup alpha="0"/> <Image/> <MeshSpy/> </Object>
        <Object size="10" scale="0"> <Image/> <MeshSpy/> </Object>
        <Object size="10" at="1280 2400"> <Image/> <MeshSpy/> </Object>
        <Object size="10"> <RectClip/> <Object size="10" at="0 11"> <Image/> <MeshSpy/> </Object> </Object>
        <Object size="10" name="Seen"> <Image/> <MeshSpy/> </Object>)");
    DrawnFrame();
    for (const auto& spy : shown->GetComponentsInChildren<MeshSpy>())
        EXPECT_EQ(spy->seen.indices.empty(), spy->Object().Name() != "Seen") << spy->Object().SiblingIndex();
}

TEST_F(ImageTest, ModifiersWorkOnTheMeshInTurn) {
    const auto shown = Show("<Object size='80 20'> <Image/> <SpanningUv/> <MeshSpy/> </Object>");
    DrawnFrame();
    const Mesh& mesh = shown->GetComponentInChildren<MeshSpy>()->seen;
    // An empty mesh would pass the loop below without a single check.
    ASSERT_FALSE(mesh.vertices.empty());
    // Positions count from the middle, from -40 to 40 across, so dividing by the size and adding a
    // half gives 0 to 1. The spy comes after SpanningUv in the markup and therefore sees its work.
    for (const Vertex& vertex : mesh.vertices)
        EXPECT_TRUE(Near(vertex.uv2, Vector2(vertex.position) / Vector2(80, 20) + 0.5f, 0.02f));
}

TEST_F(ImageTest, TheSpriteThatShowsDecidesThePreferredSize) {
    const auto object = Show("<Object> <Image sprite='flag'/> <SizeFitter width='preferred'/> </Object>");
    const auto image = object->GetComponentInChildren<Image>();
    Frame();
    EXPECT_EQ(image->Object().Size().x, 40);
    image->SetOverrideSprite(Resources::Require<Sprite>("sliced"));
    Frame();
    EXPECT_EQ(image->Object().Size().x, 30);

    // The override still shows, so changing the sprite beneath it leaves the preferred size alone
    // and must not cost a pass, not even after word of an animation.
    const std::int64_t passes = Layout::PassCount();
    image->SetSprite(nullptr);
    image->NotifyAnimated();
    Frame();
    EXPECT_EQ(Layout::PassCount(), passes);
}

TEST_F(ImageTest, ARawImageShowsAPartOfItsTexture) {
    const auto texture = std::make_shared<Texture>(4, 1);
    const std::uint8_t pixels[] = {255, 0, 0, 255, 255, 0, 0, 255, 0, 255, 0, 255, 0, 255, 0, 255};
    texture->Write(0, 0, 4, 1, pixels);
    // The rectangle starts at the right end and runs back, which mirrors the texture: at 20 of 80
    // units the picture shows 0.75 of its width, a green texel.
    Show("<Object rect='0 0 80 80'> <RawImage uvRect='1 0 -1 1'/> </Object>")
        ->GetComponentInChildren<RawImage>()
        ->texture = texture;
    // Empty markup adds nothing to see; the probes look at the image shown above.
    ExpectPicture("", {{20, 40, green}, {60, 40, red}});
}

} // namespace
} // namespace Quarrow::Testing
