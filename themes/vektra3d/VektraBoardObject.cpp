/*
 * Gives the parts of the board one common tint and lets particles follow the ghost. An index into
 * the list of tints is the shared state: a reset or a new level changes it, and ChangeTint then
 * has to carry the colour to each part. Cleared rows and a dravix set off effects on the trail and
 * the grid before the base class reacts.
 */
#include "themes/vektra3d/VektraBoardObject.h"

#include "app/core/AppManager.h"
#include "game/input/GestureController.h"
#include "game/input/SwipeGestureControl.h"
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/effects/LightTrailController.h"
#include "themes/vektra3d/GridVertexPaint.h"

namespace Quarrow::Vexa::Theme {

const Registered<VektraBoardObject> registeredVektraBoardObject;

void VektraBoardObject::Fields(FieldList& f) {
    using Self = VektraBoardObject;
    RecipeBoardObject::Fields(f);
    f("boardTintColors", &Self::boardTintColors)("grid", &Self::grid)("backgroundSprite", &Self::backgroundSprite);
    f("boardSprites", &Self::boardSprites)("ghostParticles", &Self::ghostParticles);
    f("trailController", &Self::trailController);
}

void VektraBoardObject::Initialize() {
    if (const Ref<GestureController>& gestures = App().GestureController()) // a film has none
        grid->SetEngine(gestures->GestureControl().As<SwipeGestureControl>());
    ResetTint();
    RecipeBoardObject::Initialize();
}

void VektraBoardObject::ResetTint() {
    currentTintIndex = 0;
    ChangeTint(CurrentTint());
}

void VektraBoardObject::IterateTintColor() {
    // Three tints give the indices 0, 1, 2 and 0 again. The list must not be empty, since the
    // remainder by zero is undefined.
    currentTintIndex = (currentTintIndex + 1) % boardTintColors.size();
}

void VektraBoardObject::ChangeTint(Color tint) {
    // The tint goes into the material because GridVertexPaint rewrites the vertex colours in each
    // frame, where it would be lost.
    grid->Object().GetComponent<MeshRenderer>()->OwnMaterial().Set("_Color", tint);
    backgroundSprite->color = tint;
    for (const Ref<SpriteRenderer>& sprite : boardSprites)
        sprite->color = tint;
    for (const Ref<ParticleSystem>& effect : ghostParticles)
        effect->SetStartColor(tint);
    trailController->ChangeTrailColor(tint);
}

void VektraBoardObject::OnLevelUp() {
    IterateTintColor();
    ChangeTint(CurrentTint());
    RecipeBoardObject::OnLevelUp();
}

void VektraBoardObject::OnClearLines(int rows) {
    trailController->BurstStart(rows);
    RecipeBoardObject::OnClearLines(rows);
}

void VektraBoardObject::OnDravix() {
    grid->StartHighlight();
    RecipeBoardObject::OnDravix();
}

void VektraBoardObject::LateUpdate() {
    const GridVertexPaint::Points& ghost = grid->GhostMinoPoints();
    // Each particle system takes one cell of the ghost. Those left over stop emitting, and without
    // a ghost that is all of them.
    for (std::size_t i = 0; i < ghostParticles.size(); ++i) {
        ghostParticles[i]->emitting = i < ghost.size();
        if (i < ghost.size())
            ghostParticles[i]->Object().SetLocalPosition({ghost[i].x, ghost[i].y, 0});
    }
}

} // namespace Quarrow::Vexa::Theme
