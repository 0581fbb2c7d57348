/*
 * Passes each event of the board to the reactions that list it, in their order in the list.
 */
#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

const Registered<RecipeBoardObject> registeredRecipeBoardObject;

void RecipeBoardObject::Fields(FieldList& f) {
    SharedBoardObject::Fields(f);
    f("reaction", &RecipeBoardObject::reactions);
}

void RecipeBoardObject::Initialize() {
    for (const BoardReaction& reaction : reactions)
        reaction.Rest();
    React(BoardEvent::Start);
}

// Two rows raise RowsCleared and FewRows, both with 2; four raise RowsCleared with 4, and then
// FourRows through OnDravix.
void RecipeBoardObject::OnClearLines(int rows) {
    React(BoardEvent::RowsCleared, rows);
    if (rows > 3)
        OnDravix();
    else
        React(BoardEvent::FewRows, rows);
}

void RecipeBoardObject::React(BoardEvent event, int rows) {
    for (BoardReaction& reaction : reactions)
        if (std::ranges::count(reaction.on, event) > 0)
            reaction.Perform(*this, rows);
}

} // namespace Quarrow::Vexa::Theme
