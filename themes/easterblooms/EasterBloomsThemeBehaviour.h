// Cleared cells shrink away, and the stack falls along two curves: one for its way, and one for the size of its cells.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class EasterBloomsBoardObject;
}

namespace Quarrow::Vexa::Theme::RetroLCD {

class EasterBloomsThemeBehaviour : public WithBoard<EasterBloomsBoardObject> {
public:
    EasterBloomsThemeBehaviour();
    /// Template fields: those below
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;
    void EndHandler(float duration) override;

private:
    // Over the progress of a collapse; only their values between 0 and 1 count.
    Curve moveDownScaleCurve;     // the scale of the falling cells
    Curve moveDownTranslateCurve; // the share of the way that they have covered
};

} // namespace Quarrow::Vexa::Theme::RetroLCD
