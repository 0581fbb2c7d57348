// Mossy river stones. They fade in as they lock and when they come as garbage, and fade out when they are cleared.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class NzNatureBoardObject;
}

namespace Quarrow::Vexa::Theme::NZ {

class NzNatureThemeBehaviour : public WithBoard<NzNatureBoardObject> {
public:
    NzNatureThemeBehaviour();
};

} // namespace Quarrow::Vexa::Theme::NZ
