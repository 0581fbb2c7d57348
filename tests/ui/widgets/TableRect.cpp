#include "ui/widgets/lists/TableRect.h"

#include "tests/runtime/controls/ControlsTest.h"

#include <set>

namespace Quarrow::Vexa {
namespace {

using Path = TableRect::IndexPath;
using Paths = std::vector<Path>;

/// Sections whose items, headers and footers each have one size. Its objects are named by their place.
struct Sections : Component, ITableDataSource {
    int NumberOfSections(TableRect&) override { return int(counts.size()); }
    int NumberOfItems(TableRect&, int section) override { return counts[std::size_t(section)]; }
    Vector2 SizeForItem(TableRect&, int, int) override { return item; }
    Vector2 SizeForHeader(TableRect&, int) override { return header; }
    Vector2 SizeForFooter(TableRect&, int) override { return footer; }
    Ref<SceneObject> Item(TableRect&, int section, int index) override {
        return Make(std::to_string(section) + "." + std::to_string(index));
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
    Vector2 item{300, 46}, header, footer;
    std::set<std::string> shown;
    std::size_t most = 0;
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

    Ref<TableRect> table;
    Ref<Sections> source;
};

TEST_F(TableRectTest, ALongListHasFewObjects) {
    Load({100'000});
    EXPECT_FLOAT_EQ(table->content->Size().y, 8 + 100'000 * 50 - 4);
    EXPECT_EQ(table->VisibleIndexPaths().back(), (Path{0, 9}));
    for (const int index : {0, 50'000, 99'999}) {
        const auto middle = TableRect::TableRectScrollPosition::Middle;
        table->SetNormalizedPosition(Vertical, table->GetVerticalNormalizedPositionToIndexPath({0, index}, middle));
        Frame();
        EXPECT_TRUE(table->ItemAt({0, index})) << index;
    }
    finger.Flick(table, {0, 300});
    Play(2);
    EXPECT_LE(source->most, 16u);
    EXPECT_GE(table->VisibleIndexPaths().size(), 10u);
}

} // namespace
} // namespace Quarrow::Vexa
