// The lights of cleared cells go out. The stack above them doesn't fall: it goes out too, and comes on again below.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class AusSydneyBoardObject;
}

namespace Quarrow::Vexa::Theme::Aus {

class AusSydneyThemeBehaviour : public WithBoard<AusSydneyBoardObject> {
public:
    AusSydneyThemeBehaviour();
    /// Template fields: lineClearFadeColor
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;

private:
    Color lineClearFadeColor{1, 1, 1, 0}; // what cleared cells fade to
};

} // namespace Quarrow::Vexa::Theme::Aus
