// A picture in memory: a screenshot, or a sprite on its way into a texture.
#pragma once

#include "runtime/core/Color.h"
#include "runtime/core/Math.h"

#include <cstdint>
#include <filesystem>
#include <vector>

namespace Quarrow::Runtime {

/// Pixels count from the lower left corner, as on the screen.
struct Bitmap {
    static constexpr int channels = 4;

    Bitmap() = default;
    /// Starts out transparent.
    Bitmap(int width, int height);

    Vector2 Size() const { return {width, height}; }
    /// The colour is multiplied by its alpha. Throws if the pixel is outside the picture.
    Color At(int x, int y) const;
    Color At(Vector2 point) const { return At(int(point.x), int(point.y)); }
    /// Writes a PNG file, and creates missing folders.
    void Save(const std::filesystem::path& file) const;

    std::uint8_t* Pixel(int x, int y) { return &bytes[std::size_t(y * width + x) * channels]; }
    const std::uint8_t* Pixel(int x, int y) const { return &bytes[std::size_t(y * width + x) * channels]; }
    bool operator==(const Bitmap&) const = default;

    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes; // RGBA with the colours multiplied by alpha, the lowest row first
};

} // namespace Quarrow::Runtime
