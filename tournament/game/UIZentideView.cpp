#include "tournament/game/UIZentideView.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<UIZentideView> registeredUIZentideView;

void UIZentideView::Fields(FieldList& f) {
    UIGameplayView::Fields(f);
}

} // namespace Quarrow::Vexa
