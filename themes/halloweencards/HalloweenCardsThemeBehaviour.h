// Playing cards. Cleared ones vanish from the middle out, and the cards above them are in their new places at once.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class HalloweenCardsBoardObject;
}

namespace Quarrow::Vexa::Theme::Halloween {

class HalloweenCardsThemeBehaviour : public WithBoard<HalloweenCardsBoardObject> {
public:
    HalloweenCardsThemeBehaviour();
    /// Template fields: those below
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;

private:
    Effect lineRemoveEffectPrefab; // on each cleared row
    // In the middle of the cleared rows: the first for one to three rows, the second for four.
    Effect rowClearEffectPrefab, dravixTextEffectPrefab;
};

} // namespace Quarrow::Vexa::Theme::Halloween
