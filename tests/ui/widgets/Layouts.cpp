/*
 * Checks the arithmetic of the layout helpers: safe areas, canvas scaling, placing rects, timed
 * slides, layout sizes, spacers and tilted cards. The tests resize a simulated screen or build a
 * small canvas, run the helper and compare the outcome with sums worked out by hand. Expected
 * values are mostly in canvas units, two pixels each on the usual screen, while world rects are in
 * pixels. Tests that depend on time step the frames themselves and may stop the time scale.
 */
#include "app/util/LayoutUtils.h"
#include "runtime/canvas/Canvas.h"
#include "runtime/core/Time.h"
#include "tests/runtime/controls/ControlsTest.h"
#include "ui/widgets/layout/LayoutFittingGuide.h"
#include "ui/widgets/layout/LayoutGroupSpacer.h"
#include "ui/widgets/layout/RectTransformExtensions.h"
#include "ui/widgets/layout/SafeAreaUtil.h"
#include "ui/widgets/layout/WMCanvasScaler.h"

namespace Quarrow::Vexa {
namespace {

using namespace RectTransformExtensions;
using Testing::Near;
using LayoutsTest = Testing::ControlsTest;

// The order is left, top, right, bottom, the same as in the expected values below.
Vector4 Sides(Insets insets) {
    return {insets.left, insets.top, insets.right, insets.bottom};
}

TEST_F(LayoutsTest, ASafeAreaIsMadeToFitTheScreen) {
    // Areas count from the lower left of a 1000 by 2000 screen. For (100, 40) sized 900 by 1860
    // the left share is 100 / 1000 = 0.1, the bottom 40 / 2000 = 0.02 and the top 100 / 2000 =
    // 0.05. An area with the screen's proportions counts as full size, so 900 by 1800 keeps just
    // its left and bottom offsets. Sides that reach past the screen give 0.
    const std::pair<Rect, Vector4> cases[] = {
        {{{0, 0}, {1000, 2000}}, {0, 0, 0, 0}},  {{{100, 40}, {900, 1860}}, {0.1, 0.05, 0, 0.02}},
        {{{0, 0}, {500, 1000}}, {0, 0, 0, 0}},   {{{0, 0}, {1200, 1900}}, {0, 0.05, 0, 0}},
        {{{0, 0}, {900, 2400}}, {0, 0, 0.1, 0}}, {{{50, 100}, {900, 1800}}, {0.05, 0, 0, 0.05}}};
    for (const auto& [area, shares] : cases)
        EXPECT_TRUE(Near(Sides(SafeAreaUtil::Normalize(area, {1000, 2000})), shares));
}

TEST_F(LayoutsTest, ScreensKeepClearOfTheNotchThatWasThereAtFirst) {
    Resize({640, 1384}, {.left = 8, .top = 52, .bottom = 20});
    SafeAreaUtil::Setup();
    // The notch is gone from the screen after Setup, so the values below must come from what Setup
    // stored.
    Resize({640, 1384});
    Show(R"(<Object name="Safe" anchors="fill" inset="16">
              <SafeAreaRectTransform/> <SafeAreaRectTransform safeAreaEdge="Bottom" rectEdge="Bottom" envelope="true"/>
            </Object>
            <Object anchors="fill"> <VerticalLayoutGroup childHeight="preferred"/>
              <Object> <SafeAreaLayoutElement/> </Object>
              <Object name="Body"> <LayoutElement flexibleHeight="1"/> </Object>
              <Object> <SafeAreaLayoutElement edge="Bottom"/> </Object>
            </Object>)");
    // Pixels are halved to units, so 52 and 20 become 26 and 10. In the column, the two safe-area
    // elements take that space and Body gets the rest.
    for (const char* name : {"Safe", "Body"})
        EXPECT_TRUE(Near(Vector2(Find(name)->Inset(Edge::Top), Find(name)->Inset(Edge::Bottom)), {26, 10})) << name;
    // The sides keep their inset of 16, as 320 - 2 * 16 = 288. The notch's left inset of 4 is not
    // applied here.
    EXPECT_EQ(Find("Safe")->Size().x, 288);

    EXPECT_TRUE(Near(Sides(SafeAreaUtil::GetInsets()), {4, 26, 0, 10}));
    EXPECT_TRUE(SafeAreaUtil::CanAccomodateStatusBar(25.9f) && !SafeAreaUtil::CanAccomodateStatusBar(26.1f));
    const auto top = SafeAreaUtil::GetTopPositioning(40, 50);
    // The bar of 40 starts below the inset of 26 and ends at 66. The positions out of sight are
    // the negative heights.
    EXPECT_TRUE(Near(Vector4(top.hudTop, top.hudBottom, top.hudTopOut, top.navTopOut), {26, 66, -40, -50}));
    const auto bottom = SafeAreaUtil::GetBottomPositioning(56);
    // The tab bar stands on the bottom inset: 10 + 56 = 66.
    EXPECT_TRUE(Near(Vector3(bottom.tabTop, bottom.tabBottom, bottom.tabBottomOut), {66, 10, -56}));
}

TEST_F(LayoutsTest, ALockedCanvasKeepsItsScaleUntilItIsForced) {
    const Ref<SceneObject> root =
        Make(R"(<Object> <Canvas mode="overlay" referenceWidth="100"/> <WMCanvasScaler/> </Object>)");
    const Ref<WMCanvasScaler> scaler = root->GetComponent<WMCanvasScaler>();
    Frame();
    Resize({960, 1200});
    // The scaler works with a width of 320, not the canvas's reference of 100: 960 / 320 gives a
    // scale of 3.
    EXPECT_EQ(root->Size(), Vector2(320, 400));
    scaler->SetLocked(true);
    Resize({480, 1200});
    Frame();
    // Locked, the scale stays 3, so 480 by 1200 pixels become 160 by 400 units. Forcing it gives
    // 480 / 320 = 1.5 and thus 320 by 800, even while locked.
    EXPECT_EQ(root->Size(), Vector2(160, 400));
    scaler->ForceHandle();
    EXPECT_EQ(root->Size(), Vector2(320, 800));
}

TEST_F(LayoutsTest, RectsArePlacedAndMeasuredAgainstTheirParent) {
    // The uneven pivot would show up in the results if a helper mixed up pivot and corner.
    Show(R"(<Object name="Parent" rect="0 0 320 400"/> <Object name="Child" anchors="fill" pivot="0.2 0.9"/>)");
    SceneObject& child = *Find("Child");
    SetParentAndInsetAndSize(child, Find("Parent"), 10, 20, 100, 50);
    // Local y points up, so the lower side is at 400 - 20 - 50 = 330. The right inset is 320 - 10
    // - 100 = 210.
    EXPECT_TRUE(Near(GetRectInParentSpace(child).min, {10, 330}));
    EXPECT_NEAR(GetInsetFromParentEdge(child, Edge::Right), 210, 1e-3);
    EXPECT_TRUE(Near(GetRectInWorldSpace(child).min, {20, 1060}));
    EXPECT_TRUE(Near(GetRectInWorldSpace(child).size, {200, 100}));
    EXPECT_TRUE(Near(GetCenterWorldPosition(child), {120, 1110, 0}));

    SetInsetAndSizePercentFromParentEdge(child, Edge::Top, 0, 0.5f);
    // Half of the parent's height of 400, while the width is left alone.
    EXPECT_EQ(GetSize(child), Vector2(100, 200));
    SetParentAndFill(child, Find("Parent"));
    SetParentAndCenter(child, canvas);
    // The child keeps the 320 by 400 from filling its parent, and centring it in a canvas 600 high
    // puts it at y = 100.
    EXPECT_EQ(GetRectInParentSpace(child), (Rect{{0, 100}, {320, 400}}));
    EXPECT_EQ(LayoutUtils::OffscreenPositionFromRT(child), Vector2(1280, 1600));

    child.SetParent(nullptr);
    // Without a parent there is nothing to take a share of, so the size stays and the inset reads
    // 0.
    SetInsetAndSizePercentFromParentEdge(child, Edge::Top, 5, 0.5f);
    EXPECT_EQ(GetHeight(child), 400);
    EXPECT_EQ(GetInsetFromParentEdge(child, Edge::Top), 0);
}

TEST_F(LayoutsTest, APanelSlidesAfterItsDelayInTheTimeThatItWasGiven) {
    Show(R"(<Object name="Panel" size="100 40" active="false"/>)");
    const Ref<SceneObject> panel = Find("Panel");
    // The slide runs on the canvas, which stays active while the panel is switched off.
    Component& runner = *canvas->GetComponent<Canvas>();
    Time::SetScale(0);
    runner.StartRoutine(
        MoveFromParentEdge(panel, Edge::Top, 20, -40, 1, 0.5f, false, PennerEasingFunctionType::QuadEaseIn, true));
    Frame(0.25);
    EXPECT_FALSE(panel->IsActive());
    Frame(0.25);
    Frame(0.5);
    EXPECT_TRUE(panel->IsActive());
    // Half of the one-second slide has passed after the delay of 0.5. Quadratic easing turns 0.5
    // into 0.25, so the inset is 20 - 60 * 0.25 = 5.
    EXPECT_NEAR(panel->Inset(Edge::Top), 5, 1e-3);
    Frame(0.5);
    // The false before the easing type leaves the panel switched off at the end, and the true in
    // the next slide leaves it on.
    EXPECT_FALSE(panel->IsActive());
    EXPECT_NEAR(panel->Inset(Edge::Top), -40, 1e-3);

    // This slide uses scaled time, so its delay cannot pass while the scale is 0. Its duration of
    // 0 then takes the panel straight to 12.
    runner.StartRoutine(MoveFromParentEdge(panel, Edge::Left, 0, 12, 0, 0.1f, true, {}, false));
    Frame(0.2);
    EXPECT_FALSE(panel->IsActive());
    Time::SetScale(1);
    Frame(0.2);
    EXPECT_TRUE(panel->IsActive());
    EXPECT_NEAR(panel->Inset(Edge::Left), 12, 1e-3);
    EXPECT_EQ(panel->Size(), Vector2(100, 40));
}

TEST_F(LayoutsTest, SizesTellWhetherAGroupGaveThem) {
    Show(
        R"(<Object name="Row" size="200 30"> <HorizontalLayoutGroup padding="5" childWidth="expand" childHeight="expand"/>
              <Object name="Cell"> <LayoutFittingGuide fitHeight="false" preferredHeight="77"/>
                <LayoutElement minWidth="10" preferredWidth="40" preferredHeight="12" flexibleHeight="2"/>
              </Object>
            </Object>)");
    bool dynamic = false;
    // The cell's preferred 40 by 12 plus a padding of 5 on each side. The flag reports that a
    // layout group worked out the size, and it must be cleared again for the plain cell.
    EXPECT_EQ(LayoutUtils::GetPreferredSize(*Find("Row"), &dynamic).size, Vector2(50, 22));
    EXPECT_TRUE(dynamic);
    EXPECT_EQ(LayoutUtils::GetMinSize(*Find("Cell"), &dynamic).size, Vector2(10, 0));
    EXPECT_FALSE(dynamic);
    EXPECT_EQ(LayoutUtils::GetFlexibleSize(*Find("Cell")).size, Vector2(0, 2));
    const Ref<LayoutFittingGuide> guide = Get<LayoutFittingGuide>("Cell");
    // The width is what the row leaves, 200 - 2 * 5 = 190. With fitHeight off, the height is the
    // guide's own 77.
    EXPECT_EQ(Vector2(guide->FittedWidth(), guide->FittedHeight()), Vector2(190, 77));
}

TEST_F(LayoutsTest, ASpacerIsFollowedForItsFrames) {
    Show(
        R"(<Object name="Row"> <HorizontalLayoutGroup/> <LayoutGroupSpacer spacer="#Gap"/> <Object name="Gap"/> </Object>)");
    Get<LayoutGroupSpacer>("Row")->Setup(3);
    for (const float width : {1.0f, 2.0f, 10.5f, 50.0f}) {
        Find("Gap")->SetSize(Horizontal, width);
        Frame();
    }
    // Setup(3) follows the gap for three frames, so the width of 50 in the fourth is ignored. The
    // third width of 10.5 becomes a whole negative spacing.
    EXPECT_EQ(Get<LineLayoutGroup>("Row")->Spacing(), -11);
}

TEST_F(LayoutsTest, CardsTiltAndLeaveTheLineByTheirDistanceFromTheMiddle) {
    Show(R"(<Object size="300 50"> <HorizontalLayoutGroup childWidth="equal"/>
              <Object/> <Object name="Middle"> <TiltAway/> </Object>
              <Object name="Right"> <TiltAway distanceForHalfRotation="300" sinkFactor="40"/> </Object>
            </Object>)");
    EXPECT_TRUE(Near(Find("Middle")->LocalPosition(), {}));
    // Three cards of 100 put the right one 100 from the middle. With half a turn at 300, that
    // tilts it by 60 degrees clockwise, which takes the x axis to (0.5, -0.866), and it sinks by
    // half of its factor of 40.
    EXPECT_TRUE(Near(Find("Right")->LocalPosition(), {100, -20, 0}));
    EXPECT_TRUE(Near(Find("Right")->LocalRotation() * Vector3(1, 0, 0), {0.5, -0.866, 0}));
}

} // namespace
} // namespace Quarrow::Vexa
