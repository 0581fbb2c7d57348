// The board of the Vektra3d theme. All its neon shares a tint, which changes with every level. Its grid glows around
// the pieces, and lights race along it when rows are cleared.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class GridVertexPaint;
class LightTrailController;

class VektraBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    void Initialize() override;
    void OnClearLines(int rows) override;
    void OnDravix() override;
    void OnLevelUp() override;

    void ResetTint();
    void IterateTintColor();
    void ChangeTint(Color tint);

    GridVertexPaint& Grid() const { return *grid; }
    Color CurrentTint() const { return boardTintColors[currentTintIndex]; }

private:
    void LateUpdate() override;

    std::vector<Color> boardTintColors; // at least one
    Ref<GridVertexPaint> grid;          // its material is tinted
    Ref<SpriteRenderer> backgroundSprite;
    std::vector<Ref<SpriteRenderer>> boardSprites;
    std::vector<Ref<ParticleSystem>> ghostParticles; // one for each cell of the ghost, which they follow
    Ref<LightTrailController> trailController;

    std::size_t currentTintIndex = 0;
};

} // namespace Quarrow::Vexa::Theme
