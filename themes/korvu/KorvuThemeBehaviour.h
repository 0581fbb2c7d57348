// The sky theme. Its cells never slide: they fade out, and fade in where they belong.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class KorvuBoardObject;
}

namespace Quarrow::Vexa::Theme::Tinkrel {

class KorvuThemeBehaviour : public WithBoard<KorvuBoardObject> {
public:
    KorvuThemeBehaviour();
};

} // namespace Quarrow::Vexa::Theme::Tinkrel
