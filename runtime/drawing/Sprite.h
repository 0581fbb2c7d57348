// A picture from sprites/<path>.svg or .png, or from a bundle.
#pragma once

#include "runtime/drawing/Mesh.h"
#include "runtime/drawing/Texture.h"

#include <memory>
#include <string>

namespace Quarrow::Runtime {

class Artwork;
class RasterSet;

/// An SVG is drawn in canvas units and rendered at the density that the screen needs. A PNG has one pixel per unit. The
/// root element of an SVG may have these attributes:
///
///     data-slice="left top right bottom"   the border that doesn't stretch
///     data-hollow="true"                   nothing is drawn within that border, which saves time in a large frame
///     data-pivot="0.5 0"                   its origin in the world, as a share of its size from the lower left corner
///     data-density="1"                     the most pixels per unit that it needs, for a large and smooth picture
///     data-frame="x y width height"        the file is a sheet with a texture of its own, and the sprite is this part
///                                          of it, from the upper left corner: for shaders that switch between frames
///     data-sheet="cells/korvu/sheet"       the sheet is that other file, of the same size, which sprites may share
///
/// While there is a window, a large sprite is rendered in the background as soon as it is loaded, and the first frame
/// that shows it waits for that. So load a screen some frames before it opens, to avoid a hitch.
class Sprite {
public:
    /// The number of sprite units in a unit of the world, which is as long as a cell of the board.
    static constexpr float unitsPerWorldUnit = 24;

    static std::shared_ptr<Sprite> Load(const std::string& path);
    Sprite(std::string name, std::shared_ptr<const Artwork> artwork);
    ~Sprite();

    const std::string& Name() const { return name; }
    /// In canvas units.
    Vector2 Size() const;
    Insets Slice() const;
    Vector2 Pivot() const;
    /// The sprite's frame in the texture coordinates of its sheet, or everything from 0 to 1 if it has no sheet.
    Rect TextureRect() const;

    /// The part of a texture to show where a unit of the sprite takes about this many pixels. Valid for this frame.
    TextureRegion Region(float pixelsPerUnit) const;
    /// Adds the picture to a mesh, stretched to fill the place. The border of its slice isn't stretched, but scaled by
    /// `borderScale`, or less if there is no room; with 0 it is stretched like the rest. The mesh reaches up to a pixel
    /// beyond the place, for smooth edges, and its uv2 runs from 0 to 1 across the place. Returns the texture.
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
