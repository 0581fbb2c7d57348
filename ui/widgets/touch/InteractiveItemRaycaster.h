// Finds the interactive items of the canvas on its object that lie under a touch.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Canvas.h"

namespace Quarrow::Vexa {

/// Its hits rank among those of the canvas's own graphics, but the two count their depths apart. So whatever is drawn
/// behind the items must not catch touches: <Image catchesTouches="false"/>
class InteractiveItemRaycaster : public Component, public IRayCaster {
public:
    void Cast(Vector2 screenPoint, std::vector<Hit>& hits) override;
    int CastPriority() const override;

protected:
    void OnEnable() override { HitTest::Add(Ref<InteractiveItemRaycaster>(this)); }
    void OnDisable() override { HitTest::Remove(*this); }

private:
    Ref<Canvas> OwnCanvas() const { return Object().GetComponent<Canvas>(); }
};

} // namespace Quarrow::Vexa
