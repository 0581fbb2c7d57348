// Cleared stones crumble at once, while the view punches in. Pieces drop without a trail; a light over their columns
// marks their way.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class NzDuskfernBoardObject;
}

namespace Quarrow::Vexa::Theme::NZ {

class NzDuskfernThemeBehaviour : public WithBoard<NzDuskfernBoardObject> {
public:
    NzDuskfernThemeBehaviour();
    /// Template fields: those below
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;

private:
    Curve moveDownBounceCurve;       // the way of the falling stack
    Effect minoDissolveEffectPrefab; // on each cleared cell, in the colour of its letter
    float punchZoomFactor = 0.05f, punchZoomDuration = 0.3f;
};

} // namespace Quarrow::Vexa::Theme::NZ
