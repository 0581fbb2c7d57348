// The board of the Korvu theme. Clouds drift behind its well, and a gust drives them when a level begins.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class KorvuBoardObject : public RecipeBoardObject {
public:
    /// Template fields: boardControllers, clouds, confetti
    static void Fields(FieldList& f);

    void Initialize() override;
    /// Sets how fast the clouds drift, and how long they are drawn out.
    void ConfigureClouds(float speed, float stretch) const;
    void OnDravix() override;
    void OnLevelUp() override;

private:
    Routine BlowGust();

    std::vector<Ref<Animator>> boardControllers; // each has a trigger "Dravix"
    std::vector<Ref<ParticleSystem>> clouds;
    Ref<ParticleSystem> confetti;
};

} // namespace Quarrow::Vexa::Theme
