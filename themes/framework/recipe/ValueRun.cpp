/*
 * Start launches a routine on the owner that samples the curve once a frame, scales the value and
 * passes it to Write, which puts it on the sprites or effects. As the routine ends, it writes a
 * resting value and hides the sprites if the run shows them. Finish rejects a run that has no
 * curve keys or no targets.
 */
#include "themes/framework/recipe/ValueRun.h"

#include "runtime/core/Time.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/AtEnd.h"

namespace Quarrow::Vexa::Theme {

namespace {

void Scroll(Material& material, const std::string& texture, float value) {
    Vector2 offset = material.GetTextureOffset(texture);
    offset.x = value;
    material.SetTextureOffset(texture, offset);
}

// The run is taken by value because the routine goes on after Start has returned; the guard's
// reference points to this copy.
Routine Follow(const Component* owner, ValueRun run, float factor) {
    const AtEnd rest(*owner, [&run, factor] {
        // A rest that is set is written as it is, while the curve's last value is scaled. The loop
        // stops short of the curve's end, so this write also settles the final value.
        run.Write(run.rest.value_or(run.curve(run.curve.Length()) * factor));
        run.Show(false);
    });
    for (float time = 0; time < run.curve.Length();) {
        // Repeated in every frame, so that an overlapping run that ends can't leave the same
        // sprites hidden.
        run.Show(true);
        run.Write(run.curve(time) * factor);
        time += Time::Delta();
        co_await NextFrame();
    }
}

} // namespace

void ValueRun::Fields(FieldList& f) {
    using Self = ValueRun;
    f("curve", &Self::curve)("rest", &Self::rest)("perRow", &Self::perRow)("sets", &Self::sets)("property",
                                                                                                &Self::property);
    f("colors", &Self::colors)("sprites", &Self::sprites)("effects", &Self::effects);
    f("showsSprites", &Self::showsSprites);
}

void ValueRun::Finish() const {
    if (curve.Keys().empty())
        throw Exception("the curve has no keys");
    if (sets == RunTarget::Speed ? effects.empty() : sprites.empty())
        throw Exception("the run has nothing to write to");
}

void ValueRun::Start(Component& owner, int rows) const {
    // With perRow 0.5, four rows give a factor of 3, and no rows give 1.
    owner.StartRoutine(Follow(&owner, *this, 1 + perRow * float(rows)));
}

void ValueRun::Write(float value) const {
    for (const Ref<SpriteRenderer>& sprite : sprites) {
        // A colour's value is clamped because the factor can lift it above 1: 0.5 times 3 is 1.5,
        // which gives colors.to.
        if (sets == RunTarget::Alpha)
            sprite->color.a = value;
        else if (sets == RunTarget::Color)
            sprite->color = Lerp(colors.from, colors.to, std::clamp(value, 0.0f, 1.0f));
        else if (sets == RunTarget::Material)
            sprite->OwnMaterial().Set(property, value);
        else if (sets == RunTarget::Scroll)
            Scroll(sprite->OwnMaterial(), property, value);
    }
    // This doesn't depend on `sets`: effects listed in a run with another target get the value as
    // their speed too.
    for (const Ref<ParticleSystem>& effect : effects)
        effect->simulationSpeed = value;
}

void ValueRun::Show(bool shown) const {
    if (showsSprites)
        for (const Ref<SpriteRenderer>& sprite : sprites)
            sprite->SetEnabled(shown);
}

} // namespace Quarrow::Vexa::Theme
