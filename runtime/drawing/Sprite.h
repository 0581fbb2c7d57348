// A picture from sprites/<path>.svg or .png.
#pragma once

#include "runtime/drawing/Mesh.h"
#include "runtime/drawing/Texture.h"

#include <memory>
#include <string>

namespace Quarrow::Runtime {

class Artwork;
class RasterSet;

/// An SVG is drawn in canvas units and rendered as finely as the screen needs it; a PNG has one pixel a unit. The root
/// element of an SVG may say:
///
///     data-slice="left top right bottom"   the border that doesn't stretch
///     data-pivot="0.5 0"                   its origin in the world, as a share of its size from the lower left corner
///     data-density="1"                     the most pixels a unit that it needs: for what is large and smooth
///     data-frame="x y width height"        the file is a sheet with a texture of its own, and the sprite is this part
///                                          of it, from the upper left corner: for shaders that leaf through frames
///
/// While there is a window, a large one is rendered in the background from the moment it is loaded; the frame that
/// first shows it waits for that. So a screen that is loaded some frames early opens without a hitch.
class Sprite {
public:
    /// One unit of the world is one cell of the board.
    static constexpr float unitsPerWorldUnit = 24;

    static std::shared_ptr<Sprite> Load(const std::string& path);
    Sprite(std::string name, std::shared_ptr<const Artwork> artwork);
    ~Sprite();

    const std::string& Name() const { return name; }
    /// In canvas units.
    Vector2 Size() const;
    Insets Slice() const;
    Vector2 Pivot() const;
    /// Its frame in the texture coordinates of its sheet; from 0 to 1 when it has no sheet.
    Rect TextureRect() const;

    /// The picture for a place where one of its units takes about this many pixels. Holds for the frame.
    TextureRegion Region(float pixelsPerUnit) const;
    /// Adds the picture, stretched over the place but for the border of its slice, which is drawn `borderScale` times
    /// its size, or smaller where there is no room; 0 stretches all of it. The mesh reaches up to a pixel beyond the
    /// place, for smooth edges; uv2 runs from 0 to 1 across the place. Gives the texture to draw the mesh with.
    const Texture* AddTo(Mesh& mesh, const Rect& place, Vector2 pixelsPerPlaceUnit, float borderScale = 1) const;
    const Texture* AddTo(Mesh& mesh, const Rect& place, float pixelsPerPlaceUnit, float borderScale = 1) const {
        return AddTo(mesh, place, Vector2(pixelsPerPlaceUnit), borderScale);
    }

private:
    std::string name;
    std::shared_ptr<const Artwork> artwork;
    std::unique_ptr<RasterSet> rasters;
    std::shared_ptr<Texture> sheet;
};

} // namespace Quarrow::Runtime
