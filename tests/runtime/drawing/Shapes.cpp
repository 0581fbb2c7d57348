/*
 * Draws lines, trails and meshes on the 64 by 64 screen and checks single pixels or the light
 * summed over a column. The tests build an object from markup, change its component through the
 * reference they got, and take a new screenshot after the change. The expected numbers follow from
 * geometry, since a world unit is a pixel and the centre of pixel x lies at x + 0.5.
 */
#include "runtime/core/Markup.h"
#include "runtime/drawing/LineRenderer.h"
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/drawing/TrailRenderer.h"
#include "tests/runtime/drawing/PixelTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

class Shapes : public PixelTest {
protected:
    /// How much red there is in a column.
    static float Thickness(const Bitmap& picture, int x) {
        // A half covered pixel adds about a half, so with a white shape on black the sum is its
        // height in pixels, fractions included.
        float sum = 0;
        for (int y = 0; y < picture.height; ++y)
            sum += picture.At(x, y).r;
        return sum;
    }
};

TEST_F(Shapes, ALineHasItsWidthBetweenPixelsTooAndEndsAsItsCapsSay) {
    const auto line =
        Make(R"(<Object><LineRenderer points="10 30.3 0, 50 30.3 0"/></Object>)")->GetComponent<LineRenderer>();
    // The line lies at y 30.3, off the pixel grid, so even a width of 0.4 must come out as partial
    // cover that adds up to 0.4.
    for (const float width : {0.4f, 2.5f, 10.0f}) {
        line->SetWidths(width, width);
        EXPECT_NEAR(Thickness(Screenshot(), 10), width, 0.03f);
    }
    // The line begins at x 10, and without round caps nothing may reach the column before it.
    EXPECT_EQ(Thickness(Screenshot(), 9), 0);
    line->caps = Caps::Round;
    // The centre of column 53 is 3.5 past the end at 50. A cap of radius 5 is 2 * sqrt(25 -
    // 12.25), about 7.14, high there.
    EXPECT_NEAR(Thickness(Screenshot(), 53), 2 * std::sqrt(25 - 3.5f * 3.5f), 0.3f);
    line->SetWidths(0, 8);
    // The width grows from 0 to 8 over 40 units. The centre of column 39 is 29.5 along, which
    // gives 5.9.
    EXPECT_NEAR(Thickness(Screenshot(), 39), 8 * 29.5f / 40, 0.1f);
}

TEST_F(Shapes, ALineTakesItsGradientAndItsSpriteByLength) {
    WriteSprite("upper", R"(width="8" height="8")", R"(<rect width="8" height="4" fill="#fff"/>)");
    // The point at 4 is doubled, so a gradient spread by the number of points, or a division by
    // the zero length between the two, would show. By length, .32 of 64 is 20.48, which falls in
    // pixel 20.
    const auto line = Make(R"(<Object at="0 32"> <LineRenderer worldSpace="false" points="0 0 0, 4 0 0, 4 0 0, 64 0 0"
        width="8" gradient="0 #FF0000, .32 #00FF00, 1 #0000FF"/> </Object>)")
                          ->GetComponent<LineRenderer>();
    EXPECT_TRUE(Is(Screenshot().At(20, 30), green));
    EXPECT_TRUE(Is(Screenshot().At(63, 30), blue, 0.03f));
    line->sprite = Sprite::Load("upper");
    EXPECT_TRUE(Is(Screenshot().At(20, 34), green));
    EXPECT_TRUE(Is(Screenshot().At(20, 29), black));
}

TEST_F(Shapes, ALoopHasWholeCornersThatAreNotPaintedTwice) {
    Make(
        R"(<Object><LineRenderer points="10 10 0, 50 10 0, 50 50 0, 10 50 0" loop="true" width="6" color="1 1 1 .5"/></Object>)");
    const Bitmap picture = Screenshot();
    // Two pixels lie in the outer corners of the loop and two in the inner ones. White at half
    // alpha gives 0.5 when painted once and 0.75 where two segments overlap.
    for (const Vector2& at : {Vector2(7, 7), Vector2(12, 12), Vector2(52, 52), Vector2(48, 48), Vector2(10, 30)})
        EXPECT_NEAR(picture.At(at).r, 0.5f, 0.01f) << at.x;
    EXPECT_TRUE(Is(picture.At(30, 30), black));
}

TEST_F(Shapes, ATrailIsTheWayOfItsLastMoments) {
    const Ref<SceneObject> head =
        Make(R"(<Object at="0 32"><TrailRenderer time=".25" spacing="2.5" width="4"/></Object>)");
    const auto trail = head->GetComponent<TrailRenderer>();
    const auto moveTo = [&](int x) {
        head->SetLocalPosition({x, 32, 0});
        Frame();
    };
    Play(1);
    for (int x = 1; x <= 40; ++x) {
        moveTo(x);
        // At one unit a frame, .25 seconds are 15 frames, so the oldest point trails the head by
        // 15, and by less until the head has gone that far. At x 40 the tail is near 25, which is
        // why column 23 is empty below.
        EXPECT_NEAR(trail->Path().back().x, std::max(0, x - 15), 0.7f) << x;
    }
    const Bitmap picture = Screenshot();
    EXPECT_NEAR(Thickness(picture, 39), 4, 0.05f);
    EXPECT_EQ(Thickness(picture, 23), 0);

    Play(0.3);
    EXPECT_EQ(Thickness(Screenshot(), 39), 0);
    // The pause outlasted the trail's time, so the old way is gone. Hiding and showing must also
    // forget the place at 50, or a piece would bridge 50 and 60 and cross column 55.
    moveTo(50);
    head->SetActive(false);
    head->SetActive(true);
    moveTo(60);
    EXPECT_EQ(Thickness(Screenshot(), 55), 0);

    const Ref<SceneObject> carrier = SceneObject::Create("Carrier");
    head->SetParent(carrier);
    trail->worldSpace = false;
    carrier->SetLocalPosition({0, 10, 0});
    moveTo(63);
    // The point left at (60, 32) rises with the carrier to 42 but stays at 60 while the head goes
    // on to 63: the path is kept in the space of the parent, not of the head itself.
    EXPECT_TRUE(Near(trail->Path().back(), {60, 42, 0}));
}

TEST_F(Shapes, AMeshOfItsOwnTakesNewColoursAndLeavesTheSharedOneAlone) {
    const Ref<SceneObject> first = Make(R"(<Object at=".5 .5">
        <MeshRenderer color="1 1 0"> <mesh area="0 0 20 20" cells="2 2"/> </MeshRenderer> </Object>)");
    // The copy is made before OwnMesh is called, so both objects still share one mesh at that
    // time.
    first->Instantiate()->SetLocalPosition({30.5f, 0.5f, 0});
    Mesh& own = first->GetComponent<MeshRenderer>()->OwnMesh();
    // Two by two cells have three by three corners, stored row by row from the lower left. Index 5
    // is the right end of the middle row and index 4 the centre.
    ASSERT_EQ(own.vertices.size(), 9u);
    EXPECT_EQ(own.vertices[5].position, Vector3(20, 10, 0));
    for (const Color& color : {red, green}) {
        // The renderer's yellow multiplies the vertex colour and takes out the added blue, so
        // magenta shows as red. The second pass proves that a later write to the same mesh is
        // noticed too.
        own.vertices[4].color = color.WithAlpha(1) + Color{0, 0, 1, 0};
        const Bitmap picture = Screenshot();
        EXPECT_TRUE(Is(picture.At(10, 10), color));
        EXPECT_TRUE(Is(picture.At(40, 10), {1, 1, 0}));
    }
    for (const std::string cells : {"0 2", "999 999"})
        EXPECT_THROW(Make("<Object><MeshRenderer><mesh cells='" + cells + "'/></MeshRenderer></Object>"),
                     MarkupException);
}

} // namespace
} // namespace Quarrow::Testing
