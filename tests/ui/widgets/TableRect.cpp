#include "ui/widgets/lists/TableRect.h"
#include "ui/widgets/lists/TableRectCardItemDataSource.h"

#include "tests/runtime/controls/ControlsTest.h"

#include <set>

namespace Quarrow::Vexa {
namespace {

using Path = TableRect::IndexPath;
using Paths = std::vector<Path>;
using Position = TableRect::TableRectScrollPosition;

/// Sections whose items, headers and footers each have one size. Its objects are named by their place.
struct Sections : Component, ITableDataSource {
    int NumberOfSections(TableRect&) override { return int(counts.size()); }
    int NumberOfItems(TableRect&, int section) override { return counts[std::size_t(section)]; }
    Vector2 SizeForItem(TableRect&, int, int index) override { return index % 2 && odd.y > 0 ? odd : item; }
    Vector2 SizeForHeader(TableRect&, int) override { return header; }
    Vector2 SizeForFooter(TableRect&, int) override { return footer; }
    Ref<SceneObject> Item(TableRect& table, int section, int index) override {
        if (reloadsOnce)
            reloadsOnce = false, table.ReloadDataAndUI();
        return index == failing ? throw Exception("no row")
                                : Make(std::to_string(section) + "." + std::to_string(index));
    }
    Ref<SceneObject> HeaderItem(TableRect&, int section) override { return Make("H" + std::to_string(section)); }
    Ref<SceneObject> FooterItem(TableRect&, int section) override { return Make("F" + std::to_string(section)); }
    void RecycleItem(TableRect&, int, int, Ref<SceneObject> object) override { Take(object); }
    void RecycleHeader(TableRect&, int, Ref<SceneObject> object) override { Take(object); }
    void RecycleFooter(TableRect&, int, Ref<SceneObject> object) override { Take(object); }

    Ref<SceneObject> Make(const std::string& name) {
        EXPECT_TRUE(shown.insert(name).second) << name << " is shown twice";
        most = std::max(most, shown.size());
        return SceneObject::Create(name, Object());
    }
    void Take(const Ref<SceneObject>& object) {
        EXPECT_EQ(shown.erase(object->Name()), 1u) << object->Name();
        object->Destroy();
    }

    std::vector<int> counts;
    Vector2 item{300, 46}, odd, header, footer; // odd is for every other item, if it is set
    std::set<std::string> shown;
    std::size_t most = 0;
    int failing = -1;
    bool reloadsOnce = false;
};

class TableRectTest : public Testing::ControlsTest {
protected:
    TableRectTest() {
        Show(R"(<Object name="Source"/>
                <Object name="List" rect="0 0 320 500">
                  <Image/> <TableRect content="#Content" leftMargin="10" rightMargin="10" topMargin="8" lineSpacing="4"/>
                  <Object name="Content" anchors="top-fill"/>
                </Object>)");
        table = Get<TableRect>("List");
        source = Find("Source")->AddComponent<Sections>();
        table->dataSource = source;
    }
    void Load(std::vector<int> counts) {
        source->counts = std::move(counts);
        table->ReloadDataAndUI();
    }
    void ScrollTo(Path path, Position position) {
        table->SetNormalizedPosition(Vertical, table->GetVerticalNormalizedPositionToIndexPath(path, position));
        Frame();
    }
    /// From the upper left corner of the content, downwards.
    static Rect RectOf(const Ref<SceneObject>& object) {
        return {{object->Inset(Edge::Left), object->Inset(Edge::Top)}, object->Size()};
    }

    Ref<TableRect> table;
    Ref<Sections> source;
};

TEST_F(TableRectTest, ALongListHasFewObjects) {
    Load({100'000});
    EXPECT_FLOAT_EQ(table->content->Size().y, 8 + 100'000 * 50 - 4);
    EXPECT_EQ(table->VisibleIndexPaths().back(), (Path{0, 9}));
    for (const int index : {0, 50'000, 99'999}) {
        ScrollTo({0, index}, Position::Middle);
        EXPECT_TRUE(table->ItemAt({0, index})) << index;
    }
    finger.Flick(table, {0, 300});
    Play(2);
    EXPECT_LE(source->most, 16u);
    EXPECT_GE(table->VisibleIndexPaths().size(), 10u);
}

TEST_F(TableRectTest, FarDownALongListRowsFollowASlowFingerExactly) {
    Load({100'000});
    ScrollTo({0, 99'000}, Position::Middle);
    const auto topOf = [&](int index) { return table->ItemAt({0, index})->WorldCorners()[1].y; };
    finger.Down(table);
    finger.MoveBy({0, 20});
    const float start = topOf(99'000);
    for (int frame = 1; frame <= 200; ++frame) {
        finger.MoveBy({0, 0.3f});
        ASSERT_NEAR(topOf(99'000), start + 0.3f * float(frame), 0.02f);
        ASSERT_NEAR(topOf(99'000) - topOf(99'001), 50 * pixelsPerUnit, 0.01f);
    }
}

TEST_F(TableRectTest, SectionsAreLaidOutInLines) {
    table->sectionSpacing = 20;
    table->itemSpacing = 10;
    source->header = {300, 30};
    source->footer = {300, 10};
    const struct {
        const char* what;
        float width;
        int perLine;
    } cases[] = {{"three end just at the margin", 280.0f / 3, 3}, {"too wide for two", 146, 1}, {"too wide", 400, 1}};
    for (const auto& [what, width, perLine] : cases) {
        SCOPED_TRACE(what);
        source->item = {width, 40};
        Load({4, 0, 1});
        const int lines = (4 + perLine - 1) / perLine;
        const float secondTop = 8 + 30 + float(lines) * 44 - 4 + 10 + 20;
        EXPECT_EQ(RectOf(table->ItemAt({0, 3})),
                  (Rect{{10 + float(3 % perLine) * (width + 10), 38 + float(3 / perLine) * 44}, source->item}));
        EXPECT_EQ(RectOf(table->HeaderAt(1)), (Rect{{0, secondTop}, {300, 30}}));
        EXPECT_EQ(RectOf(table->FooterAt(1)), (Rect{{0, secondTop + 30}, {300, 10}}));
        EXPECT_EQ(RectOf(table->ItemAt({2, 0})).min.y, secondTop + 40 + 20 + 30);
        EXPECT_EQ(table->content->Size().y, 500);
    }
}

TEST_F(TableRectTest, TheTopmostHeaderSticksUntilItsSectionEnds) {
    table->stickyHeaders = true;
    source->header = {320, 30};
    Load({20, 20, 20});
    const float sectionHeight = 30 + 20 * 50 - 4;
    const struct {
        float offset;
        int sticky;
        float first, second; // where the headers are, from the upper edge of the table
    } cases[] = {{0, -1, 8, 8 + sectionHeight},
                 {7, -1, 1, 1 + sectionHeight},
                 {100, 0, 0, sectionHeight - 92},
                 {sectionHeight - 12, 0, -10, 20},
                 {sectionHeight + 100, 1, 0, 0}};
    for (const auto& [offset, sticky, first, second] : cases) {
        SCOPED_TRACE(offset);
        table->SetNormalizedPosition(Vertical, 1 - offset / (table->content->Size().y - 500));
        Frame();
        EXPECT_EQ(table->CurrentStickySection(), sticky);
        const auto place = [&](int section) { return RectOf(table->HeaderAt(section)).min.y - offset; };
        if (sticky < 1) {
            EXPECT_NEAR(place(0), first, 0.01f);
        }
        if (table->HeaderAt(1)) {
            EXPECT_NEAR(place(1), second, 0.01f);
        }
    }
    EXPECT_EQ(table->HeaderAt(1)->SiblingIndex(), table->content->ChildCount() - 1);

    const Ref<SceneObject> header = table->HeaderAt(1);
    finger.Drag(table, {0, 300});
    EXPECT_EQ(table->HeaderAt(1), header) << "the header was exchanged while it stuck";
    ScrollTo({1, 10}, Position::Top);
    EXPECT_NEAR(RectOf(table->ItemAt({1, 10})).min.y, RectOf(header).Max().y, 0.01f);
}

TEST_F(TableRectTest, RowsAreTakenBackFortyUnitsOutside) {
    Load({100});
    for (const auto& [distance, isShown] : {std::pair(39.0f, true), {41.0f, false}}) {
        table->SetNormalizedPosition(Vertical, 1);
        Frame();
        table->SetNormalizedPosition(Vertical, 1 - (8 + 46 + distance) / (table->content->Size().y - 500));
        Frame();
        EXPECT_EQ(bool(table->ItemAt({0, 0})), isShown) << distance;
    }
}

TEST_F(TableRectTest, FindsItemsAtPoints) {
    source->header = {300, 30};
    Load({3, 0, 2});
    const struct {
        Vector2 point;
        Path exact, closest;
    } cases[] = {{{100, 50}, {0, 0}, {0, 0}}, {{100, 85}, {}, {0, 0}},  {{100, 87}, {}, {0, 1}},
                 {{100, 190}, {}, {0, 2}},    {{100, 215}, {}, {2, 0}}, {{100, 480}, {}, {2, 1}}};
    for (const auto& [point, exact, closest] : cases) {
        EXPECT_EQ(table->IndexPathForPointInTable(point), exact) << point.y;
        EXPECT_EQ(table->IndexPathForPointInTable(point, true), closest) << point.y;
    }
    Load({0, 0});
    EXPECT_EQ(table->IndexPathForPointInTable({100, 50}, true), Path());
}

TEST_F(TableRectTest, TellsWhatIsVisible) {
    source->item = {320, 50};
    table->leftMargin = table->rightMargin = table->topMargin = 0;
    table->SetLineSpacing(0);
    for (const int count : {100, 100'000}) {
        Load({count});
        const int first = count - 50;
        ScrollTo({0, first}, Position::Top);
        const auto visible = [&](bool includeOffscreen, bool fullyContained) {
            const Paths paths = table->VisibleIndexPaths(includeOffscreen, fullyContained);
            return std::pair(paths.front().index - first, paths.back().index - first);
        };
        EXPECT_EQ(visible(false, true), std::pair(0, 9)) << count;
        finger.Drag(table, {0, 40});
        EXPECT_EQ(visible(false, false), std::pair(0, 10)) << count;
        EXPECT_EQ(visible(false, true), std::pair(1, 9)) << count;
        EXPECT_LE(visible(true, false).first, 0) << count;
    }
}

TEST_F(TableRectTest, FindsItemsOfOverlappingLinesWhateverTheirOrder) {
    table->SetLineSpacing(-40);
    source->item = {300, 10};
    source->odd = {300, 100};
    Load({200});
    ScrollTo({0, 100}, Position::Top);
    const float offset = 8 + 15 * 100;
    for (float height = 0; height < 500; height += 7) {
        Path expected;
        for (int index = 0; index < 200; ++index) {
            const float top = 8 + 15 * float(index) - (index % 2 ? 45 : 0) - offset;
            if (top <= height && top + (index % 2 ? 100 : 10) > height)
                expected = {0, index};
        }
        ASSERT_EQ(table->IndexPathForPointInTable({100, height}), expected) << height;
        ASSERT_TRUE(table->ItemAt(expected)) << height;
    }
}

TEST_F(TableRectTest, FitsItselfToANewSize) {
    Load({100});
    Ref<SceneObject> list = table->Object();
    list->SetSize({320, 590});
    Frame();
    EXPECT_EQ(table->VisibleIndexPaths().size(), 12u);
    source->item = {140, 46};
    list->SetSize({310, 590});
    Frame();
    EXPECT_EQ(table->VisibleIndexPaths().size(), 24u);
    Load({1});
    EXPECT_EQ(table->content->Size().y, 590);
    list->SetSize({310, 300});
    Frame();
    EXPECT_EQ(table->content->Size().y, 300);
}

TEST_F(TableRectTest, AReloadFarDownKeepsThePlaceOrSpringsBack) {
    Load({100'000});
    ScrollTo({0, 60'000}, Position::Top);
    Load({90'000});
    EXPECT_EQ(table->VisibleIndexPaths().front().index, 60'000);
    Load({20});
    Play(0.2);
    EXPECT_FALSE(table->VisibleIndexPaths().empty());
    Play(1.8);
    EXPECT_EQ(table->VisibleIndexPaths().back().index, 19);
    EXPECT_NEAR(table->NormalizedPosition(Vertical), 0, 1e-4f);
}

TEST_F(TableRectTest, ObjectsStandInTheOrderOfTheListForTheTabKey) {
    Load({100});
    ScrollTo({0, 50}, Position::Top);
    finger.Drag(table, {0, -600});
    int expected = table->VisibleIndexPaths(true).front().index;
    EXPECT_LT(expected, 46);
    for (const Ref<SceneObject>& child : table->content->Children())
        EXPECT_EQ(child->Name(), "0." + std::to_string(expected++));
}

TEST_F(TableRectTest, OutlivesItsRowsAndItsDataSource) {
    Load({100});
    table->ItemAt({0, 2})->Destroy();
    source->shown.erase("0.2");
    Frame();
    EXPECT_FALSE(table->ItemAt({0, 2}));
    table->ReloadUI();
    EXPECT_TRUE(table->ItemAt({0, 2}));

    source->reloadsOnce = true;
    table->ReloadUI(true);
    Frame();
    EXPECT_EQ(table->VisibleIndexPaths().size(), 10u);

    source->Object().Destroy();
    finger.Flick(table, {0, 300});
    Play(1);
    table->ReloadDataAndUI();
    Frame();
    EXPECT_EQ(table->TotalSections(), 0);
    EXPECT_EQ(table->content->ChildCount(), 0);
}

TEST_F(TableRectTest, ARowThatFailsLeavesAGapOnly) {
    source->failing = 3;
    Load({100});
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(table->VisibleIndexPaths().size(), 9u);
}

TEST(TableRectCardItemDataSource, PutsFootersBelowEachLineOfCards) {
    using enum TableRectCardItemDataType;
    TableRectCardItemDataSource<char> source;
    source.SetCardSize({90, 120});
    source.SetFooterSize({90, 20});
    source.Setup({'a', 'b', 'c'}, 2);
    std::vector<std::pair<TableRectCardItemDataType, char>> items;
    for (const auto& item : source.Items())
        items.emplace_back(item.type, item.data.value_or('-'));
    EXPECT_EQ(items, (decltype(items){{Card, 'a'},
                                      {Card, 'b'},
                                      {Footer, 'a'},
                                      {Footer, 'b'},
                                      {Card, 'c'},
                                      {EmptyCard, '-'},
                                      {Footer, 'c'},
                                      {EmptyFooter, '-'}}));
    EXPECT_EQ(source.SizeForIndex(5), Vector2(90, 120));
    EXPECT_EQ(source.SizeForIndex(7), Vector2(90, 20));
    EXPECT_THROW(source.Setup({'a'}, 0), Exception);
}

} // namespace
} // namespace Quarrow::Vexa
