// Who supplies the items of lists that have no sections. `container` is the object of the list that asks.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

/// The data source owns the objects.
class SimpleScrollDataSource {
public:
    virtual int NumberOfItems(SceneObject& container) = 0;
    virtual Vector2 SizeForItem(SceneObject& container, int index) = 0;
    virtual void RecycleItem(SceneObject& container, int index, Ref<SceneObject> object) = 0;
    virtual Ref<SceneObject> Item(SceneObject& container, int index) = 0;

protected:
    ~SimpleScrollDataSource() = default;
};

/// Supplies several lists, which are told apart by their tags.
template <class T>
class ITagDataSource {
public:
    virtual bool DoesSupportTag(SceneObject& container, int tag) = 0;
    virtual int NumberOfItems(SceneObject& container, int tag) = 0;
    virtual Vector2 SizeForItem(SceneObject& container, int tag, int index) = 0;
    virtual void RecycleItem(SceneObject& container, int tag, int index, Ref<T> object) = 0;
    virtual Ref<T> Item(SceneObject& container, int tag, int index) = 0;

protected:
    ~ITagDataSource() = default;
};

} // namespace Quarrow::Vexa
