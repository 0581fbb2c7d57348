/*
 * Fills its object with one child per item, and gives the children back before each refill. The
 * data source is reached through the virtual methods alone.
 */
#include "ui/widgets/lists/ScrollContent.h"

#include "runtime/canvas/LayoutElement.h"

namespace Quarrow::Vexa {

void ScrollContent::ReloadData() {
    RecycleAllItems();
    for (int index = 0, count = HasDataSource() ? NumberOfItems() : 0; index < count; ++index)
        if (const Ref<SceneObject> object = Item(index)) {
            object->SetParent(Object());
            object->GetOrAddComponent<LayoutElement>()->SetPreferredSize(SizeForItem(index));
            itemObjects.push_back(object);
        }
    RequestLayout(Object());
}

void ScrollContent::RecycleAllItems() {
    // The list is emptied first, so a data source that calls back while it takes an object finds
    // nothing to recycle twice.
    std::vector<Ref<SceneObject>> shown = std::exchange(itemObjects, {});
    std::erase(shown, nullptr);
    for (std::size_t index = 0; index < shown.size(); ++index) {
        SceneObject& object = *shown[index];
        object.SetLocalPosition({});
        object.SetLocalRotation({});
        object.SetLocalScale(Vector3(1));
        object.SetParent(nullptr);
        if (HasDataSource())
            RecycleItem(int(index), object);
        else
            object.Destroy();
    }
}

} // namespace Quarrow::Vexa
