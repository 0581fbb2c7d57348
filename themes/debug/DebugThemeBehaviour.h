// A bare theme for development, in no catalogue: its board unwinds and grows at the start, and nothing else happens.
#pragma once

#include "themes/framework/BoardObject.h"
#include "themes/framework/SharedThemeBehaviour.h"

namespace Quarrow::Vexa::Theme::Debug {

class DebugBoardObject : public BoardObject {
public:
    static void Fields(FieldList& f);

    /// Carries all that is seen of the board.
    const Ref<SceneObject>& Pivot() const { return pivot; }

private:
    Ref<SceneObject> pivot;
};

class DebugThemeBehaviour : public SharedThemeBehaviour {
public:
    Ref<DebugBoardObject> DebugBoard() const { return BaseBoardObject().As<DebugBoardObject>(); }

protected:
    void StartHandler(float duration) override;
};

} // namespace Quarrow::Vexa::Theme::Debug
