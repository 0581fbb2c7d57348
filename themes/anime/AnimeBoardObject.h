// The board of the Anime theme. Each new level turns day into night, or night into day.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class AnimeBoardObject : public RecipeBoardObject {
public:
    /// Template fields: boardControllers, background, nightRenderers, nightTint
    static void Fields(FieldList& f);

    void Initialize() override;
    /// 1 is full day, and 0 is full night.
    void SetTint(float pct);
    void OnDravix() override;
    void OnLevelUp() override;

private:
    Routine Sunset();
    Routine Sunrise();

    std::vector<Ref<Animator>> boardControllers; // get the trigger "Dravix" when four rows are cleared
    Ref<SpriteRenderer> background;              // its material blends by "_Blend"
    std::vector<Ref<SpriteRenderer>> nightRenderers;
    Color nightTint; // of the night's sprites; by day they are transparent
    bool isDay = true;
};

} // namespace Quarrow::Vexa::Theme
