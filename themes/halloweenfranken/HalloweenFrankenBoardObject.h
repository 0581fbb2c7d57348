// The board of the HalloweenFranken theme: a laboratory whose machines answer drops, new levels and four rows.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class HalloweenFrankenBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    std::vector<Ref<ParticleSystem>> dravixParticles, levelUpParticles, hardDropParticles;
    Ref<Animator> backgroundController; // gets the triggers "Dravix", "LevelUp" and "HardDrop"
};

} // namespace Quarrow::Vexa::Theme
