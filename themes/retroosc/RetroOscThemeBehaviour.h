// A beam draws the cells: they blink when they lock, close to upright lines when they are cleared, and never slide.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class RetroOscBoardObject;
}

namespace Quarrow::Vexa::Theme::RetroLCD {

class RetroOscThemeBehaviour : public WithBoard<RetroOscBoardObject> {
public:
    RetroOscThemeBehaviour();
    /// Template fields: defaultMinoColor
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;

private:
    Color defaultMinoColor{0.33f, 0.33f, 0.33f, 1}; // of all cells at rest
};

} // namespace Quarrow::Vexa::Theme::RetroLCD
