// Fades its object and all below it, or takes them out of use, as one.
#pragma once

#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// What the groups on an object and above it come to.
struct GroupState {
    float alpha = 1;
    /// Whether controls react. Those that don't still catch touches.
    bool interactable = true;
    /// Without it touches go through to what is behind. The alpha has no say in that.
    bool blocksHits = true;

    bool operator==(const GroupState&) const = default;
};

/// An ICanvasObserver below it hears of its changes.
class CanvasGroup : public Component {
public:
    float alpha = 1;

    /// alpha, interactable, blocksHits, ignoreParents; the operation SetInteractable
    static void Fields(FieldList& f);
    static GroupState StateOf(const SceneObject& object);

    bool Interactable() const { return interactable; }
    void SetInteractable(bool value);
    bool BlocksHits() const { return blocksHits; }
    void SetBlocksHits(bool value);
    /// Whether the groups above this one are without effect here.
    bool IgnoresParents() const { return ignoreParents; }
    void SetIgnoresParents(bool value);

    /// The state inside this group, given that around it.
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
