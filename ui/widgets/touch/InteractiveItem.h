// Makes its object's rect touchable, whatever is drawn there. The canvas needs an InteractiveItemRaycaster:
//
//     <Object name="Board"> <Canvas/> <InteractiveItemRaycaster/>
//       <Object name="Token" size="40"> <InteractiveItem/> ... </Object>
//     </Object>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Canvas.h"

namespace Quarrow::Vexa {

/// Touches on graphics of the object and below it count only where the item can be touched.
class InteractiveItem : public Component, public IHitFilter {
public:
    /// Whether the item is in the InteractiveItemRegistry. A component that is disabled on its own stays there.
    bool Registered() const { return registered; }
    /// The item's place in the order of its canvas, where larger numbers are further in front. -1 until it is known.
    int Depth() const { return depth; }
    void ResetDepth() { depth = -1; }
    /// Whether all canvas groups around the item let it be touched. A group that ignores its parents ends the search.
    bool CanvasGroupInteractable() const;

    /// Whether the item can be touched at this point. It can't be where a scroll view around it has cut it off.
    bool IsRaycastLocationValid(Vector2 screenPoint, const Ref<Camera>& eventCamera) const override;

    /// Gives every registered item below the canvas its depth. The items of the list that are elsewhere get -1.
    static void UpdateDepths(const Canvas& canvas, const std::vector<Ref<InteractiveItem>>& list);

protected:
    void OnEnable() override { Register(); }
    void OnDisable() override;
    void OnDestroy() override { Unregister(); }
    void OnParentChanging() override { Unregister(); }
    void OnParentChanged() override { Register(); }

private:
    friend class InteractiveItemRegistry;

    void Register();
    void Unregister();

    Ref<Canvas> canvas; // the one that the item was registered for
    bool registered = false;
    int depth = -1;
};

} // namespace Quarrow::Vexa
