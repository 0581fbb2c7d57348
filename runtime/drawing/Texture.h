// Pixels that meshes are painted with.
#pragma once

#include "runtime/core/Math.h"

#include <cstdint>
#include <span>

namespace Quarrow::Runtime {

/// Lives without a graphics context: what changed goes to the graphics card when the texture is next drawn with.
/// Texture coordinates run from (0, 0) at the first pixel of the first row to (1, 1).
class Texture {
public:
    enum class Format {
        Rgba, // with the colours multiplied by alpha
        Gray  // one byte a pixel, which a shader reads as red
    };

    /// All zero.
    Texture(int width, int height, Format format = Format::Rgba);

    Vector2 Size() const;
    /// Rows without gaps between them.
    void Write(int x, int y, int width, int height, std::span<const std::uint8_t> pixels);
};

/// A part of a texture. A picture's lower left corner is at uv.min, so the height is negative where the texture has the
/// picture's top row first.
struct TextureRegion {
    const Texture* texture = nullptr;
    Rect uv;
};

} // namespace Quarrow::Runtime
