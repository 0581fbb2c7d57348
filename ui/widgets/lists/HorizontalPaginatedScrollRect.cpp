/*
 * Counts the pages anew at each call, leaving out children that are switched off themselves or
 * doomed.
 */
#include "ui/widgets/lists/HorizontalPaginatedScrollRect.h"

namespace Quarrow::Vexa {

const Registered<HorizontalPaginatedScrollRect> registeredHorizontalPaginatedScrollRect;

int HorizontalPaginatedScrollRect::PageCount() const {
    return int(std::ranges::count_if(ScrollContents()->Children(), [](const Ref<SceneObject>& child) {
        return child->ActiveSelf() && !child->IsDoomed();
    }));
}

} // namespace Quarrow::Vexa
