// Ink on paper. Cleared cells turn white until they are gone, and each cleared row has an effect of its own, even when
// four go at once.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class MinimalBoardObject;
}

namespace Quarrow::Vexa::Theme::ShootingStar {

class MinimalThemeBehaviour : public WithBoard<MinimalBoardObject> {
public:
    MinimalThemeBehaviour();
};

} // namespace Quarrow::Vexa::Theme::ShootingStar
