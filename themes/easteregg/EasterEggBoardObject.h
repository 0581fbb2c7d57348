// The board of the EasterEgg theme. Animals live on its meadow, and take part in the game.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class EasterEggBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    Ref<Animator> backgroundChicks; // get the trigger "Dravix" for four rows
    // These get the trigger "LevelUp".
    Ref<Animator> backgroundBunnies, foregroundAnimals;
    std::vector<Ref<Animator>> backgroundBirds;
    Ref<Animator> basket;       // gets the trigger "HardDrop"
    Ref<ParticleSystem> leaves; // for four rows
};

} // namespace Quarrow::Vexa::Theme
