// For themes with two looks, such as day and night, whose cells are DualSpriteMonominoObjects. Each cell shows the main
// sprite in the first look, and the alternate sprite in the second.
#pragma once

#include "themes/framework/ThemeLook.h"
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {

class DualSpriteThemeBehaviour : public RecipeThemeBehaviour {
public:
    /// Template fields: altLook
    static void Fields(FieldList& f);

    bool UsesAltSprites() const { return usesAltSprites; }
    /// Changes the look of all cells on the board, of the falling piece and the previews, and of those to come.
    void UseAltSprites(bool value);

protected:
    void StartHandler(float duration) override;
    void SpawnTetrominoHandler(Engine::Tetromino& tetromino) override;
    void UpdateTetrominoHandler(Engine::Tetromino& tetromino) override;
    void CreateMonominosHandler(float duration, Engine::CreateMonominoReason reason,
                                Engine::Monominos monominos) override;

    /// Shows each cell in the present look. Overrides may change the look of the board too.
    virtual void UpdateStyle();
    void ShowStyle(const Ref<MonominoObject>& view) const;
    /// Both sprites of created cells, so that a change of the look doesn't end their flash, and else the one that is
    /// shown.
    std::vector<Ref<SpriteRenderer>> PaintedSprites(const Ref<MonominoObject>& view) const override;

private:
    void ShowStyleOfPreviews() const;
    void DressParts() const;

    std::vector<ThemeLook> altLook; // replaces the theme's own look in the second look
    std::vector<Ref<MonominoObject>> tetrominoMonominos;
    bool usesAltSprites = false, paintsBothSprites = false;
};

} // namespace Quarrow::Vexa::Theme
