/*
 * Keeps the particle systems that Show hands it, and draws them in the image's colour, faded by
 * the alpha it is given.
 */
#include "runtime/particles/ParticleImage.h"

#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

namespace {
const Registered<ParticleImage> registeredParticleImage;
}

void ParticleImage::Show(ParticleSystem& system) {
    // Systems that are gone leave null entries.
    std::erase(systems, nullptr);
    systems.emplace_back(system);
}

void ParticleImage::Draw(DrawList& list, const Matrix4&, float alpha) {
    for (const Ref<ParticleSystem>& system : systems)
        if (system)
            system->DrawTinted(list, color.WithAlpha(color.a * alpha));
}

} // namespace Quarrow::Runtime
