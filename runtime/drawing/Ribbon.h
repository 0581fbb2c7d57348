// The base of lines and trails: a band with smooth edges that runs along a path and faces the camera.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/motion/Curve.h"

namespace Quarrow::Runtime {

enum class Caps { Flat, Round };

/// The width and the gradient are read by the share of the band's length, which goes from 0 at its start to 1 at its
/// end. The x of uv2 is that share too, and its y goes from 0 to 1 across the band.
class Ribbon : public PaintedDrawable {
public:
    /// In world units, regardless of the object's scale.
    Curve width{{{.time = 0, .value = 0.1f}}};
    Gradient gradient;
    /// Multiplies the gradient.
    Color color;
    /// Stretched along the band, with its left side at the start.
    std::shared_ptr<Sprite> sprite;
    /// Round caps reach beyond the ends of the path.
    Caps caps = Caps::Flat;

    static void Fields(FieldList& f);

    void SetWidths(float start, float end) { width = Curve({{.time = 0, .value = start}, {.time = 1, .value = end}}); }
    void SetColors(Color start, Color end) { gradient = Gradient::Between(start, end); }

protected:
    /// Draws the band along a path in world space.
    void DrawAlong(DrawList& list, std::vector<Vector3> path, bool closed) const;

private:
    std::vector<float> Stops() const;
};

} // namespace Quarrow::Runtime
