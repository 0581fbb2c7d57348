// Components that let a button or the event of an animation clip play an effect or a sound:
//
//     <event at=".2" call="#Board.PlaySFX(level-up)"/>
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa {

class AudioManager;

class TriggerParticles : public Component {
public:
    /// Template fields: targets
    static void Fields(FieldList& f);

    /// An index outside the list plays nothing.
    void TriggerParticleSystem(int i);

private:
    std::vector<Ref<ParticleSystem>> targets;
};

class TriggerSFX : public Component {
public:
    static void Fields(FieldList& f);

    void PlaySFX(const std::string& sfx);

protected:
    void OnCreate() override;

private:
    Ref<AudioManager> audioManager;
};

} // namespace Quarrow::Vexa
