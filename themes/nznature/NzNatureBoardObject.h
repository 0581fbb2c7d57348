// The board of the NzNature theme. Four rows startle its kiwis, and its trees shed leaves at a new level.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class NzNatureBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    std::vector<Ref<Animator>> kiwis; // get the trigger "Dravix" for four rows
    Ref<ParticleSystem> leaves;       // for a new level
    Ref<Animator> trees;              // gets the trigger "LevelUp"
};

} // namespace Quarrow::Vexa::Theme
