/*
 * Tests where scene objects stand: rectangles given by anchors, insets and offsets, and poses
 * handed down through parents. The tests build small trees from markup, change them and read the
 * results back at once, without running a frame. Positions grow upwards in y, while a top inset
 * grows downwards.
 */
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

using Testing::Near;
using TransformTest = Testing::StageTest;

TEST_F(TransformTest, InsetsAnchorsAndOffsetsAreViewsOfOneRect) {
    const auto rect =
        Make(R"(<Object size="320 692"><Object name="r" pivot=".3 .8" rect="12 20 100 50"/></Object>)")->Find("r");
    EXPECT_EQ(rect->AnchorMin(), Vector2(0, 1));
    // The pivot seen from the top left anchor: 12 + .3 * 100 = 42 to the right and 20 + (1 - .8) *
    // 50 = 30 down.
    EXPECT_TRUE(Near(rect->AnchoredPosition(), {42, -30}));
    EXPECT_TRUE(Near(
        Vector4(rect->Inset(Edge::Left), rect->Inset(Edge::Top), rect->Inset(Edge::Right), rect->Inset(Edge::Bottom)),
        {12, 20, 208, 622}));
    // Counted from the middle of the 320 by 692 parent: 42 - 160 = -118 and 346 - 30 = 316. The
    // lower left corner is .3 * 100 and .8 * 50 short of that.
    EXPECT_TRUE(Near(rect->LocalPosition(), {-118, 316, 0}));
    EXPECT_TRUE(Near(rect->WorldCorners()[0], {-148, 276, 0}));

    rect->SetLocalPosition({0, 0, 2});
    EXPECT_TRUE(Near(rect->AnchoredPosition(), {160, -346}));
    rect->StretchToFill();
    rect->SetOffsetMin({10, 0});
    EXPECT_TRUE(Near(rect->Size(), {310, 692}));
    rect->SetSize(Vertical, 592); // about the pivot
    // The height drops by 100 and the pivot sits at .8, so 20 comes off above it and 80 below.
    EXPECT_NEAR(rect->Inset(Edge::Top), 20, 1e-3);
    EXPECT_EQ(rect->LocalPosition().z, 2);
}

TEST_F(TransformTest, ANewSizeReachesThoseWhoStretchAtOnce) {
    struct Counter : Component {
        void OnResized() override { ++count; }
        int count = 0;
    };
    const auto root = Make(R"(<Object size="100 100"><Object name="wide" anchors="top-fill" size="0 20" inset="8"/>
                              <Object name="fixed" size="5 5"/></Object>)");
    const auto wide = root->Find("wide")->AddComponent<Counter>(), fixed = root->Find("fixed")->AddComponent<Counter>();
    root->SetSize({200, 100});
    // The same size again must not count as a resize. The second of the two counts comes from the
    // move to a parent only 5 wide.
    root->SetSize({200, 100});
    EXPECT_TRUE(Near(wide->Object().Size(), {184, 20}));
    wide->Object().SetParent(fixed->Object());
    EXPECT_EQ(wide->count, 2);
    EXPECT_EQ(fixed->count, 0);
}

TEST_F(TransformTest, ReparentingKeepsTheLocalOrTheWorldPose) {
    const auto parent = Make(R"(<Object at="10 0" rotation="90" scale="2"/>)"), child = Make(R"(<Object at="1 0"/>)");
    child->SetParent(parent);
    // The parent doubles (1, 0) and turns it a quarter to (0, 2), which is then added to (10, 0).
    EXPECT_TRUE(Near(child->Position(), {10, 2, 0}));
    EXPECT_TRUE(Near(child->ToWorld({1, 0, 0}), {10, 4, 0}));
    EXPECT_TRUE(Near(child->ToLocal({10, 4, 0}), {1, 0, 0}));

    child->SetParent(Make(R"(<Object at="-3 1 4" rotation="20 30 40" scale=".5"/>)"), Keep::World);
    EXPECT_TRUE(Near(child->ToWorld({1, 0, 0}), {10, 4, 0}));
    EXPECT_TRUE(Near(ToDegrees(child->Rotation()), {0, 0, 90}));
    // The world scale was 2 and the new parent has .5, so 2 / .5 = 4 keeps it.
    EXPECT_TRUE(Near(child->LocalScale(), Vector3(4)));
    EXPECT_TRUE(Near(ToDegrees(child->Parent()->Rotation()), {20, 30, 40}));
}

TEST_F(TransformTest, AParentThatIsScaledToNothingGivesNumbers) {
    const auto row = Make(R"(<Object at="0 5" scale="1 0"><Object name="inner"/></Object>)"),
               cell = Make(R"(<Object at="3 2"/>)");
    cell->SetParent(row->Find("inner"), Keep::World);
    // The row's y scale of 0 can't be divided out, so y keeps its old local values, 2 for the
    // position and 1 for the scale, instead of becoming infinite.
    EXPECT_TRUE(Near(cell->LocalPosition(), {3, 2, 0}));
    EXPECT_TRUE(Near(cell->LocalScale(), {1, 1, 1}));
    cell->SetParent(nullptr, Keep::World);
    // Back in the world, y shows what the row made of it: 5 + 0 * 2 = 5, with a scale of 0.
    EXPECT_TRUE(Near(cell->Position(), {3, 5, 0}));
    EXPECT_TRUE(Near(cell->LocalScale(), {1, 0, 1}));
}

} // namespace
} // namespace Quarrow::Runtime
