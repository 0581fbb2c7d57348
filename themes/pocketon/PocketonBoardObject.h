// The board of the Pocketon theme. It has two styles, retro and colour, and a background pattern for each level.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class PocketonBoardObject : public RecipeBoardObject {
public:
    static void Fields(FieldList& f);

    void Initialize() override;
    void UpdateBoardStyle(bool useColorSprites);
    /// Shows the next pattern, and after the last one the first again.
    void UpdateBackground();
    void OnLevelUp() override;
    /// Plays the screen flash, which is eaten away.
    void ColorIntro();

    bool UseColor() const { return useColor; }
    const Curve& StyleSwapCurve() const { return styleSwapCurve; }
    float StyleSwapDuration() const { return styleSwapDuration; }

private:
    float styleSwapIntroDuration = 0.6f; // of the screen flash
    float styleSwapDuration = 8;
    Curve styleSwapCurve; // from 0 to 1; the board is in colour while this is above 0.5
    Ref<SpriteRenderer> screenFlash;
    Ref<SceneObject> retroBackground, colorBackground;
    std::vector<Ref<SpriteRenderer>> backgroundPattern; // one of them is shown
    Ref<ParticleSystem> fireworks;                      // for four rows
    Color retroLevelTextColor, colorLevelTextColor;

    bool useColor = false;
    std::size_t backgroundIndex = 0; // of the pattern to show next
    ValueRun colorIntro;
};

} // namespace Quarrow::Vexa::Theme
