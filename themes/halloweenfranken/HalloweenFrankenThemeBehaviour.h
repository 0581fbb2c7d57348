// Cleared cells vanish at once, the stack jumps into its new rows, and a battle empties the board without any show.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class HalloweenFrankenBoardObject;
}

namespace Quarrow::Vexa::Theme::HalloweenFranken {

class HalloweenFrankenThemeBehaviour : public WithBoard<HalloweenFrankenBoardObject> {
public:
    HalloweenFrankenThemeBehaviour();

protected:
    void ClearAllMonominosHandler(float duration, Engine::Monominos monominos) override;
};

} // namespace Quarrow::Vexa::Theme::HalloweenFranken
