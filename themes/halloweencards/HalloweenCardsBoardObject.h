// The board of the HalloweenCards theme. The well is the back of a card, which shines at a new level, when the stage
// behind it also changes its colour.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class HalloweenCardsBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    Ref<SpriteRenderer> background;
    std::vector<Color> backgroundTintColors; // one for each level, round and round
    Ref<Animator> boardController;           // gets the trigger "Dravix" for four rows
    Ref<SpriteRenderer> boardCard;           // its material has the number "_LevelShineProgress"
    Curve shineCurve;                        // how that number changes at a new level
};

} // namespace Quarrow::Vexa::Theme
