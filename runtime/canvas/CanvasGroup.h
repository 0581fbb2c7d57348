// Fades its object and all below it as one, or takes their controls out of use.
#pragma once

#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// The combined effect of the groups on an object and above it.
struct GroupState {
    float alpha = 1;
    /// Whether controls react. Those that don't still catch touches.
    bool interactable = true;
    /// If false, touches go through to what is behind. The alpha doesn't matter for that.
    bool blocksHits = true;

    bool operator==(const GroupState&) const = default;
};

/// Notifies every ICanvasObserver on its object and below it of changes.
class CanvasGroup : public Component {
public:
    float alpha = 1;

    /// Template fields: alpha, interactable, blocksHits, ignoreParents; also the operation SetInteractable
    static void Fields(FieldList& f);
    static GroupState StateOf(const SceneObject& object);

    void SetInteractable(bool value);
    /// Whether the groups above this one have no effect inside it.
    void SetIgnoresParents(bool value);

    /// Combines the state around this group with the group's own.
    GroupState Within(const GroupState& outer) const;

protected:
    void OnEnable() override { TellChanges(); }
    void OnDisable() override { TellChanges(); }
    void OnAnimated() override { TellChanges(); }

private:
    using Switches = std::array<bool, 3>;
    static constexpr Switches withoutEffect{true, true, false};

    void TellChanges();

    bool interactable = true, blocksHits = true, ignoreParents = false;
    Switches told = withoutEffect;
};

} // namespace Quarrow::Runtime
