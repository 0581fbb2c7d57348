// What lets a clip's event or a button play an effect or a sound: <event at=".2" call="#Board.PlaySFX(level-up)"/>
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
    /// targets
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
