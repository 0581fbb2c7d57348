/*
 * Combines the groups from the topmost parent down to an object into one GroupState, and tells
 * observers when a group's switches change.
 */
#include "runtime/canvas/CanvasGroup.h"

#include "runtime/canvas/ICanvasObserver.h"
#include "runtime/canvas/Running.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Runtime {

const Registered<CanvasGroup> registeredCanvasGroup;

void CanvasGroup::Fields(FieldList& f) {
    f("alpha", &CanvasGroup::alpha)("interactable", &CanvasGroup::interactable);
    f("blocksHits", &CanvasGroup::blocksHits)("ignoreParents", &CanvasGroup::ignoreParents);
    f.Operation("SetInteractable", &CanvasGroup::SetInteractable);
}

GroupState CanvasGroup::StateOf(const SceneObject& object) {
    // The parents come first, so that a group that ignores them can discard what they gave.
    GroupState state = object.PeekParent() ? StateOf(*object.PeekParent()) : GroupState();
    ForEachRunning<CanvasGroup>(object, [&](const CanvasGroup& group) { state = group.Within(state); });
    return state;
}

void CanvasGroup::SetInteractable(bool value) {
    interactable = value;
    TellChanges();
}

void CanvasGroup::SetIgnoresParents(bool value) {
    ignoreParents = value;
    TellChanges();
}

GroupState CanvasGroup::Within(const GroupState& outer) const {
    const GroupState around = ignoreParents ? GroupState() : outer;
    // An alpha of 0.5 inside 0.5 gives 0.25. A switch that is off stays off further down, unless a
    // group ignores its parents.
    return {around.alpha * std::clamp(alpha, 0.0f, 1.0f), around.interactable && interactable,
            around.blocksHits && blocksHits};
}

void CanvasGroup::TellChanges() {
    // Alpha is left out, so a fade notifies nobody. A group that isn't running counts as one with
    // default switches.
    const Switches now = IsRunning() ? Switches{interactable, blocksHits, ignoreParents} : withoutEffect;
    if (std::exchange(told, now) != now)
        TellCanvasObservers(Object(), &ICanvasObserver::OnCanvasGroupChanged);
}

} // namespace Quarrow::Runtime
