// What both simple lists have in common: they show all of their items at once, and a layout group on the same object
// arranges them.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class ScrollContent : public Component {
public:
    /// Takes all items back, and asks for them anew.
    void ReloadData();
    /// Without a data source the items are destroyed.
    void RecycleAllItems();

protected:
    virtual bool HasDataSource() const = 0;
    virtual int NumberOfItems() = 0;
    virtual Vector2 SizeForItem(int index) = 0;
    virtual void RecycleItem(int index, Ref<SceneObject> object) = 0;
    virtual Ref<SceneObject> Item(int index) = 0;

private:
    std::vector<Ref<SceneObject>> itemObjects;
};

} // namespace Quarrow::Vexa
