/*
 * Binds scene objects to event ids and keeps the list of those that an enabler hides. Registering
 * and unregistering both end in a pass over the whole list.
 */
#include "backend/EventEnabler.h"

#include "app/core/VexaException.h"
#include "runtime/scene/SceneObject.h"

#include <algorithm>

namespace Quarrow::Vexa {

namespace {

const Registered<EventEnabledObject, EventEnabler> registeredEventEnabler;

} // namespace

void EventEnabledObject::SetEvent(VEXA::List<std::string> ids, Config::EventPhases eventPhases,
                                  ObjectEnabled callback) {
    if (ids.IsAbsent())
        throw VexaException("EventIds cannot be null");
    // Nothing is assigned before the check, so a call that throws leaves the earlier binding as it
    // was.
    eventIds = std::move(ids);
    phases = eventPhases;
    enabledCallback = callback;
    if (callback && Object().ActiveSelf())
        callback(Object());
}

void EventEnabler::RegisterEventEnabledObject(Ref<EventEnabledObject> eego) {
    // Registering an object twice adds no second entry, but still hides the listed objects again.
    if (std::ranges::count(eegos, eego) == 0)
        eegos.push_back(std::move(eego));
    UpdateObjects();
}

void EventEnabler::UnregisterEventEnabledObject(Ref<EventEnabledObject> eego) {
    std::erase(eegos, eego);
    UpdateObjects();
}

void EventEnabler::FlipObjects() {
    // Dead references must go first, because the loop below follows them without a check.
    std::erase_if(eegos, [](const auto& eego) { return !eego; });
    // A copy, because an object that is hidden may unregister itself.
    for (const auto& eego : std::vector(eegos.rbegin(), eegos.rend()))
        eego->Object().SetActive(false);
}

} // namespace Quarrow::Vexa
