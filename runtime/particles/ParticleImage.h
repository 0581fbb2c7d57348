// Draws the particle systems on its object and below it as a part of a canvas: in the canvas's order, and clipped and
// faded like everything else there.
//
//     <Object template="effects/confetti" anchors="top"> <ParticleImage/> </Object>
#pragma once

#include "runtime/canvas/Graphic.h"

namespace Quarrow::Runtime {

class ParticleSystem;

/// The image's colour tints the particles. It must exist when the systems are created, as it does in a template.
class ParticleImage : public Graphic {
public:
    ParticleImage() { catchesTouches = false; }

    /// Particles may be anywhere, so the image is always drawn.
    Rect DrawnRect() override { return {Vector2(-1e5f), Vector2(2e5f)}; }
    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override;

private:
    friend class ParticleSystem;

    void Show(ParticleSystem& system);

    std::vector<Ref<ParticleSystem>> systems;
};

} // namespace Quarrow::Runtime
