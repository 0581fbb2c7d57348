// The board of the RetroOsc theme. Its screen and its case flash when a piece is dropped, and at a new level.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class RetroOscBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;
    /// Doesn't flash while another flash runs.
    void OnHardDrop() override;
    /// Flashes in place of any other flash.
    void OnLevelUp() override;

private:
    Routine DoFlash(bool isLevelUp);
    void LightCase(float alpha) const;

    Color glowColor;
    std::vector<Ref<SpriteRenderer>> caseSprites;
    Ref<SpriteRenderer> screen; // white at rest
    // A flash lasts as long as its curve. With a value of 0 the screen is white and the case glows, with 1 the screen
    // is black and the case is dark.
    Curve hardDropFlashCurve, levelUpFlashCurve;
    Ref<ParticleSystem> screenHighlight; // for four rows

    RoutineHandle hardDropFlash, levelUpDropFlash;
};

} // namespace Quarrow::Vexa::Theme
