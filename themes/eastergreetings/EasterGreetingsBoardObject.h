// The board of the EasterGreetings theme: a greeting card. The gold in its paper glitters, and shines for four rows.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class EasterGreetingsBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;
    void OnLevelUp() override;

    void IterateTintColor();

private:
    void Update() override;

    Ref<SpriteRenderer> background;          // its material has a texture "_Detail" and a number "_Glow"
    float backgroundAnimationSpeed = 0;      // the seconds for which the detail stays where it is
    Curve backgroundGlowCurve;               // for four rows
    std::vector<Color> backgroundTintColors; // at least one; each level takes the next, round and round
    std::size_t currentTintIndex = 0;

    bool isInitialized = false;
    float time = 0; // since the detail has moved
};

} // namespace Quarrow::Vexa::Theme
