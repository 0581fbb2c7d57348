/*
 * Drives the speed of the background meteors and the alpha of a highlight along curves. Hyperspeed
 * and Wave describe these runs as values, which Initialize hands to the reactions for four rows
 * and a new level. SetMeteorSpeed writes through the same description, so that both reach the same
 * meteors.
 */
#include "themes/base/VantorBaseBoardObject.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<VantorBaseBoardObject> registeredVantorBaseBoardObject;

void VantorBaseBoardObject::Fields(FieldList& f) {
    using Self = VantorBaseBoardObject;
    RecipeBoardObject::Fields(f);
    f("backgroundMeteors", &Self::backgroundMeteors)("backgroundMeteorBurst", &Self::backgroundMeteorBurst);
    f("meteorSpeedCurve", &Self::meteorSpeedCurve)("waveHighlight", &Self::waveHighlight);
    f("waveHighlightCurve", &Self::waveHighlightCurve)("waveBurst", &Self::waveBurst);
}

void VantorBaseBoardObject::Initialize() {
    // The reaction sets the speed only once four rows are cleared, so the meteors need the curve's
    // value at 0 from the start.
    SetMeteorSpeed(meteorSpeedCurve(0));
    AddReaction({.on = {BoardEvent::FourRows}, .play = {backgroundMeteorBurst}, .runs = {Hyperspeed()}});
    AddReaction({.on = {BoardEvent::LevelUp}, .play = {waveBurst}, .runs = {Wave()}});
    RecipeBoardObject::Initialize();
}

void VantorBaseBoardObject::SetMeteorSpeed(float speed) {
    Hyperspeed().Write(speed);
}

// Built anew at each call from the present fields, so the template must have filled the curve and
// the meteors before.
ValueRun VantorBaseBoardObject::Hyperspeed() const {
    ValueRun run;
    run.curve = meteorSpeedCurve;
    run.sets = RunTarget::Speed;
    run.effects = backgroundMeteors;
    return run;
}

ValueRun VantorBaseBoardObject::Wave() const {
    ValueRun run;
    run.curve = waveHighlightCurve;
    run.sets = RunTarget::Alpha;
    run.sprites = {waveHighlight};
    run.showsSprites = true;
    return run;
}

} // namespace Quarrow::Vexa::Theme
