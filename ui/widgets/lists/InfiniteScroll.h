// A list whose rows are all known. They appear one after another, and rows that scroll out of sight are used again.
//
//     <InfiniteScroll content="#Content" lineSpacing="5" bottomLabel="#Note"/>
#pragma once

#include "app/pools/UIObjectPool.h"
#include "ui/widgets/lists/TableRect.h"

namespace Quarrow::Vexa {

class InfiniteScroll : public TableRect, public ITableDataSource {
public:
    /// Both must be set before the first Fill: one fills in a row that comes into sight, the other tells its height.
    std::function<void(int index, SceneObject& row)> OnFill;
    std::function<float(int index)> OnHeight;
    /// Raised when one more row has appeared, but not when one scrolls into sight later.
    Event<> OnItemShown;

    static void Fields(FieldList& f);

    /// All rows are copies of this template.
    void SetItemTemplate(Ref<SceneObject> value);
    /// Shows so many rows, from the top. One appears every `interval` seconds until the view is full. With an interval
    /// of 0 or less, they all appear at once.
    void Fill(int rows, float interval);
    /// Takes all rows back.
    void RecycleAll() { Fill(0, 0); }
    /// Whether no row is still to appear.
    bool HasAppeared() const { return appeared == count; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    int NumberOfSections(TableRect&) override { return count > 0; }
    int NumberOfItems(TableRect&, int) override { return count; }
    Vector2 SizeForItem(TableRect&, int, int index) override;
    Ref<SceneObject> Item(TableRect&, int, int index) override;
    void RecycleItem(TableRect&, int, int, Ref<SceneObject> row) override { pool->PoolObject(row); }

    // The labels at the two ends are the header and the footer of the table.
    Vector2 SizeForHeader(TableRect&, int) override { return SizeOf(topLabel); }
    Ref<SceneObject> HeaderItem(TableRect&, int) override { return topLabel; }
    void RecycleHeader(TableRect&, int, Ref<SceneObject> label) override { label->SetActive(false); }
    Vector2 SizeForFooter(TableRect&, int) override { return SizeOf(bottomLabel); }
    Ref<SceneObject> FooterItem(TableRect&, int) override { return appeared == count ? bottomLabel : nullptr; }
    void RecycleFooter(TableRect&, int, Ref<SceneObject> label) override { label->SetActive(false); }
    Vector2 SizeOf(const Ref<SceneObject>& label) const;

    Routine AppearOneByOne(float interval);
    void ShowAll();

    Ref<SceneObject> topLabel, bottomLabel; // each may be missing
    std::unique_ptr<UIObjectPool> pool;
    int count = 0, appeared = 0;
    RoutineHandle appearing;
};

} // namespace Quarrow::Vexa
