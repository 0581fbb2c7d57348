// Moves the children of the layout group on its object closer together, by the width of a spacer. It follows that width
// for a few frames, while the layout settles, and then disables itself.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/LineLayoutGroup.h"

namespace Quarrow::Vexa {

class LayoutGroupSpacer : public Component {
public:
    Ref<SceneObject> spacer;

    static void Fields(FieldList& f);

    /// Follows the spacer for this number of frames. The component does nothing before the first call.
    void Setup(int frames);

protected:
    void Update() override;

private:
    Ref<LineLayoutGroup> layoutGroup;
    int ticks = 0, maxTicks = 5;
};

} // namespace Quarrow::Vexa
