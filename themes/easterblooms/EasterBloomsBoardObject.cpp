/*
 * Runs the flowers and fireflies of the board. Initialize shrinks the flowers to nothing;
 * OnClearLines then picks some at random and hands them to OpenFlowers, which starts a tween for
 * each, and Teardown cancels these. OnLevelUp starts a routine that emits fireflies in bursts. The
 * overrides also pass the event on to RecipeBoardObject.
 */
#include "themes/easterblooms/EasterBloomsBoardObject.h"

#include "runtime/core/Random.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Tween.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/AtEnd.h"

namespace Quarrow::Vexa::Theme {

const Registered<EasterBloomsBoardObject> registeredEasterBloomsBoardObject;

void EasterBloomsBoardObject::Fields(FieldList& f) {
    using Self = EasterBloomsBoardObject;
    RecipeBoardObject::Fields(f);
    f("fireflies", &Self::fireflies)("fireflyBursts", &Self::fireflyBursts);
    f("fireflyBurstCount", &Self::fireflyBurstCount)("fireflyBurstInterval", &Self::fireflyBurstInterval);
    f("fireflyBurstGravity", &Self::fireflyBurstGravity)("fireflyBurstDuration", &Self::fireflyBurstDuration);
    f("flowers", &Self::flowers)("flowerScaleRange", &Self::flowerScaleRange);
    f("flowerRotationLimit", &Self::flowerRotationLimit)("flowerDelayInterval", &Self::flowerDelayInterval);
    f("flowerGrowDuration", &Self::flowerGrowDuration)("flowerGrowCurve", &Self::flowerGrowCurve);
}

void EasterBloomsBoardObject::Initialize() {
    for (const Ref<SceneObject>& flower : flowers) {
        // OpenFlowers starts from the scale that it finds, and goes back to it, so this 0 is what
        // makes a flower close fully.
        flower->SetLocalScale(Vector3(0));
        flower->SetLocalRotation(FromDegrees({0, Random::Range(-flowerRotationLimit, flowerRotationLimit), 0}));
        flower->GetComponent<SpriteRenderer>()->flipX = Random::Range(0, 2) == 0;
    }
    RecipeBoardObject::Initialize();
}

void EasterBloomsBoardObject::Teardown() const {
    for (const Ref<SceneObject>& flower : flowers)
        Tween::CancelAllOf(*flower);
}

void EasterBloomsBoardObject::OnLevelUp() {
    StartRoutine(DoFireflyBurst());
    RecipeBoardObject::OnLevelUp();
}

Routine EasterBloomsBoardObject::DoFireflyBurst() {
    const auto setGravity = [this](float share) {
        for (const Ref<ParticleSystem>& emitter : fireflies)
            emitter->SetGravityModifier(share);
    };
    // Set up before the first change of gravity, so that the end of the routine puts it back to 0.
    const AtEnd floatAgain(*this, [setGravity] { setGravity(0); });
    setGravity(fireflyBurstGravity);
    // With 5 bursts and a gravity of -0.15, the step is -0.015, and the bursts get -0.15, -0.135,
    // -0.12, -0.105 and -0.09.
    const float step = fireflyBurstGravity / float(2 * fireflyBursts);
    for (int i = 0; i < fireflyBursts; ++i) {
        for (const Ref<ParticleSystem>& emitter : fireflies)
            emitter->Emit(fireflyBurstCount);
        setGravity(fireflyBurstGravity - step * float(i));
        co_await Seconds(fireflyBurstInterval);
    }
    // With the default values, the gravity returns to 0 after 5 * 0.2 + 2 = 3 seconds.
    co_await Seconds(fireflyBurstDuration);
}

void EasterBloomsBoardObject::OnClearLines(int rows) {
    Flowers selection = flowers;
    // The division rounds down: of 22 flowers, each row opens 5, so four rows open 20. With fewer
    // than 4 flowers, none open.
    const std::size_t count = std::min(flowers.size(), std::size_t(rows) * (flowers.size() / 4));
    // A shuffle that stops after the first `count` places. Each draw starts at i, so no flower is
    // chosen twice, and it works on a copy, so `flowers` keeps its order.
    for (std::size_t i = 0; i < count; ++i)
        std::swap(selection[i], selection[std::size_t(Random::Range(int(i), int(selection.size())))]);
    selection.resize(count);
    OpenFlowers(selection);
    RecipeBoardObject::OnClearLines(rows);
}

void EasterBloomsBoardObject::OpenFlowers(const Flowers& selection) const {
    float delay = 0;
    for (const Ref<SceneObject>& flower : selection) {
        const Vector3 size(Random::Range(flowerScaleRange.x, flowerScaleRange.y));
        const auto show = [flower](Vector3 scale) { flower->SetLocalScale(scale); };
        Tween::Value(flower->LocalScale(), size, flowerGrowDuration, show)
            .After(delay)
            .Along(flowerGrowCurve)
            .ThereAndBack()
            .Keyed(*flower);
        // With 10 flowers at the default values, the last starts after 0.45 seconds and has closed
        // again after 3.45.
        delay += flowerDelayInterval;
    }
}

} // namespace Quarrow::Vexa::Theme
