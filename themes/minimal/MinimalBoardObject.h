// The board of the Minimal theme. Its meteors are lines that fall through the well.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class MinimalBoardObject : public RecipeBoardObject {
public:
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    Ref<ParticleSystem> meteors;      // for one to three rows
    Ref<ParticleSystem> meteorsBurst; // for four
    Ref<ParticleSystem> levelUp;
};

} // namespace Quarrow::Vexa::Theme
