/*
 * Checks the scrolling lists, the tile grid and the rects that drift or lag behind a scroll view.
 * Shop is the data source behind the list tests: a list asks it for counts, sizes and items on
 * ReloadData and hands the old items back through RecycleItem. The remaining tests build their
 * scene from XML, move time or a finger, and compare insets and sizes in canvas units. Layout and
 * destruction take effect with a frame, so the order of Frame and ReloadData matters in them.
 */
#include "ui/widgets/lists/HorizontalScrollContent.h"
#include "ui/widgets/lists/LoopingRectTransform.h"
#include "ui/widgets/lists/ScrollRectExtensions.h"
#include "ui/widgets/lists/ScrollRectParallax.h"
#include "ui/widgets/lists/SimpleScrollContent.h"
#include "ui/widgets/lists/UIGrid.h"

#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Vexa {
namespace {

/// Supplies a simple list, and the lists with the tags 0 and 1.
struct Shop : Component, SimpleScrollDataSource, ITagDataSource<SceneObject> {
    int NumberOfItems(SceneObject&) override { return 3; }
    // Widths differ by index, 50, 60 and 70, so a wrong order or a skipped item shows up in the
    // positions.
    Vector2 SizeForItem(SceneObject&, int index) override { return {float(50 + 10 * index), 40}; }
    void RecycleItem(SceneObject&, int index, Ref<SceneObject> object) override {
        taken += std::to_string(index) + object->Name() + " ";
        // A list must undo scaling before it gives an item back, or a reused item would keep it.
        EXPECT_EQ(object->LocalScale(), Vector3(1));
        object->Destroy();
    }
    // Items are named a, b, c by index, which lets the tests find them and lets the record tell
    // which object came back.
    Ref<SceneObject> Item(SceneObject&, int index) override { return SceneObject::Create({char('a' + index)}); }

    // Tag 2 is refused here, although NumberOfItems would answer 3 for it. A list must ask this
    // first.
    bool DoesSupportTag(SceneObject&, int tag) override { return tag < 2; }
    int NumberOfItems(SceneObject&, int tag) override { return tag + 1; }
    Vector2 SizeForItem(SceneObject& container, int, int index) override { return SizeForItem(container, index); }
    void RecycleItem(SceneObject& container, int, int index, Ref<SceneObject> object) override {
        RecycleItem(container, index, object);
    }
    Ref<SceneObject> Item(SceneObject& container, int, int index) override { return Item(container, index); }

    // Index and name of the items handed back, in order, with a space after each.
    std::string taken;
};

class ListsTest : public Testing::ControlsTest {
protected:
    float LeftOf(std::string_view name) const { return Find(name)->Inset(Edge::Left); }
};

TEST_F(ListsTest, ASimpleListShowsWhatItsSourceHas) {
    Show(R"(<Object name="List" rect="0 0 320 40">
              <HorizontalLayoutGroup childWidth="preferred" spacing="5"/> <SimpleScrollContent/>
            </Object>)");
    const Ref<SimpleScrollContent> list = Get<SimpleScrollContent>("List");
    const Ref<Shop> shop = canvas->AddComponent<Shop>();
    list->dataSource = shop;
    list->ReloadData();
    Frame();
    EXPECT_EQ(LeftOf("c"), 50 + 5 + 60 + 5);

    Find("a")->Destroy();
    Frame();
    // The scale of 2 must be gone by the time RecycleItem sees b.
    Find("b")->SetLocalScale(Vector3(2));
    list->ReloadData();
    // With a destroyed, the remaining items count from 0 again, so b comes back as 0 and c as 1.
    EXPECT_EQ(shop->taken, "0b 1c ");
    Frame();
    EXPECT_EQ(list->Object().ChildCount(), 3);

    // Without its source the list must empty itself on the next reload instead of keeping old
    // items.
    shop->Remove();
    Frame();
    list->ReloadData();
    Frame();
    EXPECT_EQ(list->Object().ChildCount(), 0);
}

TEST_F(ListsTest, EachTagHasItsOwnList) {
    std::string lists;
    for (const std::string tag : {"0", "1", "2"})
        lists += "<Object name='" + tag + "'> <HorizontalScrollContent contentTag='" + tag + "'/> </Object>";
    Show(lists);
    const Ref<Shop> shop = canvas->AddComponent<Shop>();
    // Tags 0 and 1 give one and two items by tag + 1, and the unsupported tag 2 gives none.
    for (const auto& [tag, items] : {std::pair("0", 1), {"1", 2}, {"2", 0}}) {
        Get<HorizontalScrollContent>(tag)->dataSource = shop;
        Get<HorizontalScrollContent>(tag)->ReloadData();
        EXPECT_EQ(Find(tag)->ChildCount(), items);
    }
}

TEST_F(ListsTest, TilesOfAGridJumpAShortWayAndGlideALongOne) {
    Show(R"(<Object name="Slots" rect="20 20 200 100"> <GridLayoutGroup columns="4"/> </Object>
            <Object name="Tiles" rect="20 20 200 100"/>
            <Object active="false">
              <Object name="Tile" size="50">
                <GridItemView>
                  <animData> <slotsRange minValue="0" maxValue="1"/> </animData>
                  <animData animation="smooth"> <slotsRange minValue="2" maxValue="10"/> </animData>
                </GridItemView>
              </Object>
            </Object>)");
    using Controller = GridItemController<GridItemView>;
    // The tile serves as a pattern below an inactive object, the slots give the places, and the
    // views go into Tiles.
    UIGrid<Controller, GridItemView> grid({Find("Tile"), Find("Slots"), Find("Tiles")});
    for (int index = 0; index < 8; ++index)
        grid.AddItemToGrid(std::make_unique<Controller>(), index, std::to_string(index));
    // Gives a view's place in canvas units from the upper left corner of Tiles. World y points up,
    // so its sign is turned.
    const auto placeOf = [&](int item) {
        const SceneObject& view = grid.Items()[std::size_t(item)]->View()->Object();
        return Vector2(view.Position() - Find("Tiles")->WorldCorners()[1]) / pixelsPerUnit * Vector2(1, -1);
    };
    // Centre of a slot in rows of four: slot 5 is column 1 of row 1, so (60, 60).
    const auto slot = [](int number) { return Vector2(20 + 40 * (number % 4), 20 + 40 * (number / 4)); };
    Frame();
    EXPECT_EQ(placeOf(5), slot(5));

    grid.Items()[0]->SetGridPosition(3); // the three after it move up by one
    for (int index = 1; index <= 3; ++index)
        grid.Items()[std::size_t(index)]->SetGridPosition(index - 1);
    // Moves of one slot fall in the range 0 to 1, which has no animation, so tile 2 is in slot 1
    // without a frame. Tile 0 moves three slots, which falls in the smooth range 2 to 10.
    grid.RefreshViewPositions();
    EXPECT_EQ(placeOf(2), slot(1));
    Play(0.5);
    // Halfway between x = 20 and x = 140 after half a second.
    EXPECT_TRUE(Testing::Near(placeOf(0), {80, 20}, 2));
    // Moving the slots during the glide must shift its goal too: the tile ends at 150, not 140.
    Find("Slots")->SetAnchoredPosition(Find("Slots")->AnchoredPosition() + Vector2(10, 0));
    Play(0.6);
    EXPECT_TRUE(Testing::Near(placeOf(0), slot(3) + Vector2(10, 0), 0.01f));
}

TEST_F(ListsTest, CellsAreAsWideAsTheirGrid) {
    Show(R"(<Object name="Grid" rect="0 0 200 300">
              <GridLayoutGroup cellSize="40 30" columns="1"/> <GridFitter fitHeight="false"/> <Object name="Cell"/>
            </Object>)");
    // The fitter replaces the cell width of 40 by the grid's 200, while fitHeight="false" keeps
    // the height of 30.
    EXPECT_EQ(Find("Cell")->Size(), Vector2(200, 30));
    Find("Grid")->SetSize({150, 300});
    Frame();
    EXPECT_EQ(Find("Cell")->Size(), Vector2(150, 30));
}

TEST_F(ListsTest, ADriftingRectComesInAgainOnTheOtherSide) {
    // The edge behind is the one the cloud moves away from, so its inset grows in all four cases.
    // The size is the cloud's extent along the movement.
    const struct {
        const char* rate;
        Edge behind;
        float size;
    } ways[] = {
        {"100 0", Edge::Left, 50}, {"-100 0", Edge::Right, 50}, {"0 100", Edge::Bottom, 20}, {"0 -100", Edge::Top, 20}};
    for (const auto& [rate, behind, size] : ways) {
        SCOPED_TRACE(rate);
        Show(std::string(
                 "<Object rect='0 0 300 300'> <Object name='Cloud' size='50 20'> <LoopingRectTransform movementRate='")
             + rate + "'/> </Object> </Object>");
        const Ref<SceneObject> cloud = Find("Cloud");
        const float start = cloud->Inset(behind);
        // At 100 units a second this brings the inset to 298, just short of the area's 300.
        Play((298 - start) / 100);
        EXPECT_NEAR(cloud->Inset(behind), 298, 3);
        Play(0.05);
        // Another 5 units would make 303, past the far side. The cloud goes back by 300 plus its
        // own size, so a width of 50 gives -47 and it enters from outside.
        EXPECT_NEAR(cloud->Inset(behind), 303 - 300 - size, 4);
        canvas->Destroy();
        Frame();
    }
}

TEST_F(ListsTest, FarThingsMoveLess) {
    Show(R"(<Object name="View" rect="0 0 320 200">
              <Image/> <ScrollView content="#Content" vertical="false"/>
              <Object name="Content" anchors="left-fill" size="1000 0">
                <Object name="Hills" anchors="left-fill" pivot="0 .5" size="400 0">
                  <LayoutElement preferredWidth="400"/>
                  <ScrollRectParallax scrollRect="#View" edge="left" parallaxFactor=".25" percentFromEdge=".1"/>
                </Object>
              </Object>
            </Object>)");
    // Where the hills appear in the view: their inset in the content plus the content's own, which
    // turns negative when scrolled.
    const auto seenAt = [&] { return LeftOf("Hills") + LeftOf("Content"); };
    EXPECT_FLOAT_EQ(seenAt(), 100);
    finger.Down(Find("View"));
    finger.MoveBy({-420, 0}, 0.1);
    const float scrolled = -LeftOf("Content");
    EXPECT_GT(scrolled, 190);
    // The hills move a quarter as far as the content. Scrolled by 200 they are seen at 50, so
    // their inset inside the content has grown to 250.
    EXPECT_NEAR(seenAt(), 100 - scrolled / 4, 0.01f);
    finger.Up();
    // Content of 300 is narrower than the view of 320, so there is nothing to scroll and the hills
    // must keep their inset.
    Find("Content")->SetSize({300, 200});
    const float before = LeftOf("Hills");
    Play(1);
    EXPECT_EQ(LeftOf("Hills"), before);
}

TEST_F(ListsTest, ContentGrowsToHoldItsChildren) {
    Show(R"(<Object name="View" rect="0 0 320 200">
              <ScrollView content="#Content" vertical="false"/>
              <Object name="Content" size="320 200"> <Object name="Far" rect="400 250 50 60"/> </Object>
            </Object>)");
    const auto before = Find("Far")->WorldCorners();
    ScrollRectExtensions::ResizeContentTransformToFit(*Get<ScrollView>("View"));
    // The far child ends at 400 + 50 = 450 and 250 + 60 = 310. Growing the content must not move
    // the child in the world.
    EXPECT_EQ(Find("Content")->Size(), Vector2(450, 310));
    EXPECT_EQ(Find("Far")->WorldCorners(), before);
}

} // namespace
} // namespace Quarrow::Vexa
