// Shows the particle systems on its object and below it as a part of a canvas: in its order, clipped and faded with it.
//
//     <Object template="effects/confetti" anchors="top"> <ParticleImage/> </Object>
#pragma once

#include "runtime/canvas/Graphic.h"

namespace Quarrow::Runtime {

class ParticleSystem;

/// Its colour tints them. It must be there when the systems are created, as it is in a template.
class ParticleImage : public Graphic {
public:
    ParticleImage() { catchesTouches = false; }

    /// Particles go anywhere.
    Rect DrawnRect() override { return {Vector2(-1e5f), Vector2(2e5f)}; }
    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override;

private:
    friend class ParticleSystem;

    void Show(ParticleSystem& system);

    std::vector<Ref<ParticleSystem>> systems;
};

} // namespace Quarrow::Runtime
