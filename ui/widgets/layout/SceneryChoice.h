// Chooses the scenery behind a page by the room that the page leaves for it:
//
//     <Object name="Valley"> <SceneryChoice leastHeight="180" scenery="#Backdrop" lowScenery="#LowBackdrop"/> ...
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

/// The low scenery is shown while the component's object is lower than the least height. It must have the same parent,
/// and ends where that object ends.
class SceneryChoice : public LayoutComponent, public ILayoutController {
public:
    static void Fields(FieldList& f);

    void Arrange(Axis axis) override;

private:
    float leastHeight = 0;
    Ref<SceneObject> scenery, lowScenery;
};

} // namespace Quarrow::Vexa
