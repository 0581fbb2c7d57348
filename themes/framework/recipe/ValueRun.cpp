#include "themes/framework/recipe/ValueRun.h"

#include "runtime/core/Time.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

namespace {

Routine Follow(ValueRun run) {
    for (float time = 0; time < run.curve.Length();) {
        run.Show(true);
        run.Write(run.curve(time));
        time += Time::Delta();
        co_await NextFrame();
    }
    run.Write(run.rest.value_or(run.curve(run.curve.Length())));
    run.Show(false);
}

} // namespace

void ValueRun::Fields(FieldList& f) {
    using Self = ValueRun;
    f("curve", &Self::curve)("rest", &Self::rest)("sets", &Self::sets)("property", &Self::property);
    f("colors", &Self::colors)("sprites", &Self::sprites)("effects", &Self::effects);
    f("showsSprites", &Self::showsSprites)("overlaps", &Self::overlaps);
}

void ValueRun::Finish() const {
    if (curve.Keys().empty())
        throw Exception("the curve has no keys");
    if (sets == RunTarget::Speed || sets == RunTarget::Stretch ? effects.empty() : sprites.empty())
        throw Exception("the run has nothing to write to");
}

void ValueRun::Start(Component& owner) {
    if (overlaps || !running.IsRunning())
        running = owner.StartRoutine(Follow(*this));
}

void ValueRun::Write(float value) const {
    for (const Ref<SpriteRenderer>& sprite : sprites) {
        if (sets == RunTarget::Alpha)
            sprite->color.a = value;
        else if (sets == RunTarget::Color)
            sprite->color = Lerp(colors.from, colors.to, std::clamp(value, 0.0f, 1.0f));
        else if (sets == RunTarget::Material)
            sprite->OwnMaterial().Set(property, value);
        else if (sets == RunTarget::Scroll)
            sprite->OwnMaterial().SetTextureOffset(property, {value, 0});
    }
    for (const Ref<ParticleSystem>& effect : effects) {
        if (sets == RunTarget::Speed)
            effect->simulationSpeed = value;
        else if (sets == RunTarget::Stretch)
            effect->lengthScale = value;
    }
}

void ValueRun::Show(bool shown) const {
    if (showsSprites)
        for (const Ref<SpriteRenderer>& sprite : sprites)
            sprite->SetEnabled(shown);
}

} // namespace Quarrow::Vexa::Theme
