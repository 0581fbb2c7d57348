/*
 * Answers a four-row clear with confetti and animator triggers, and a new level with a gust in the
 * clouds. Each handler starts its own effects and then calls the base class, so that the recipe's
 * reactions run as well. The gust is a routine spread over several frames, and it works through
 * ConfigureClouds, which also sets the resting state of 1 and 1.
 */
#include "themes/korvu/KorvuBoardObject.h"

#include "runtime/core/Time.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/AtEnd.h"

namespace Quarrow::Vexa::Theme {

const Registered<KorvuBoardObject> registeredKorvuBoardObject;

void KorvuBoardObject::Fields(FieldList& f) {
    using Self = KorvuBoardObject;
    RecipeBoardObject::Fields(f);
    f("boardControllers", &Self::boardControllers)("clouds", &Self::clouds)("confetti", &Self::confetti);
}

void KorvuBoardObject::Initialize() {
    ConfigureClouds(1, 1);
    RecipeBoardObject::Initialize();
}

void KorvuBoardObject::ConfigureClouds(float speed, float stretch) const {
    for (const Ref<ParticleSystem>& cloud : clouds) {
        cloud->simulationSpeed = speed;
        cloud->lengthScale = stretch;
    }
}

void KorvuBoardObject::OnDravix() {
    confetti->Play();
    for (const Ref<Animator>& controller : boardControllers)
        controller->SetTrigger("Dravix");
    RecipeBoardObject::OnDravix();
}

void KorvuBoardObject::OnLevelUp() {
    StartRoutine(BlowGust());
    RecipeBoardObject::OnLevelUp();
}

Routine KorvuBoardObject::BlowGust() {
    constexpr float speed = 10, stretch = 1.33f, length = 2;
    // Declared before the gust begins, so that the clouds return to rest however the routine ends.
    // The loop below stops once calm reaches 1 and so doesn't write the resting values itself.
    const AtEnd calmDown(*this, [this] { ConfigureClouds(1, 1); });
    ConfigureClouds(speed, stretch);
    co_await Seconds(length);
    // calm adds up seconds, so the gust dies down over one second. At 0.5 the speed is 5.5 and the
    // stretch 1.165.
    for (float calm = 0; calm < 1; calm += Time::Delta()) {
        ConfigureClouds(Lerp(speed, 1.0f, calm), Lerp(stretch, 1.0f, calm));
        co_await NextFrame();
    }
}

} // namespace Quarrow::Vexa::Theme
