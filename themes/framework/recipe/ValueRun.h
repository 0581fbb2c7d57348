// A value that follows a curve over seconds and is written to sprites or particles in every frame:
//
//     <run sets="material" property="_Glow" sprites="#Sky" curve="0 0, .2 1, 1 0"/>
//     <run sets="speed" effects="#Clouds" curve="0 10, 2 10, 3 1"/>
#pragma once

#include "themes/framework/recipe/CellStep.h"

namespace Quarrow::Runtime {
class SpriteRenderer;
}

namespace Quarrow::Vexa::Theme {

enum class RunTarget {
    Alpha,
    Color,    // interpolates `colors`
    Material, // the material's number `property`
    Scroll,   // the horizontal offset of the material's texture `property`
    Speed,    // the simulation speed of the effects
};

struct ValueRun {
    Curve curve;
    std::optional<float> rest; // the value afterwards, if it isn't the curve's last one
    float perRow = 0;          // each cleared row adds this share to the curve's values
    RunTarget sets = RunTarget::Alpha;
    std::string property;
    Change<Color> colors;
    std::vector<Ref<SpriteRenderer>> sprites;
    std::vector<Ref<ParticleSystem>> effects;
    bool showsSprites = false; // shows the sprites during a run, and hides them at all other times

    static void Fields(FieldList& f);
    void Finish() const;

    void Start(Component& owner, int rows = 0) const;
    void Write(float value) const;
    void Show(bool shown) const;
};

} // namespace Quarrow::Vexa::Theme
