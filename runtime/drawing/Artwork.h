// The file behind a sprite or a texture, from which pixels are made at any density.
#pragma once

#include "runtime/drawing/Bitmap.h"

#include <memory>
#include <optional>
#include <string>

namespace Quarrow::Runtime {

/// A density is a number of pixels a unit.
class Artwork {
public:
    /// From sprites/<path>.svg or .png; none when there is neither.
    static std::shared_ptr<const Artwork> Load(const std::string& path);

    /// The nearest density at which it can be rendered.
    float Possible(float density) const;
    /// The picture fills the bitmap exactly. May run on any thread.
    Bitmap Render(float density) const;

    // What the file says of itself: see Sprite.h.
    Vector2 size;
    Insets slice;
    Vector2 pivot{0.5f};
    std::optional<float> densityLimit;
    std::optional<Rect> frame; // in units from the lower left corner

private:
    void ReadSvg(const std::string& text, const std::string& file);
    void ReadPng(const std::string& bytes, const std::string& file);

    std::string svg; // all that follows the size in the root's tag
    Bitmap png;
};

} // namespace Quarrow::Runtime
