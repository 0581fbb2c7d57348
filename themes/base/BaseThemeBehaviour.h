// The reference theme: cleared rows light up and close, four of them as one, and the camera keeps still for drops.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class VantorBaseBoardObject;
}

namespace Quarrow::Vexa::Theme::Base {

class BaseThemeBehaviour : public RecipeThemeBehaviour {
public:
    BaseThemeBehaviour();

    /// None when the board is of another kind.
    Ref<VantorBaseBoardObject> Board() const;
};

} // namespace Quarrow::Vexa::Theme::Base
