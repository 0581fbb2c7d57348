#include "themes/framework/recipe/DualSpriteThemeBehaviour.h"

#include "engine/DravixEngine.h"
#include "game/board/TetrominoObject.h"
#include "game/board/ViewSlots.h"
#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Vexa::Theme {

const Registered<DualSpriteThemeBehaviour> registeredDualSpriteThemeBehaviour;

void DualSpriteThemeBehaviour::UseAltSprites(bool value) {
    usesAltSprites = value;
    UpdateStyle();
}

void DualSpriteThemeBehaviour::UpdateStyle() {
    for (const Engine::Monomino* cell : Engine().GetBoardMonominos())
        ShowStyle(ViewOf(*cell));
    for (const Ref<MonominoObject>& view : tetrominoMonominos)
        ShowStyle(view);
}

void DualSpriteThemeBehaviour::ShowStyle(const Ref<MonominoObject>& view) const {
    if (const auto dual = view.As<DualSpriteMonominoObject>()) {
        dual->MainSprite()->SetEnabled(!usesAltSprites);
        dual->AltSprite()->SetEnabled(usesAltSprites);
    }
}

std::vector<Ref<SpriteRenderer>> DualSpriteThemeBehaviour::PaintedSprites(const Ref<MonominoObject>& view) const {
    const auto dual = view.As<DualSpriteMonominoObject>();
    if (!dual)
        return RecipeThemeBehaviour::PaintedSprites(view);
    if (paintsBothSprites)
        return {dual->MainSprite(), dual->AltSprite()};
    return {usesAltSprites ? dual->AltSprite() : dual->MainSprite()};
}

void DualSpriteThemeBehaviour::SpawnTetrominoHandler(Engine::Tetromino& tetromino) {
    RecipeThemeBehaviour::SpawnTetrominoHandler(tetromino);
    UpdateTetrominoHandler(tetromino);
}

void DualSpriteThemeBehaviour::UpdateTetrominoHandler(Engine::Tetromino& tetromino) {
    const Ref<TetrominoObject> piece = ViewOf(tetromino);
    tetrominoMonominos = piece ? piece->MonominoObjects() : std::vector<Ref<MonominoObject>>();
    for (const Ref<MonominoObject>& view : tetrominoMonominos) // it may come from the hold box, in an earlier look
        ShowStyle(view);
}

void DualSpriteThemeBehaviour::CreateMonominosHandler(float duration, Engine::CreateMonominoReason reason,
                                                      Engine::Monominos monominos) {
    for (const Engine::Monomino* cell : monominos)
        ShowStyle(ViewOf(*cell));
    paintsBothSprites = true;
    RecipeThemeBehaviour::CreateMonominosHandler(duration, reason, monominos);
    paintsBothSprites = false;
}

} // namespace Quarrow::Vexa::Theme
