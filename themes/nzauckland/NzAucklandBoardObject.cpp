/*
 * Builds the run that slides the water's mask, and ties it and the particle effects to board
 * events. The fields from the template must be filled before Initialize, which copies the curve
 * and the effects into the reactions.
 */
#include "themes/nzauckland/NzAucklandBoardObject.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<NzAucklandBoardObject> registeredNzAucklandBoardObject;

void NzAucklandBoardObject::Fields(FieldList& f) {
    using Self = NzAucklandBoardObject;
    RecipeBoardObject::Fields(f);
    f("waterShine", &Self::waterShine)("waterShineAnim", &Self::waterShineAnim);
    f("waterSparkleEffect", &Self::waterSparkleEffect)("fireworkEffects", &Self::fireworkEffects);
}

void NzAucklandBoardObject::Initialize() {
    constexpr float restingOffset = 0.8f;
    const ValueRun shine{.curve = waterShineAnim,
                         .rest = restingOffset,
                         .sets = RunTarget::Scroll,
                         .property = "_MaskTex",
                         .sprites = {waterShine},
                         .showsSprites = true};
    // Puts the mask at its resting place now. Otherwise the material would keep its own offset
    // until the first new level.
    shine.Write(restingOffset);
    // The reaction gets a copy of the run, so the local one may go out of scope.
    AddReaction({.on = {BoardEvent::LevelUp}, .play = {waterSparkleEffect}, .runs = {shine}});
    AddReaction({.on = {BoardEvent::FourRows}, .play = fireworkEffects});
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
