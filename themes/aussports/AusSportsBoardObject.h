// The board of the AusSports theme. For four rows the stands throw confetti, and all players run.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class AusSportsBoardObject : public RecipeBoardObject {
public:
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    Ref<ParticleSystem> levelUpEffect, confetti;
    Ref<AnimationPlayer> dravixGraphics;
    std::vector<Ref<AnimationPlayer>> playerDots;
};

} // namespace Quarrow::Vexa::Theme
