// A short list that shows everything its data source has:
//
//     <VerticalLayoutGroup spacing="5" childHeight="preferred"/> <SimpleScrollContent/>
//
//     list->dataSource = source;
//     list->ReloadData();
#pragma once

#include "ui/widgets/lists/ScrollContent.h"
#include "ui/widgets/lists/SimpleScrollDataSource.h"

namespace Quarrow::Vexa {

class SimpleScrollContent : public ScrollContent {
public:
    Ref<SimpleScrollDataSource> dataSource;

protected:
    bool HasDataSource() const override { return bool(dataSource); }
    int NumberOfItems() override { return dataSource->NumberOfItems(Object()); }
    Vector2 SizeForItem(int index) override { return dataSource->SizeForItem(Object(), index); }
    void RecycleItem(int index, Ref<SceneObject> object) override { dataSource->RecycleItem(Object(), index, object); }
    Ref<SceneObject> Item(int index) override { return dataSource->Item(Object(), index); }
};

} // namespace Quarrow::Vexa
