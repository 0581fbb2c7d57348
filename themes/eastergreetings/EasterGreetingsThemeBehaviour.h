// Paper cards. Cleared ones fold away, and the stack doesn't slide into the gap: after a moment it is there.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class EasterGreetingsBoardObject;
}

namespace Quarrow::Vexa::Theme::NZ {

class EasterGreetingsThemeBehaviour : public WithBoard<EasterGreetingsBoardObject> {
public:
    EasterGreetingsThemeBehaviour();
    /// Template fields: those below
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;

private:
    Effect minoRemoveEffectPrefab; // on each cleared cell
};

} // namespace Quarrow::Vexa::Theme::NZ
