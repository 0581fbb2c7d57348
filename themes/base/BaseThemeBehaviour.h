// The reference theme. Cleared rows light up and close, four of them as one. The camera doesn't bounce at drops.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class VantorBaseBoardObject;
}

namespace Quarrow::Vexa::Theme::Base {

class BaseThemeBehaviour : public WithBoard<VantorBaseBoardObject> {
public:
    BaseThemeBehaviour();
};

} // namespace Quarrow::Vexa::Theme::Base
