// The component on the root of a theme's board template.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class WorldText;
}

namespace Quarrow::Vexa::Theme {

class BoardObject : public Component {};

/// A board that shows the level.
class SharedBoardObject : public BoardObject {
public:
    /// Template fields: levelLabel
    static void Fields(FieldList& f);

    virtual void SetLevel(int level);
    void HideLevel();

protected:
    const Ref<WorldText>& LevelLabel() const { return levelLabel; }

private:
    Ref<WorldText> levelLabel;
};

} // namespace Quarrow::Vexa::Theme
