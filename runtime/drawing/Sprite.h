// A picture from sprites/<path>.svg or .png.
#pragma once

#include "runtime/drawing/Mesh.h"
#include "runtime/drawing/Texture.h"

#include <memory>
#include <string>

namespace Quarrow::Runtime {

/// An SVG is drawn in canvas units and rendered as finely as the screen needs it. Its root element may say where it
/// stretches, data-slice="left top right bottom", and what its origin is, data-pivot="0.5 0".
class Sprite {
public:
    /// One unit of the world is one cell of the board.
    static constexpr float unitsPerWorldUnit = 24;

    static std::shared_ptr<Sprite> Load(const std::string& path);

    const std::string& Name() const;
    /// In canvas units.
    Vector2 Size() const;
    Insets Slice() const;
    Vector2 Pivot() const;

    /// The picture for a place where one of its units takes about this many pixels. Holds for the frame.
    TextureRegion Region(float pixelsPerUnit) const;
    /// Adds the picture, stretched over the place but for the border of its slice, which is drawn `borderScale` times
    /// its size, or smaller where there is no room. Gives the texture to draw the mesh with.
    const Texture* AddTo(Mesh& mesh, const Rect& place, float pixelsPerPlaceUnit, float borderScale = 1) const;
};

} // namespace Quarrow::Runtime
