/*
 * Serves as the data source of its own table and holds rows back by index. Item gives nothing for
 * rows from `appeared` on, while a routine raises that number and reloads. ShowAll lifts the limit
 * when the routine ends or was cut short. SetItemTemplate has to come before a Fill with rows, as
 * Item takes them from the pool.
 */
#include "ui/widgets/lists/InfiniteScroll.h"

#include "runtime/scene/FieldList.h"
#include "ui/widgets/lists/SpawnRow.h"

namespace Quarrow::Vexa {

const Registered<InfiniteScroll> registeredInfiniteScroll;

void InfiniteScroll::Fields(FieldList& f) {
    TableRect::Fields(f);
    f("topLabel", &InfiniteScroll::topLabel)("bottomLabel", &InfiniteScroll::bottomLabel);
}

void InfiniteScroll::OnCreate() {
    TableRect::OnCreate();
    dataSource = {this, *this};
}

void InfiniteScroll::OnEnable() {
    TableRect::OnEnable();
    if (appeared < count)
        ShowAll(); // the routine has ended with the object's deactivation
}

void InfiniteScroll::SetItemTemplate(Ref<SceneObject> value) {
    // Rows are taken back while the pool they came from still exists.
    RecycleAll();
    pool = std::make_unique<UIObjectPool>(value, 0, Object(), Object(), true);
}

void InfiniteScroll::Fill(int rows, float interval) {
    appearing.Stop();
    RecycleChildren(true);
    count = rows;
    appeared = 0;
    // The table learns the full number of rows here, though Item still gives it none.
    ReloadData();
    SetNormalizedPosition(Vertical, 1);
    if (Object().IsActive())
        appearing = StartRoutine(AppearOneByOne(interval));
}

Routine InfiniteScroll::AppearOneByOne(float interval) {
    while (appeared < count) {
        ++appeared;
        ReloadUI();
        // If five rows fill the view, the sixth yields no object and ends the loop. ShowAll then
        // releases the rest without raising OnItemShown.
        if (!ItemAt({0, appeared - 1}))
            break; // it is below the view
        OnItemShown();
        if (interval > 0)
            co_await Seconds(interval);
    }
    ShowAll();
}

void InfiniteScroll::ShowAll() {
    appeared = count;
    ReloadUI();
}

Vector2 InfiniteScroll::SizeForItem(TableRect&, int, int index) {
    return {Object().Size().x - leftMargin - rightMargin, OnHeight(index)};
}

Ref<SceneObject> InfiniteScroll::Item(TableRect&, int, int index) {
    if (index >= appeared)
        return nullptr;
    return SpawnRow(*pool, [&](SceneObject& row) { OnFill(index, row); });
}

Vector2 InfiniteScroll::SizeOf(const Ref<SceneObject>& label) const {
    return label ? Vector2(Object().Size().x, label->Size().y) : Vector2();
}

} // namespace Quarrow::Vexa
