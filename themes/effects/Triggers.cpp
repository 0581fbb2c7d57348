/*
 * Turns named operations into playback: one plays a particle system chosen by its index, the other
 * passes a sound's name to the audio manager.
 */
#include "themes/effects/Triggers.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<TriggerParticles> registeredTriggerParticles;
const Registered<TriggerSFX> registeredTriggerSFX;

void TriggerParticles::Fields(FieldList& f) {
    f("targets", &TriggerParticles::targets);
    f.Operation("TriggerParticleSystem", &TriggerParticles::TriggerParticleSystem);
}

void TriggerParticles::TriggerParticleSystem(int i) {
    // The check for negative numbers comes before the cast, which would turn -1 into a huge index.
    if (i >= 0 && i < std::ssize(targets))
        targets[std::size_t(i)]->Play();
}

void TriggerSFX::Fields(FieldList& f) {
    f.Operation("PlaySFX", &TriggerSFX::PlaySFX);
}

void TriggerSFX::OnCreate() {
    // PlaySFX uses this pointer unchecked, so it must not be called before OnCreate.
    audioManager = App().Audio();
}

void TriggerSFX::PlaySFX(const std::string& sfx) {
    audioManager->PlaySound(sfx, 1);
}

} // namespace Quarrow::Vexa
