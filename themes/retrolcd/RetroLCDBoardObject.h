// The board of the RetroLCD theme: a toy console with a lamp, faces that cheer, and a liquid-crystal screen.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

#include <set>

namespace Quarrow::Vexa::Theme {

class RetroLCDBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;
    using RecipeBoardObject::OnHardDrop;
    /// Plays the trails of the columns in which a piece has landed.
    void OnHardDrop(const std::set<int>& columns) const;

    const Ref<SpriteRenderer>& DravixText() const { return dravixText; }

private:
    Ref<SpriteRenderer> console;
    std::vector<Color> consoleTint; // for each level, round and round
    Ref<SpriteRenderer> screenFlash;
    float flashDuration = 0.6f;
    Ref<Animator> powerLight; // gets the triggers "HardDrop", "LevelUp" and "Dravix"
    Ref<Animator> emojis;     // gets the triggers "ClearLine" and "Dravix"
    std::vector<Ref<ParticleSystem>> upwardTrails, downwardTrails; // one for each column
    float dravixWaveInterval = 0.1f; // the first step of the opening wave, in seconds; each step takes one more of it
    Ref<SpriteRenderer> dravixText;
};

} // namespace Quarrow::Vexa::Theme
