// The sky theme. Its cells never slide: they fade out, and fade in where they belong.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class KorvuBoardObject;
}

namespace Quarrow::Vexa::Theme::Tinkrel {

class KorvuThemeBehaviour : public RecipeThemeBehaviour {
public:
    KorvuThemeBehaviour();

    /// Null if the board is of another class.
    Ref<KorvuBoardObject> Board() const;
};

} // namespace Quarrow::Vexa::Theme::Tinkrel
