/*
 * Turns a touch into hits on the items registered for the canvas on the same object. Cast takes
 * them from the registry, foremost first, and lets each item judge the point. Without a canvas
 * there are no hits and the priority is 0.
 */
#include "ui/widgets/touch/InteractiveItemRaycaster.h"

#include "runtime/canvas/ScreenSpace.h"
#include "ui/widgets/touch/InteractiveItemRegistry.h"

namespace Quarrow::Vexa {

const Registered<InteractiveItemRaycaster> registeredInteractiveItemRaycaster;

void InteractiveItemRaycaster::Cast(Vector2 screenPoint, std::vector<Hit>& hits) {
    const Ref<Canvas> canvas = OwnCanvas();
    if (!canvas || !canvas->IsShownAt(screenPoint))
        return;
    const Ref<Camera> eventCamera = canvas->Viewer();
    for (const Ref<InteractiveItem>& item : InteractiveItemRegistry::Instance().GetDraggableItemsForCanvas(canvas)) {
        if (item->Depth() < 0 || !item->IsRaycastLocationValid(screenPoint, eventCamera))
            continue;
        // MeetPlane has a result here, as IsRaycastLocationValid has already met the same plane
        // with the same ray. Without a camera the distance is 0, which passes the check below.
        const float distance =
            eventCamera ? MeetPlane(RayThrough(screenPoint, eventCamera), item->Object().LocalToWorld())->z : 0;
        if (distance >= 0)
            hits.push_back({item->Object(), Ref<InteractiveItemRaycaster>(this), distance, int(hits.size()),
                            item->Depth(), canvas->sortingLayer, canvas->sortingOrder});
    }
}

int InteractiveItemRaycaster::CastPriority() const {
    const Ref<Canvas> canvas = OwnCanvas();
    return canvas ? canvas->RenderOrder() : 0;
}

} // namespace Quarrow::Vexa
