// The board of the AusSydney theme. Pixels float up from it whenever rows are cleared, and at a new level.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa {
class AusSydneySpotlights;
}

namespace Quarrow::Vexa::Theme {

class AusSydneyBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    Ref<Animator> dravixAnimGroup;          // gets the trigger "Dravix" for four rows
    Ref<ParticleSystem> dravixLightStreaks; // for four rows
    Ref<Animator> levelUpAnimGroup;         // gets the trigger "LevelUp"
    Ref<AusSydneySpotlights> spotlights;
    Ref<ParticleSystem> floatingPixels;
    int pixelsLevelUpAmount = 33, pixelsRowClearAmount = 12; // the latter for each row
};

} // namespace Quarrow::Vexa::Theme
