// Pixels that meshes are painted with.
#pragma once

#include "base/Trackable.h"
#include "runtime/drawing/Bitmap.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

class Rendering;

/// Works without a graphics context: changed pixels go to the graphics card when the texture is next used for drawing.
/// Texture coordinates run from (0, 0) at the first pixel of the first row to (1, 1). Loaded and rendered textures have
/// their lowest row first.
class Texture : public Trackable {
public:
    enum class Format {
        Rgba, // with the colours multiplied by alpha
        Gray  // one byte a pixel, which a shader reads as red
    };
    static constexpr int longestSide = 4096;

    /// If false, each pixel is a square with sharp edges.
    bool smooth = true;
    /// If false, the pixels at the edge continue beyond it.
    bool repeats = false;
    /// If true, it stays smooth at less than half its size. Must be set before the texture is first drawn.
    bool shrinks = false;

    /// All bytes start as zero.
    Texture(int width, int height, Format format = Format::Rgba);
    explicit Texture(Bitmap bitmap);
    /// Renders a sprite into a texture of its own, which repeats. An SVG gets 2 pixels per unit, or its data-density.
    /// This happens in the background, and the first frame that shows the texture waits for it.
    static std::shared_ptr<Texture> Load(const std::string& path);

    Vector2 Size() const { return {width, height}; }
    /// Replaces a part of the pixels. The given rows have no gaps between them.
    void Write(int x, int y, int width, int height, std::span<const std::uint8_t> pixels);

protected:
    /// Makes a texture that has no pixels in memory.
    explicit Texture(glm::ivec2 size);

private:
    friend class Atlas;
    friend class Gpu;

    int BytesPerPixel() const { return format == Format::Rgba ? 4 : 1; }
    std::size_t Offset(int x, int y) const { return std::size_t((y * width + x) * BytesPerPixel()); }
    void AwaitPixels() const;

    int width, height;
    Format format = Format::Rgba;
    mutable std::vector<std::uint8_t> bytes;
    mutable std::shared_ptr<Rendering> coming; // the pixels, while they are being rendered
    mutable Rect changed;                      // the part that changed since the last upload to the graphics card
};

/// A part of a texture. The picture's lower left corner is at uv.min, so the height is negative if the texture has the
/// picture's top row first.
struct TextureRegion {
    const Texture* texture = nullptr;
    Rect uv;
};

} // namespace Quarrow::Runtime
