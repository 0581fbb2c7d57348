/*
 * Keeps one list of items per canvas and sorts it lazily. Registering and unregistering only
 * change the list and mark it dirty. The next query then has InteractiveItem::UpdateDepths number
 * the items and sorts them by the result.
 */
#include "ui/widgets/touch/InteractiveItemRegistry.h"

#include <algorithm>

namespace Quarrow::Vexa {

InteractiveItemRegistry& InteractiveItemRegistry::Instance() {
    static InteractiveItemRegistry instance;
    return instance;
}

void InteractiveItemRegistry::RegisterDraggableItemForCanvas(const Ref<Canvas>& canvas,
                                                             const Ref<InteractiveItem>& item) {
    if (!canvas || !item || item->registered)
        return;
    CanvasItems& of = canvases[canvas->Object().InstanceId()];
    of.items.push_back(item);
    of.dirty = item->registered = true;
}

void InteractiveItemRegistry::UnregisterDraggableItemForCanvas(const Ref<Canvas>& canvas,
                                                               const Ref<InteractiveItem>& item) {
    const auto found = canvas && item ? canvases.find(canvas->Object().InstanceId()) : canvases.end();
    if (found == canvases.end())
        return;
    // The canvas passed in must be the one the item was registered for, or it stays in the other
    // list.
    std::erase(found->second.items, item);
    found->second.dirty = true;
    item->registered = false;
    item->ResetDepth();
    if (found->second.items.empty())
        canvases.erase(found);
}

std::vector<Ref<InteractiveItem>> InteractiveItemRegistry::GetDraggableItemsForCanvas(const Ref<Canvas>& canvas) {
    const auto found = canvas ? canvases.find(canvas->Object().InstanceId()) : canvases.end();
    if (found == canvases.end())
        return {};
    auto& [items, dirty] = found->second;
    // The flag is cleared as it is read, so further queries reuse the order until an item is added
    // or removed.
    if (std::exchange(dirty, false)) {
        InteractiveItem::UpdateDepths(*canvas, items);
        // Sorts by falling depth, so depths of 0, 2 and -1 become 2, 0, -1, with items not found
        // below the canvas last.
        std::ranges::sort(items, std::greater(), [](const Ref<InteractiveItem>& item) { return item->Depth(); });
    }
    return items;
}

} // namespace Quarrow::Vexa
