/*
 * Enters an item in the registry under the canvas around it, and answers whether a screen point
 * touches it. Lifecycle and parent changes lead to Register or Unregister, which pass the stored
 * canvas on. The registry calls UpdateDepths back when a canvas's items have changed.
 */
#include "ui/widgets/touch/InteractiveItem.h"

#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/ScrollView.h"
#include "ui/widgets/touch/InteractiveItemRegistry.h"

#include <algorithm>

namespace Quarrow::Vexa {

const Registered<InteractiveItem> registeredInteractiveItem;

bool InteractiveItem::CanvasGroupInteractable() const {
    return CanvasGroup::StateOf(Object()).interactable;
}

bool InteractiveItem::IsRaycastLocationValid(Vector2 screenPoint, const Ref<Camera>& eventCamera) const {
    const Ray ray = RayThrough(screenPoint, eventCamera);
    const auto isOver = [&](const SceneObject& object) {
        const std::optional<Vector3> point = MeetPlane(ray, object.LocalToWorld());
        return point && object.LocalRect().Contains(*point);
    };
    return IsRunning() && CanvasGroupInteractable() && isOver(Object())
           && std::ranges::all_of(Object().GetComponentsInParents<ScrollView>(),
                                  [&](const Ref<ScrollView>& view) { return isOver(view->Object()); });
}

void InteractiveItem::UpdateDepths(const Canvas& canvas, const std::vector<Ref<InteractiveItem>>& list) {
    for (const Ref<InteractiveItem>& item : list)
        item->ResetDepth();
    int index = 0;
    for (const Ref<InteractiveItem>& item : canvas.Object().GetComponentsInChildren<InteractiveItem>()) {
        if (item->registered)
            item->depth = index;
        // Unregistered items are counted too, so depths can have gaps: if the second of three is
        // unregistered, the others get 0 and 2.
        ++index;
    }
}

void InteractiveItem::OnDisable() {
    // A component switched off on its own fails this test and so keeps its registration.
    if (Enabled())
        Unregister();
}

void InteractiveItem::Register() {
    const Ref<Canvas> around = Canvas::Of(Object());
    // This has to come before canvas is overwritten: the registry finds the old list by it, and
    // ignores an item that is still marked as registered.
    if (around != canvas)
        Unregister(); // it may have moved while it was disabled
    canvas = around;
    InteractiveItemRegistry::Instance().RegisterDraggableItemForCanvas(canvas, this);
}

void InteractiveItem::Unregister() {
    InteractiveItemRegistry::Instance().UnregisterDraggableItemForCanvas(canvas, this);
}

} // namespace Quarrow::Vexa
