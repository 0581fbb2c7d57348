/*
 * Each update sets the line layout group's spacing to minus the spacer's width, until the frame
 * count given to Setup has run out.
 */
#include "ui/widgets/layout/LayoutGroupSpacer.h"

#include "runtime/scene/FieldList.h"

#include <cmath>

namespace Quarrow::Vexa {

const Registered<LayoutGroupSpacer> registeredLayoutGroupSpacer;

void LayoutGroupSpacer::Fields(FieldList& f) {
    f("spacer", &LayoutGroupSpacer::spacer);
}

void LayoutGroupSpacer::Setup(int frames) {
    ticks = 0;
    maxTicks = frames;
    layoutGroup = Object().GetComponent<LineLayoutGroup>();
    SetEnabled(true);
}

void LayoutGroupSpacer::Update() {
    if (!spacer || !layoutGroup)
        return;
    // The floor acts after the negation, so a width of 10.5 gives -11, not -10.
    layoutGroup->SetSpacing(std::floor(-spacer->Size().x));
    if (++ticks >= maxTicks)
        SetEnabled(false);
}

} // namespace Quarrow::Vexa
