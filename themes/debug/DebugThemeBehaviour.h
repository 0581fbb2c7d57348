// A bare theme for development, which no catalogue lists. It only spins and grows its board at the start.
#pragma once

#include "themes/framework/BoardObject.h"
#include "themes/framework/SharedThemeBehaviour.h"

namespace Quarrow::Vexa::Theme::Debug {

class DebugBoardObject : public BoardObject {
public:
    static void Fields(FieldList& f);

    /// The object that holds everything that is visible of the board.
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
