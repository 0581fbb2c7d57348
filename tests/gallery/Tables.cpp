// The tables of the gallery: one with a hundred thousand rows, and one whose rows come and go.
#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"
#include "tests/gallery/People.h"
#include "ui/widgets/lists/AnimationDataSource.h"
#include "ui/widgets/lists/SpawnRow.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Vexa;

/// A hundred leagues of a thousand players, on the object of a table.
class Leagues : public Component, public ITableDataSource {
public:
    static void Fields(FieldList& f) {
        f("row", &Leagues::row)("header", &Leagues::header).Operation("Show", &Leagues::Show);
    }

    int NumberOfSections(TableRect&) override { return leagues; }
    int NumberOfItems(TableRect&, int) override { return size; }
    // The size comes from the sample, so the table can measure a row without making it. All rows
    // are equally high.
    Vector2 SizeForItem(TableRect&, int, int) override { return row->Size(); }
    Vector2 SizeForHeader(TableRect&, int) override { return header->Size(); }
    Ref<SceneObject> Item(TableRect&, int section, int index) override {
        return SpawnRow(*rows, [&](SceneObject& object) {
            // Numbers run on through the leagues. Section 2, index 5 is player 2005, with rank 6
            // and the value 999,999 - 18,045 = 981,954. The last player, 99,999, still has
            // 100,008, so values fall all the way down and stay positive.
            const int number = section * size + index;
            People::Show(object, number);
            Write(object, "Place", People::TownOf(number));
            Write(object, "Rank", std::to_string(index + 1));
            Write(object, "Value", Util::Format("{0:N0}", 999'999 - 9 * number));
        });
    }
    Ref<SceneObject> HeaderItem(TableRect&, int section) override {
        return SpawnRow(*headers,
                        [&](SceneObject& object) { Write(object, "Name", Util::Format("League {0}", section + 1)); });
    }
    // Rows and headers have separate pools. Each object must return to the one it came from, or a
    // header would later be handed out as a row.
    void RecycleItem(TableRect&, int, int, Ref<SceneObject> object) override { rows->PoolObject(object); }
    void RecycleHeader(TableRect&, int, Ref<SceneObject> object) override { headers->PoolObject(object); }

private:
    static constexpr int leagues = 100, size = 1000;

    static void Write(const SceneObject& object, std::string_view label, std::string_view text) {
        object.Find(label)->GetComponent<Text>()->SetContent(text);
    }

    void OnStart() override {
        // Both pools must exist before the reload below, since Item and HeaderItem use them
        // without a check.
        rows.emplace(row, 0, Object(), Object(), false, 0);
        headers.emplace(header, 0, Object(), Object(), false, 0);
        table = Object().GetComponent<TableRect>();
        table->dataSource = Ref(this);
        table->ReloadDataAndUI();
    }
    /// 0 shows the first player, 1 the last.
    void Show(float share) { table->SetNormalizedPosition(Vertical, 1 - share); }

    Ref<SceneObject> row, header;
    std::optional<UIObjectPool> rows, headers;
    Ref<TableRect> table;
};

/// Players who come, leave when they are tapped, and change places, on the object of a table.
class Guests : public Component, public IAnimationDataSource<int> {
public:
    static void Fields(FieldList& f) {
        f("row", &Guests::row).Operation("Add", &Guests::Add).Operation("Shuffle", &Guests::Shuffle);
    }

    // The adapter gets a copy of the list, so every change to guests must be followed by a reload
    // to become visible.
    std::vector<int> ModelsForSection(Adapter&, int) override { return guests; }
    // A guest's number is its identity, so comparing numbers is enough to recognize a guest who
    // has moved.
    Comparer ComparerForSection(Adapter&, int) override { return std::equal_to<int>(); }
    int NumberOfSections(Adapter&) override { return 1; }
    Vector2 SizeForItem(Adapter&, int, const int&) override { return row->Size(); }
    Ref<SceneObject> Item(Adapter&, int, const int& guest) override {
        return SpawnRow(*rows, [&](SceneObject& object) {
            People::Show(object, guest);
            // A row from the pool may still have the handler of the guest it showed before.
            // Without this, one tap would remove that guest too.
            object.GetComponent<Button>()->OnClick.Clear();
            // The handler remembers the guest and not the position, which changes with every
            // shuffle.
            object.GetComponent<Button>()->OnClick.Add(this, [this, guest] { Remove(guest); });
        });
    }
    void RecycleItem(Adapter&, int, const int&, Ref<SceneObject> object) override { rows->PoolObject(object); }

private:
    void OnStart() override {
        rows.emplace(row, 0, Object(), Object(), false, 0);
        adapter.Setup(Ref(this), Object().GetComponent<TableRect>(), NumberOfSections(adapter), false);
        // The first guests are 0 to 4, which leaves next at 5 for the first one added.
        for (; next < 5; ++next)
            guests.push_back(next);
        adapter.ReloadAllSections();
    }
    void Add() {
        // The + 1 allows a place behind the last guest, and leaves place 0 when the list is empty.
        guests.insert(guests.begin() + Random::Range(0, int(guests.size()) + 1), next++);
        adapter.ReloadAllSections();
    }
    void Remove(int guest) {
        // If the guest has already gone, for example after a second tap on a leaving row, this
        // erases nothing.
        std::erase(guests, guest);
        adapter.ReloadAllSections();
    }
    void Shuffle() {
        guests = People::Shuffled(guests);
        adapter.ReloadAllSections();
    }

    Ref<SceneObject> row;
    std::optional<UIObjectPool> rows;
    std::vector<int> guests;
    // Only ever rises, so the number of a guest who left is not given out again.
    int next = 0;
    AnimationDataSource<int> adapter;
};

const Registered<Leagues, Guests> registeredTables;

} // namespace
} // namespace Quarrow::Gallery
