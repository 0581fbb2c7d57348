/*
 * Switches cells of type DualSpriteMonominoObject between two looks by enabling one of their
 * sprites and disabling the other. UseAltSprites stores the choice in usesAltSprites, and
 * UpdateStyle then applies it to the board, the falling piece and the previews, and dresses the
 * themed parts to match. Cells that come later are matched to the same flag by the handlers for
 * spawned, updated and created pieces. PaintedSprites tells the base class which sprites a colour
 * step has to paint.
 */
#include "themes/framework/recipe/DualSpriteThemeBehaviour.h"

#include "engine/DravixEngine.h"
#include "game/board/TetrominoObject.h"
#include "game/board/ViewSlots.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/Scene.h"
#include "themes/framework/BoardObject.h"
#include "themes/framework/DravixThemeData.h"
#include "themes/framework/RenderAhead.h"

namespace Quarrow::Vexa::Theme {

const Registered<DualSpriteThemeBehaviour> registeredDualSpriteThemeBehaviour;

void DualSpriteThemeBehaviour::Fields(FieldList& f) {
    RecipeThemeBehaviour::Fields(f);
    f("altLook", &DualSpriteThemeBehaviour::altLook);
}

void DualSpriteThemeBehaviour::StartHandler(float duration) {
    RecipeThemeBehaviour::StartHandler(duration);
    if (altLook.empty())
        return;
    // Puts the second look on the board so that RenderAhead gets the board in that look too.
    // UpdateStyle then ends in DressParts, which dresses the scene's roots by the flag again.
    ThemedPart::Dress(BaseBoardObject()->Object(), altLook);
    RenderAhead(BaseBoardObject());
    UpdateStyle();
}

void DualSpriteThemeBehaviour::UseAltSprites(bool value) {
    usesAltSprites = value;
    UpdateStyle();
}

void DualSpriteThemeBehaviour::UpdateStyle() {
    for (const Engine::Monomino* cell : Engine().GetBoardMonominos())
        ShowStyle(ViewOf(*cell));
    for (const Ref<MonominoObject>& view : tetrominoMonominos)
        ShowStyle(view);
    ShowStyleOfPreviews();
    DressParts();
}

void DualSpriteThemeBehaviour::ShowStyleOfPreviews() const {
    for (const Ref<TetrominoObject>& piece : Root()->GetComponentsInChildren<TetrominoObject>(Inactive::Include))
        for (const Ref<MonominoObject>& view : piece->MonominoObjects())
            ShowStyle(view);
}

/// The rail's, and those of the playing screen over it.
void DualSpriteThemeBehaviour::DressParts() const {
    if (altLook.empty())
        return;
    for (const Ref<SceneObject>& root : Scene::Roots())
        ThemedPart::Dress(*root, usesAltSprites ? altLook : Data().Look());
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
    ShowStyleOfPreviews(); // by now the queue has its new one
}

void DualSpriteThemeBehaviour::UpdateTetrominoHandler(Engine::Tetromino& tetromino) {
    const Ref<TetrominoObject> piece = ViewOf(tetromino);
    // Kept so that UpdateStyle can reach the falling piece, which isn't among the board's
    // monominos. Without a view the list becomes empty, so no views of an earlier piece stay in
    // it.
    tetrominoMonominos = piece ? piece->MonominoObjects() : std::vector<Ref<MonominoObject>>();
    for (const Ref<MonominoObject>& view : tetrominoMonominos) // it may come from the hold box, in an earlier look
        ShowStyle(view);
}

void DualSpriteThemeBehaviour::CreateMonominosHandler(float duration, Engine::CreateMonominoReason reason,
                                                      Engine::Monominos monominos) {
    for (const Engine::Monomino* cell : monominos)
        ShowStyle(ViewOf(*cell));
    // Paint takes its list of sprites when the garbage steps are played, not when they draw. The
    // flag is therefore needed only during this call, and colour steps with a wait still paint
    // both sprites after it is false again.
    paintsBothSprites = true;
    RecipeThemeBehaviour::CreateMonominosHandler(duration, reason, monominos);
    paintsBothSprites = false;
}

} // namespace Quarrow::Vexa::Theme
