// Knows the interactive items of every canvas.
#pragma once

#include "ui/widgets/touch/InteractiveItem.h"

#include <map>

namespace Quarrow::Vexa {

class InteractiveItemRegistry {
public:
    static InteractiveItemRegistry& Instance();

    /// An item that is registered already stays where it is.
    void RegisterDraggableItemForCanvas(const Ref<Canvas>& canvas, const Ref<InteractiveItem>& item);
    void UnregisterDraggableItemForCanvas(const Ref<Canvas>& canvas, const Ref<InteractiveItem>& item);
    /// A copy of the canvas's list, with the foremost item first. The order is found anew only when items have come or
    /// gone.
    std::vector<Ref<InteractiveItem>> GetDraggableItemsForCanvas(const Ref<Canvas>& canvas);

private:
    struct CanvasItems {
        std::vector<Ref<InteractiveItem>> items;
        bool dirty = true;
    };

    std::map<std::int32_t, CanvasItems> canvases; // by the instance ids of the canvases' objects
};

} // namespace Quarrow::Vexa
