/*
 * Checks how a layout pass measures and places objects, and how many passes a change costs. Three
 * components play the awkward parts: a height that depends on the width, a width that depends on
 * the height, and a spy that reports or disturbs the steps. Objects come from markup, a frame runs
 * the pass that is due, and sizes and insets are then compared. Layout::PassCount shows whether
 * the stage has come to rest, which matters as much here as the right numbers.
 */
#include "runtime/canvas/Layout.h"
#include "runtime/canvas/GridLayoutGroup.h"
#include "runtime/canvas/LayoutElement.h"
#include "runtime/canvas/LineLayoutGroup.h"
#include "runtime/scene/FieldList.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

/// Covers an area, as a text does that wraps.
class Flowing : public LayoutComponent, public ILayoutElement {
public:
    static void Fields(FieldList& f) { f("area", &Flowing::area); }
    void SetArea(float value) { Change(area, value); }
    // Reads the width the object has now, so the answer is right only once widths have been
    // arranged, and that width must not be zero: an area of 6000 at 300 gives 20. The -1 leaves
    // the width to others.
    LayoutSizes Measure(Axis axis) override { return {.preferred = axis == Vertical ? area / Object().Size().x : -1}; }

private:
    float area = 0;
};

/// Twice as wide as high, whoever resizes it.
class Banner : public Component, public ILayoutController {
public:
    void Arrange(Axis) override {}
    std::optional<float> DrivenSize(Axis axis) override {
        return axis == Horizontal ? std::optional(2 * Object().Size().y) : std::nullopt;
    }

protected:
    // Its height is arranged after the widths, so this changes a width that the running pass has
    // already used.
    void OnResized() override { Object().SetSize(Horizontal, *DrivenSize(Horizontal)); }
};

class LayoutSpy : public Component, public ILayoutElement, public ILayoutController {
public:
    std::function<void(std::string)> tell = [](std::string) {};

    // Writes a question mark for measuring and an exclamation mark for arranging, so a test can
    // read the order of steps from one string.
    LayoutSizes Measure(Axis axis) override {
        tell(axis == Horizontal ? "width?" : "height?");
        return {};
    }
    void Arrange(Axis axis) override { tell(axis == Horizontal ? "width!" : "height!"); }
};

const Registered<Flowing, Banner, LayoutSpy> registeredLayoutTest;

/// Left, top, width and height.
using Box = Vector4;

Box BoxOf(const SceneObject& object) {
    return {object.Inset(Edge::Left), object.Inset(Edge::Top), object.Size()};
}

class LayoutTest : public StageTest {
protected:
    // The count runs on through all passes, so only the difference tells what these frames did.
    std::int64_t PassesIn(int frames) {
        const std::int64_t before = Layout::PassCount();
        Frames(frames);
        return Layout::PassCount() - before;
    }

    // Lays the children out in a root of 200 by 100. Only as many children are compared as there
    // are boxes.
    void ExpectChildren(const std::string& group, const std::string& children, const std::vector<Box>& boxes) {
        SCOPED_TRACE(group);
        const auto root = Make("<Object size='200 100'>" + group + children + "</Object>");
        Frame();
        for (int index = 0; const Box& box : boxes)
            EXPECT_TRUE(Near(BoxOf(root->Child(index++)), box)) << "child " << index;
    }
};

TEST_F(LayoutTest, LinesSizeAndPlaceTheirChildren) {
    // The second child has its pivot in a corner; as boxes are taken from the edges, that must not
    // shift it.
    const std::string children = R"(
        <Object size="30 10"> <LayoutElement minWidth="20" preferredWidth="60" preferredHeight="40"/> </Object>
        <Object size="50 20" pivot="0 1"> <LayoutElement minWidth="40" preferredHeight="150"/> </Object>)";
    // Padding reads left, top, right, bottom. Centred with a spacing of -10 the line is 70 long
    // and starts at 65. Spreading gives each child half of the spare 120 and centres it in its
    // share, so the first begins at 30. Preferred height 150 is cut to the 100 there are.
    // Expanding shares out 200 - 10 - 100 = 90, which makes 60 into 105 and 40 into 85.
    const std::pair<std::string, std::vector<Box>> cases[] = {
        {"padding='1 2 3 4' spacing='5'", {{1, 2, 30, 10}, {36, 2, 50, 20}}},
        {"spacing='-10' align='center'", {{65, 45, 30, 10}, {85, 40, 50, 20}}},
        {"padding='1 2 3 4' align='bottom-right'", {{117, 86, 30, 10}, {147, 76, 50, 20}}},
        {"childWidth='spread' align='top'", {{30, 0, 30, 10}, {120, 0, 50, 20}}},
        {"childWidth='preferred' childHeight='preferred' align='right'", {{100, 30, 60, 40}, {160, 0, 40, 100}}},
        {"childWidth='expand' childHeight='expand' spacing='10'", {{0, 0, 105, 100}, {115, 0, 85, 100}}},
        {"childWidth='equal' spacing='10'", {{0, 0, 95, 10}, {105, 0, 95, 20}}},
        // Short of the preferred widths, and short even of the least ones.
        {"childWidth='preferred' padding='60 0'", {{60, 0, 40, 10}, {100, 0, 40, 20}}},
        {"childWidth='expand' padding='80 0' align='top'", {{70, 0, 20, 10}, {90, 0, 40, 20}}},
    };
    for (const auto& [settings, boxes] : cases)
        ExpectChildren("<HorizontalLayoutGroup " + settings + "/>", children, boxes);
    ExpectChildren("<VerticalLayoutGroup padding='1 2 3 4' spacing='5' childWidth='expand' align='bottom'/>", children,
                   {{1, 61, 196, 10}, {1, 76, 196, 20}});
}

TEST_F(LayoutTest, FlexibleChildrenShareTheSpareRoomByWeight) {
    // Preferred widths take 40 of 200. The other 160 go by weight, 1 to 3, so the first child
    // gains 40 and the last 120. The last one has its weight only through the group inside it,
    // which passes on that of its own child.
    ExpectChildren("<HorizontalLayoutGroup childWidth='preferred'/>", R"(
        <Object> <LayoutElement preferredWidth="20" flexibleWidth="1"/> </Object>
        <Object> <LayoutElement preferredWidth="20"/> </Object>
        <Object> <HorizontalLayoutGroup childWidth="preferred"/>
          <Object> <LayoutElement flexibleWidth="3"/> </Object> </Object>)",
                   {{0, 0, 60, 0}, {60, 0, 20, 0}, {80, 0, 120, 0}});
}

TEST_F(LayoutTest, GridsFillTheirCells) {
    // Cells lie 70 apart across and 25 down. Three columns need exactly 200, so a padding of 1
    // leaves room for two. Nine columns with four cells are centred as four: 270 wide, from -35
    // on. Three rows for four cells make two columns, still filled row by row.
    const std::pair<std::string, std::vector<Vector2>> cases[] = {
        {"", {{0, 0}, {70, 0}, {140, 0}, {0, 25}}},
        {"padding='1'", {{1, 1}, {71, 1}, {1, 26}, {71, 26}}},
        {"columns='1' align='bottom-right'", {{140, 5}, {140, 30}, {140, 55}, {140, 80}}},
        {"columns='9' align='center'", {{-35, 40}, {35, 40}, {105, 40}, {175, 40}}},
        {"rows='3'", {{0, 0}, {70, 0}, {0, 25}, {70, 25}}},
    };
    for (const auto& [settings, corners] : cases) {
        std::vector<Box> boxes;
        for (const Vector2& corner : corners)
            boxes.emplace_back(corner, 60, 20);
        ExpectChildren("<GridLayoutGroup cellSize='60 20' spacing='10 5' " + settings + "/>",
                       "<Object/><Object/><Object/><Object/>", boxes);
    }
}

TEST_F(LayoutTest, AFittedGridGrowsWithItsRows) {
    const auto grid = Make(R"(<Object size="100 0">
        <GridLayoutGroup cellSize="40" spacing="5" padding="2"/> <SizeFitter height="preferred"/> </Object>)");
    // Each height is checked before the next cell is added. Two cells of 40 fit into the 96 inside
    // the padding, so the second keeps the height at 44 and the third opens a row: 4 + 40 + 5 + 40
    // = 89.
    for (const float height : {4, 44, 44, 89}) {
        Frame();
        EXPECT_EQ(grid->Size().y, height);
        SceneObject::Create("Cell", grid);
    }
}

TEST_F(LayoutTest, TheHighestPriorityThatSaysSomethingDecides) {
    const auto object = Make(R"(<Object> <HorizontalLayoutGroup padding="45"/> </Object>)");
    const auto add = [&](int priority, Vector2 preferred) {
        const auto element = object->AddComponent<LayoutElement>();
        element->SetLayoutPriority(priority);
        element->SetPreferredSize(preferred);
        return element;
    };
    // Among equals the larger value wins, so 30 beats 10, while 70 loses by its lower priority and
    // the disabled element isn't asked. All enabled elements are silent about the height, so the
    // group's own padding, 45 + 45, decides it.
    add(2, {10, -1});
    add(2, {30, -1});
    add(1, {70, -1});
    add(3, {5, 5})->SetEnabled(false);

    const MeasuredSizes width = Layout::Measure(*object, Horizontal), height = Layout::Measure(*object, Vertical);
    EXPECT_EQ(width.preferred.value, 30);
    EXPECT_FALSE(width.preferred.fromGroup);
    EXPECT_EQ(height.preferred.value, 90);
    EXPECT_TRUE(height.preferred.fromGroup);
    // An object's own size says nothing about what it prefers.
    EXPECT_EQ(Layout::Measure(*Make("<Object size='9'/>"), Vertical).preferred.value, 0);
}

TEST_F(LayoutTest, MeasuresUpwardsAndArrangesDownwardsWidthsFirst) {
    const auto parent = Make(R"(<Object name="P"> <LayoutSpy/> <VerticalLayoutGroup childHeight="preferred"/>
        <Object name="C"> <LayoutSpy/> </Object> </Object>)");
    std::string calls;
    for (const auto& spy : parent->GetComponentsInChildren<LayoutSpy>())
        spy->tell = [&, spy](std::string call) { calls += spy->Object().Name() + " " + call + " "; };
    // The child and its parent both ask, yet the parent's pass includes the child, so no step may
    // appear twice.
    RequestLayout(parent->Child(0));
    RequestLayout(*parent);
    Frame();
    // Heights are measured only after all widths are in place, since a wrapped text needs its
    // width to know its height.
    EXPECT_EQ(calls, "C width? P width? P width! C width! C height? P height? P height! C height! ");
}

TEST_F(LayoutTest, OneChangeSettlesInOnePassAndThenThereIsRest) {
    // The words are 320 - 20 = 300 wide and so 20 high. The card adds 20 of padding, the spacing
    // 10 and the plain row 30, which gives the sums of 30 and 60 below.
    const auto content = Make(R"(
        <Object size="320 0"> <VerticalLayoutGroup childWidth="expand" spacing="10"/> <SizeFitter height="preferred"/>
          <Object name="Card">
            <VerticalLayoutGroup padding="10" childWidth="expand" childHeight="preferred"/>
            <SizeFitter height="preferred"/>
            <Object name="Words"> <Flowing area="6000"/> </Object>
          </Object>
          <Object name="Plain" size="0 30">
            <Object anchors="fill"> <HorizontalLayoutGroup childWidth="equal"/> <Object/> <Object name="Half"/> </Object>
          </Object>
        </Object>)");
    const auto expectSettled = [&](float wordsHeight) {
        EXPECT_EQ(PassesIn(1), 1);
        EXPECT_EQ(content->Find("Words")->Size().y, wordsHeight);
        EXPECT_EQ(content->Find("Plain")->Inset(Edge::Top), wordsHeight + 30);
        EXPECT_EQ(content->Size().y, wordsHeight + 60);
        EXPECT_EQ(content->Find("Half")->Size().x, content->Size().x / 2);
        // A pass that left something unsettled would show up here as further passes.
        EXPECT_EQ(PassesIn(3), 0);
    };
    expectSettled(20);
    content->GetComponentInChildren<Flowing>()->SetArea(12000);
    expectSettled(40);
    // The words are now 100 wide, and 12000 / 100 = 120. This runs from the outer width down to
    // the words and back up to the outer height, all in one pass.
    content->SetSize(Horizontal, 120);
    expectSettled(120);
}

TEST_F(LayoutTest, AGroupFollowsItsChildren) {
    // The widths are powers of two, so each sum tells which children were counted: 15 is all of
    // them, 14 is all but A.
    const auto row = Make(R"(<Object> <HorizontalLayoutGroup/> <SizeFitter width="preferred"/>
        <Object name="A" size="1"/> <Object name="B" size="2"> <LayoutElement/> </Object>
        <Object name="C" size="4"/> <Object name="D" size="8"/> </Object>)");
    const std::pair<std::function<void()>, float> steps[] = {
        {[] {}, 15},
        {[&] { row->Find("A")->SetActive(false); }, 14},
        {[&] { row->Find("C")->SetSize(Horizontal, 32); }, 42},
        {[&] { row->GetComponentInChildren<LayoutElement>()->SetIgnoresLayout(true); }, 40},
        {[&] { row->Find("C")->Destroy(); }, 8},
        {[&] { row->GetComponent<LayoutGroup>()->SetPadding({.left = 100}); }, 108},
        {[&] { row->Find("D")->SetParent(nullptr); }, 100},
    };
    for (const auto& [change, width] : steps) {
        change();
        Frame();
        EXPECT_EQ(row->Size().x, width);
    }
}

TEST_F(LayoutTest, RebuildingNowSkipsTheDoomed) {
    const auto row =
        Make("<Object> <HorizontalLayoutGroup/> <Object size='10'/> <Object size='10'/> <Object/> </Object>");
    // The destroyed child still holds its place in the list, as Child(2) below shows, but takes no
    // room: only one width of 10 lies before the last child. No frame runs here.
    row->Child(0).Destroy();
    Layout::RebuildNow(row->Child(2));
    EXPECT_EQ(row->Child(2).Inset(Edge::Left), 10);
}

TEST_F(LayoutTest, ARequestDuringAPassWaitsForTheNextFrame) {
    const auto object = Make("<Object> <LayoutSpy/> </Object>");
    // The spy asks again from within each pass. Were that served on the spot it would never end;
    // instead each of the three frames runs one pass.
    object->GetComponent<LayoutSpy>()->tell = [&](std::string) { Layout::RebuildNow(*object); };
    RequestLayout(*object);
    EXPECT_EQ(PassesIn(3), 3);
}

TEST_F(LayoutTest, AWidthThatFollowsAHeightComesToRestAFrameLater) {
    // The first pass finds the banner without height and gives it no width. Then the height of 40
    // arrives and the banner makes itself 80 wide, so a second pass must move its neighbour to 80.
    // After that nothing changes.
    const auto row = Make(R"(<Object size="300 40"> <HorizontalLayoutGroup childWidth="preferred" childHeight="expand"/>
        <Object> <Banner/> </Object> <Object/> </Object>)");
    EXPECT_EQ(PassesIn(5), 2);
    EXPECT_TRUE(Near(BoxOf(row->Child(0)), {0, 0, 80, 40}));
    EXPECT_EQ(row->Child(1).Inset(Edge::Left), 80);
}

TEST_F(LayoutTest, AFailingElementDoesNotStopTheLayout) {
    const auto row =
        Make("<Object> <HorizontalLayoutGroup/> <Object size='10'> <LayoutSpy/> </Object> <Object/> </Object>");
    row->GetComponentInChildren<LayoutSpy>()->tell = [](std::string) { throw Exception("broken"); };
    Frame();
    // Two axes, each measured and arranged, make four calls that throw. Each is reported by
    // itself, and the neighbour still gets its place.
    EXPECT_EQ(TakeErrors().size(), 4u);
    EXPECT_EQ(row->Child(1).Inset(Edge::Left), 10);
}

} // namespace
} // namespace Quarrow::Testing
