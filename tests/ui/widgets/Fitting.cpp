/*
 * Checks layout elements that derive the size they ask for from other objects, and fitters that
 * set a rect by its proportions. Some tests measure an element directly, one axis at a time;
 * others put it in a layout group and run frames to see the outcome. The fitters are read right
 * after a change where they must follow at once, and after a frame where a group or a delay is
 * involved. The last test picks a sprite by the shape of its rect.
 */
#include "runtime/canvas/Image.h"
#include "runtime/canvas/LayoutElement.h"
#include "runtime/core/Words.h"
#include "tests/runtime/controls/ControlsTest.h"
#include "ui/widgets/layout/AspectRatioFitters.h"
#include "ui/widgets/layout/BorrowingLayoutElements.h"
#include "ui/widgets/layout/ProportionalLayoutElements.h"

namespace Quarrow::Vexa {
namespace {

using Testing::Near;

class FittingTest : public Testing::ControlsTest {
protected:
    /// The minimum, preferred and flexible size.
    static Vector3 Ask(const Ref<ILayoutElement>& element, Axis axis) {
        const LayoutSizes sizes = element->Measure(axis);
        return {sizes.min, sizes.preferred, sizes.flexible};
    }
};

TEST_F(FittingTest, SharesOfLengthsAreAskedForAndNothingElse) {
    Show(R"(<Object name="Source" size="300 80"/>
        <Object name="Height" size="200 30"> <Height2WidthLayoutElement percent=".5"/> </Object>
        <Object name="Width" size="200 30"> <Width2HeightLayoutElement/> </Object>
        <Object name="Anchored"> <AnchoredLayoutElement sourceRectTranform="#Source" minHeightPercent="0" preferredWidthPercent=".5"
                                                        flexibleHeightPercent="2"/> </Object>
        <Object name="Lost"> <AnchoredLayoutElement preferredWidthPercent=".5"/> </Object>)");
    // -1 means that nothing is asked for. Half of a width of 200 gives a height of 100, and
    // without a percent the width equals the height of 30. From a source of 300 by 80, .5 gives
    // 150 and 2 gives 160, while a share of 0 asks for 0 and not for nothing. Without a source,
    // even a percent that is set asks for nothing.
    const std::tuple<const char*, Vector3, Vector3> cases[] = {{"Height", {-1, -1, -1}, {-1, 100, -1}},
                                                               {"Width", {-1, 30, -1}, {-1, -1, -1}},
                                                               {"Anchored", {-1, 150, -1}, {0, -1, 160}},
                                                               {"Lost", {-1, -1, -1}, {-1, -1, -1}}};
    for (const auto& [name, width, height] : cases) {
        EXPECT_EQ(Ask(Get<ILayoutElement>(name), Horizontal), width) << name;
        EXPECT_EQ(Ask(Get<ILayoutElement>(name), Vertical), height) << name;
    }
}

TEST_F(FittingTest, ACoalescedElementWantsTheLargestOfEachSize) {
    Show(R"(<Object name="All"> <CoalescedLayoutElement elements="#A, #Bare, #B"/> </Object>
        <Object name="None"> <CoalescedLayoutElement/> </Object> <Object name="Bare"/>
        <Object name="A"> <LayoutElement preferredHeight="40" minWidth="5"/> </Object>
        <Object name="B"> <LayoutElement preferredHeight="60" flexibleHeight="0"/> </Object>)");
    EXPECT_EQ(Ask(Get<ILayoutElement>("All"), Horizontal), Vector3(5, -1, -1));
    // 60 beats 40, and a flexible height of 0 beats the -1 of an element that has none. The object
    // without a layout element is passed over.
    EXPECT_EQ(Ask(Get<ILayoutElement>("All"), Vertical), Vector3(-1, 60, 0));
    EXPECT_EQ(Ask(Get<ILayoutElement>("None"), Vertical), Vector3(-1));
    Find("B")->Destroy();
    Frame();
    // A destroyed element drops out of the comparison, and its flexible 0 goes with it.
    EXPECT_EQ(Ask(Get<ILayoutElement>("All"), Vertical), Vector3(-1, 40, -1));
}

TEST_F(FittingTest, TheFirstEnabledElementGivesItsHeightUntilAnotherTakesOver) {
    Show(R"(<Object name="Column" size="100 300"> <VerticalLayoutGroup childHeight="preferred"/>
          <Object name="Text"> <FirstEnabledLayoutElement layoutElements="#Bare, #Short, #Long"/> </Object> </Object>
        <Object name="Bare"/>
        <Object name="Short" active="false"> <LayoutElement preferredHeight="20"/> </Object>
        <Object name="Long" active="false"> <VerticalLayoutGroup/> <Object size="9 50"/> </Object>)");
    // Bare is active but has no layout element, so it never counts. With both others hidden, the
    // height stays at the last value, 50, rather than falling back to 0. With both shown, Short
    // wins because it comes first in the list.
    const std::tuple<bool, bool, float> steps[] = {{false, false, 0}, {false, true, 50}, {false, false, 50},
                                                   {true, false, 20}, {false, true, 50}, {true, true, 20}};
    for (const auto& [showsShort, showsLong, height] : steps) {
        Find("Short")->SetActive(showsShort);
        Find("Long")->SetActive(showsLong);
        Frame();
        EXPECT_EQ(Find("Text")->Size().y, height);
        const std::int64_t passes = Layout::PassCount();
        Frames(3);
        // Once the height has settled, the element must not ask for another layout in every frame.
        EXPECT_EQ(Layout::PassCount(), passes);
    }
}

TEST_F(FittingTest, RectsKeepTheirProportionsAtEveryChange) {
    struct Case {
        const char* fitter;
        Vector2 size, sizeInWideParent;
    };
    // The child starts at 60 by 30 in a parent of 400 by 400, which then becomes 600 by 100. At a
    // ratio of 2, fitting inside gives 400 by 200 and then 200 by 100; covering gives 800 by 400
    // and then 600 by 300. The last two take a share of one side of the parent, .25 * 400 = 100
    // and 1.5 * 400 = 600, and leave the other side alone.
    const Case cases[] = {
        {"<VornAspectRatioFitter aspectRatio='2'/>", {60, 30}, {60, 30}},
        {"<VornAspectRatioFitter aspectMode='WidthControlsHeight' aspectRatio='3'/>", {60, 20}, {60, 20}},
        {"<VornAspectRatioFitter aspectMode='HeightControlsWidth' aspectRatio='3'/>", {90, 30}, {90, 30}},
        {"<VornAspectRatioFitter aspectMode='FitInParent' aspectRatio='2'/>", {400, 200}, {200, 100}},
        {"<VornAspectRatioFitter aspectMode='EnvelopeParent' aspectRatio='2'/>", {800, 400}, {600, 300}},
        {"<ParentAspectRatioFitter parentControlsWidth='true' widthAspectRatio='.25'/>", {100, 30}, {150, 30}},
        {"<ParentAspectRatioFitter parentControlsHeight='true' heightAspectRatio='1.5'/>", {60, 600}, {60, 150}},
    };
    for (const auto& [fitter, size, sizeInWideParent] : cases) {
        Show("<Object name='Parent' size='400 400'> <Object name='Child' size='60 30'>" + std::string(fitter)
             + "</Object> </Object>");
        EXPECT_TRUE(Near(Find("Child")->Size(), size)) << fitter;
        EXPECT_TRUE(Near(Find("Child")->RectInParent().Center(), {200, 200})) << fitter;
        Find("Parent")->SetSize({600, 100});
        // No frame runs after the parent's change, so the child must follow at once.
        EXPECT_TRUE(Near(Find("Child")->Size(), sizeInWideParent)) << fitter;
    }
}

TEST_F(FittingTest, AFitterFollowsItsSettersAndItsGroupMakesRoom) {
    Show(R"(<Object name="Row" size="400 40"> <HorizontalLayoutGroup childWidth="preferred" childHeight="expand"/>
          <Object name="Picture"> <VornAspectRatioFitter aspectMode="HeightControlsWidth"/> </Object> <Object name="Next"/>
        </Object>)");
    Frames(2);
    // Without a ratio in the markup, the picture is as wide as the row is high.
    EXPECT_EQ(Find("Next")->Inset(Edge::Left), 40);
    Get<VornAspectRatioFitter>("Picture")->SetAspectRatio(2);
    // The setter resizes the picture immediately; the group moves its neighbour only in the next
    // frame.
    EXPECT_EQ(Find("Picture")->Size(), Vector2(80, 40));
    Frame();
    EXPECT_EQ(Find("Next")->Inset(Edge::Left), 80);
}

TEST_F(FittingTest, ADelayedFitterKeepsItsSizeForAFrame) {
    Show(R"(<Object name="Picture" size="60 30"> <VornAspectRatioFitter enabled="false" aspectMode="WidthControlsHeight"
                                                                       delayUpdateOnEnable="true"/> </Object>)");
    Get<VornAspectRatioFitter>("Picture")->SetEnabled(true);
    // Switching the fitter on changes nothing yet. A frame later the height follows the width of
    // 60.
    EXPECT_EQ(Find("Picture")->Size().y, 30);
    Frame();
    EXPECT_EQ(Find("Picture")->Size().y, 60);
}

TEST_F(FittingTest, AnImageShowsTheSpriteThatSuitsItsShape) {
    for (const auto& [name, size] :
         {std::pair("wide", "20 10"), {"square", "10 10"}, {"tall", "10 20"}, {"own", "5 5"}}) {
        const std::vector<std::string_view> sides = Split(size);
        resources.Write("sprites/" + std::string(name) + ".svg",
                        "<svg width=\"" + std::string(sides[0]) + "\" height=\"" + std::string(sides[1]) + "\"></svg>");
    }
    Show(R"(<Object name="Banner"> <Image sprite="own"/> <MultiAspectImage sprites="wide, square, tall"/> </Object>
        <Object name="Plain" size="9"> <Image sprite="own"/> <MultiAspectImage/> </Object>)");
    // The sprites are 2, 1 and 0.5 times as wide as high. 100 by 75 is 1.33, nearer to 1 than to
    // 2, and still expects the wide one, so choosing by the smallest difference in width over
    // height would fail. As height over width it is 0.75, halfway between 0.5 and 1.
    const std::pair<Vector2, const char*> cases[] = {
        {{100, 90}, "square"}, {{100, 40}, "wide"}, {{100, 75}, "wide"}, {{10, 100}, "tall"}};
    for (const auto& [size, name] : cases) {
        Find("Banner")->SetSize(size);
        Frame();
        EXPECT_EQ(Get<Image>("Banner")->ShownSprite()->Name(), name);
    }
    // Only the shown sprite is exchanged; the one that was assigned stays, and it is what shows
    // when there are no sprites to choose from.
    EXPECT_EQ(Get<Image>("Banner")->Sprite()->Name(), "own");
    EXPECT_EQ(Get<Image>("Plain")->ShownSprite()->Name(), "own");
}

} // namespace
} // namespace Quarrow::Vexa
