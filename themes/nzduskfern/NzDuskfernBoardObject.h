// The board of the NzDuskfern theme: a dusk whose colour changes with the level, a fern that takes light, and a ball of
// light that rolls through when four rows are cleared.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class NzDuskfernBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;

private:
    /// Sets the green channel of the board sprite, whose material takes it for light.
    ValueRun Light(const Curve& curve) const;
    ValueRun Backdrop(std::string property, const Curve& curve) const;

    Ref<SpriteRenderer> backgroundSprite;  // its material has the numbers "_PulseOffset" and "_FlashBoost"
    float backgroundRingDuration = 1;      // of the ring at a new level, and of the flash at cleared rows
    float backgroundLineClearBoost = 0.5f; // the flash begins with this
    Ref<SpriteRenderer> boardSprite;
    std::vector<Color> levelUpTints;       // of the background; each level takes the next
    Curve boardGlowCurve, boardFlashCurve; // from 0 to 1, over seconds: for four rows, and for a hard drop
    Ref<Animator> dravixBall;              // gets the trigger "Dravix" for four rows
};

} // namespace Quarrow::Vexa::Theme
