// The outback. Cleared cells go up in dust, and four rows turn day into night or night into day: the scenery, the rail,
// and the cells, which have a sprite for each.
#pragma once

#include "themes/framework/recipe/DualSpriteThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class AusNatureBoardObject;
}

namespace Quarrow::Vexa::Theme::Aus {

class AusNatureThemeBehaviour : public WithBoard<AusNatureBoardObject, DualSpriteThemeBehaviour> {
public:
    AusNatureThemeBehaviour();
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;
    void ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines, Action finishCallback) override;

private:
    void MinoSwap();

    Effect minoFlashPrefab; // on each cell that is cleared or wiped
    Effect landingPrefab;   // on each cell that locks
    Color iTrailColor, jTrailColor, lTrailColor, oTrailColor, sTrailColor, tTrailColor, zTrailColor;
};

} // namespace Quarrow::Vexa::Theme::Aus
