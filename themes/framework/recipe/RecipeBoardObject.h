// A board that does what its list of reactions says. A board that needs more derives from it and overrides an event.
#pragma once

#include "themes/framework/BoardObject.h"
#include "themes/framework/recipe/BoardReaction.h"

namespace Quarrow::Vexa::Theme {

class RecipeBoardObject : public SharedBoardObject {
public:
    /// Template fields: any number of reaction elements
    static void Fields(FieldList& f);

    /// Called once, when the theme starts.
    virtual void Initialize();
    virtual void OnClearLines(int rows);
    /// Called by OnClearLines for four rows.
    virtual void OnDravix() { React(BoardEvent::FourRows, 4); }
    virtual void OnHardDrop() { React(BoardEvent::HardDrop); }
    virtual void OnLevelUp() { React(BoardEvent::LevelUp); }
    virtual void OnSpawn() { React(BoardEvent::Spawn); }
    virtual void OnWipe() { React(BoardEvent::Wipe); }

protected:
    /// Must be called before Initialize.
    void AddReaction(BoardReaction reaction) { reactions.push_back(std::move(reaction)); }

private:
    void React(BoardEvent event, int rows = 0);

    std::vector<BoardReaction> reactions;
};

} // namespace Quarrow::Vexa::Theme
