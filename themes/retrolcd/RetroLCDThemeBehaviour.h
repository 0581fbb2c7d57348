// Segments of a liquid-crystal screen. They never slide: they go out, and come on again where they belong. Four rows
// put out all cells for a moment, and a word lights up in their place.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class RetroLCDBoardObject;
}

namespace Quarrow::Vexa::Theme::RetroLCD {

class RetroLCDThemeBehaviour : public WithBoard<RetroLCDBoardObject> {
public:
    RetroLCDThemeBehaviour();
    /// Template fields: those below
    static void Fields(FieldList& f);

protected:
    void ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines, Action finishCallback) override;
    void HardDropTetrominoHandler(float duration, Engine::Tetromino& tetromino, Point2Int startPoint,
                                  Point2Int dropPoint, bool createsFullLines) override;
    void UpdateTetrominoHandler(Engine::Tetromino& tetromino) override;
    void LateUpdate() override;

private:
    void DoBoardFlash();
    /// The cells are as faint as the word is clear.
    void UpdateMinoAlpha() const;
    void UpdateAlpha(const Ref<MonominoObject>& view) const;

    float dravixFlashDuration = 0;
    Curve dravixFlashCurve; // from 0 to 1 and back; how far the word has replaced the cells

    Runtime::Tween flash;
    std::vector<Ref<MonominoObject>> tetrominoMonominos; // those of the falling piece
};

} // namespace Quarrow::Vexa::Theme::RetroLCD
