/*
 * At each late update, copies the colour for the current piece's letter to the sprites of all
 * cells of the TetrominoObject on the same object.
 */
#include "themes/effects/GhostTint.h"

#include "engine/Tetromino.h"
#include "game/board/TetrominoObject.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

const Registered<GhostTint> registeredGhostTint;

void GhostTint::Fields(FieldList& f) {
    f("colors", &GhostTint::colors);
}

void GhostTint::LateUpdate() {
    const TetrominoObject& ghost = *Object().GetComponent<TetrominoObject>();
    // Without a piece there is no letter, and the cells keep their last colour.
    if (!ghost.Tetromino())
        return;
    const auto letter = std::size_t(ghost.Tetromino()->Letter());
    // A letter beyond the list gets a default Color.
    for (const Ref<MonominoObject>& cell : ghost.MonominoObjects())
        cell->Object().GetComponent<SpriteRenderer>()->color = letter < colors.size() ? colors[letter] : Color();
}

} // namespace Quarrow::Vexa::Theme
