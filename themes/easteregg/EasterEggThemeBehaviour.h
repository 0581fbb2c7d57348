// Painted eggs. Cleared cells burst in the colours of their letters, and the stack falls with a bounce.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class EasterEggBoardObject;
}

namespace Quarrow::Vexa::Theme::NZ {

class EasterEggThemeBehaviour : public WithBoard<EasterEggBoardObject> {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;

private:
    Curve moveDownBounceCurve; // the way of the falling stack
    Effect minoBurstPrefab;    // on each cleared cell
};

} // namespace Quarrow::Vexa::Theme::NZ
