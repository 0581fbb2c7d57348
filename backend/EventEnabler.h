// Scene objects that are bound to events of the configuration, and the component that manages them.
#pragma once

#include "app/Names.h"
#include "protocol/config.h"
#include "runtime/scene/Component.h"

#include <optional>
#include <string>
#include <vector>

namespace Quarrow::Vexa {

class EventEnabledObject : public Component {
public:
    using ObjectEnabled = std::function<void(SceneObject&)>;

    /// Binds the object to events. The callback runs at once if the object is active. Throws when the ids are absent.
    void SetEvent(VEXA::List<std::string> ids, Config::EventPhases eventPhases, ObjectEnabled callback = {});

    const std::vector<std::string>& EventIds() const { return eventIds; }
    Config::EventPhases Phases() const { return phases; }

private:
    std::vector<std::string> eventIds;
    Config::EventPhases phases{};
    ObjectEnabled enabledCallback;
};

/// The enabler hides its objects whatever their events say, and never shows one.
class EventEnabler : public Component {
public:
    // Both of these also update the objects.
    void RegisterEventEnabledObject(Ref<EventEnabledObject> eego);
    void UnregisterEventEnabledObject(Ref<EventEnabledObject> eego);

    void UpdateObjects() { FlipObjects(); }
    /// Forgets the objects that were destroyed, and hides the others, from the last to the first.
    void FlipObjects();
    /// Forgets all objects.
    void Reset() { eegos.clear(); }

private:
    void OnQuit() override { Reset(); }

    std::vector<Ref<EventEnabledObject>> eegos;
};

} // namespace Quarrow::Vexa
