// What lines and trails share: a band with smooth edges along a path, which faces the camera.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/motion/Curve.h"

namespace Quarrow::Runtime {

enum class Caps { Flat, Round };
constexpr std::string_view NamesOf(Caps) {
    return "flat round";
}

/// The width and the gradient run from 0 at the start to 1 at the end, by length; so does the x of uv2, whose y runs
/// across.
class Ribbon : public PaintedDrawable {
public:
    /// In world units, whatever the object's scale.
    Curve width{{{.time = 0, .value = 0.1f}}};
    Gradient gradient;
    /// Multiplies the gradient.
    Color color;
    /// Stretched along it, with its left side at the start.
    std::shared_ptr<Sprite> sprite;
    /// Round ones reach beyond the ends.
    Caps caps = Caps::Flat;

    static void Fields(FieldList& f);

    void SetWidths(float start, float end) { width = Curve({{.time = 0, .value = start}, {.time = 1, .value = end}}); }
    void SetColors(Color start, Color end) { gradient = Gradient::Between(start, end); }

protected:
    /// The path is in the world.
    void DrawAlong(DrawList& list, std::vector<Vector3> path, bool closed) const;

private:
    std::vector<float> Stops() const;
};

} // namespace Quarrow::Runtime
