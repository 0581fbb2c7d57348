// Ink on paper. Cleared cells turn white until they are gone, and each cleared row has an effect of its own, even when
// four go at once.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class MinimalBoardObject;
}

namespace Quarrow::Vexa::Theme::ShootingStar {

class MinimalThemeBehaviour : public RecipeThemeBehaviour {
public:
    MinimalThemeBehaviour();

    /// Null if the board is of another class.
    Ref<MinimalBoardObject> Board() const;
};

} // namespace Quarrow::Vexa::Theme::ShootingStar
