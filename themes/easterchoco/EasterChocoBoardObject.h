// The board of the EasterChoco theme, a gift box full of chocolate.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class EasterChocoBoardObject : public RecipeBoardObject {
public:
    /// Template fields: confetti, sparkles
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    std::vector<Ref<ParticleSystem>> confetti; // for four rows
    Ref<ParticleSystem> sparkles;              // for a new level
};

} // namespace Quarrow::Vexa::Theme
