// The board of the NzAuckland theme. At a new level a light runs over its water, and four rows set off fireworks.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class NzAucklandBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    /// Its material shows the water through the texture "_MaskTex", which the curve moves sideways.
    Ref<SpriteRenderer> waterShine;
    Curve waterShineAnim;
    Ref<ParticleSystem> waterSparkleEffect;
    std::vector<Ref<ParticleSystem>> fireworkEffects;
};

} // namespace Quarrow::Vexa::Theme
