// Boats in a harbour. Cleared cells turn white and are squashed flat onto their rows.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class NzAucklandBoardObject;
}

namespace Quarrow::Vexa::Theme::NZ {

class NzAucklandThemeBehaviour : public WithBoard<NzAucklandBoardObject> {
public:
    NzAucklandThemeBehaviour();
};

} // namespace Quarrow::Vexa::Theme::NZ
