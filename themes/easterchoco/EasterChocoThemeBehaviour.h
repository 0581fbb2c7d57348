// Iced chocolate. Cleared cells burst into crumbs at once, and the same crumbs fly when a battle wipes the board.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class EasterChocoBoardObject;
}

namespace Quarrow::Vexa::Theme::ShootingStar {

class EasterChocoThemeBehaviour : public WithBoard<EasterChocoBoardObject> {
public:
    EasterChocoThemeBehaviour();
    /// Template fields: minoBurstPrefab
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;

private:
    Effect minoBurstPrefab; // on each cell that is cleared or wiped away
};

} // namespace Quarrow::Vexa::Theme::ShootingStar
