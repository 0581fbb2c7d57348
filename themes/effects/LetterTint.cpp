/*
 * Colours a sprite once each time its object gets a new parent, by the letter of the piece found
 * above it.
 */
#include "themes/effects/LetterTint.h"

#include "engine/Tetromino.h"
#include "game/board/TetrominoObject.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

const Registered<LetterTint> registeredLetterTint;

void LetterTint::Fields(FieldList& f) {
    f("colors", &LetterTint::colors);
}

void LetterTint::OnParentChanged() {
    const Ref<TetrominoObject> piece = Object().GetComponentInParents<TetrominoObject>();
    if (!piece || !piece->Tetromino())
        return;
    // A letter beyond the list leaves the sprite's colour alone, as does a parent without a piece.
    if (const auto letter = std::size_t(piece->Tetromino()->Letter()); letter < colors.size())
        Object().GetComponent<SpriteRenderer>()->color = colors[letter];
}

} // namespace Quarrow::Vexa::Theme
