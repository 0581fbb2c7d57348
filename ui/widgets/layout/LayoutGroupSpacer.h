// Pulls the children of the row or column on its object together by the width of a spacer. It follows that width for a
// few frames, while the layout settles, and then switches itself off.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/LineLayoutGroup.h"

namespace Quarrow::Vexa {

class LayoutGroupSpacer : public Component {
public:
    Ref<SceneObject> spacer;

    static void Fields(FieldList& f);

    /// For so many frames. It does nothing before the first call.
    void Setup(int frames);

protected:
    void Update() override;

private:
    Ref<LineLayoutGroup> layoutGroup;
    int ticks = 0, maxTicks = 5;
};

} // namespace Quarrow::Vexa
