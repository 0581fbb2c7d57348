// A short list that shows one of the several lists of its data source. It stays empty if the source doesn't support its
// tag.
#pragma once

#include "ui/widgets/lists/ScrollContent.h"
#include "ui/widgets/lists/SimpleScrollDataSource.h"

namespace Quarrow::Vexa {

class HorizontalScrollContent : public ScrollContent {
public:
    int contentTag = 0;
    Ref<ITagDataSource<SceneObject>> dataSource;

    static void Fields(FieldList& f);

protected:
    bool HasDataSource() const override { return bool(dataSource); }
    int NumberOfItems() override {
        return dataSource->DoesSupportTag(Object(), contentTag) ? dataSource->NumberOfItems(Object(), contentTag) : 0;
    }
    Vector2 SizeForItem(int index) override { return dataSource->SizeForItem(Object(), contentTag, index); }
    void RecycleItem(int index, Ref<SceneObject> object) override {
        dataSource->RecycleItem(Object(), contentTag, index, object);
    }
    Ref<SceneObject> Item(int index) override { return dataSource->Item(Object(), contentTag, index); }
};

} // namespace Quarrow::Vexa
