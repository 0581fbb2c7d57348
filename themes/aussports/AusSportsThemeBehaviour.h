// Cleared cells leave at once, and bounce out as balls in the colours of their letters. The stack falls with a bounce.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

#include <deque>

namespace Quarrow::Vexa::Theme {
class AusSportsBoardObject;
}

namespace Quarrow::Vexa::Theme::Aus {

class AusSportsThemeBehaviour : public WithBoard<AusSportsBoardObject> {
public:
    AusSportsThemeBehaviour();
    /// Template fields: those below up to punchZoomDuration
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;
    void EndHandler(float duration) override;
    void ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines, Action finishCallback) override;

private:
    void GiveBackOldestBalls();

    Effect minoBouncePrefab; // must not return to its pool by itself
    Color iColor, jColor, lColor, oColor, sColor, tColor, zColor, gColor;
    Curve moveDownBounceCurve; // the way of the falling stack
    float punchZoomFactor = 0.05f, punchZoomDuration = 0.3f;

    std::deque<std::vector<Effect>> balls; // of each clear, until they are back in their pool
};

} // namespace Quarrow::Vexa::Theme::Aus
