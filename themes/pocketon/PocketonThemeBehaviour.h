// A sheet of stickers, printed in few inks. Four rows turn it all to full colour for a while.
#pragma once

#include "themes/framework/recipe/DualSpriteThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class PocketonBoardObject;
}

namespace Quarrow::Vexa::Theme::Pocketon {

class PocketonThemeBehaviour : public WithBoard<PocketonBoardObject, DualSpriteThemeBehaviour> {
public:
    PocketonThemeBehaviour();
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;
    void ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines, Action finishCallback) override;
    void UpdateStyle() override;

private:
    void DoColorFlash();

    float lockFlashDuration = 0;
    Curve lockFlashCurve; // from 0 to 1; how far each cell goes from its own colour to the flash

    bool isFlashing = false;
};

} // namespace Quarrow::Vexa::Theme::Pocketon
