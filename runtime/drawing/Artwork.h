// The image file behind a sprite or a texture, which can be rendered at any density.
#pragma once

#include "runtime/drawing/Bitmap.h"

#include <memory>
#include <optional>
#include <string>

namespace Quarrow::Runtime {

/// Densities are in pixels per unit.
class Artwork {
public:
    /// Loads sprites/<path>.svg or .png. Null if neither exists.
    static std::shared_ptr<const Artwork> Load(const std::string& path);

    /// The density nearest to this one at which the picture can be rendered.
    float Possible(float density) const;
    /// Of a bitmap with the picture.
    glm::ivec2 PixelsAt(float density) const { return glm::max(glm::round(size * density), 1.0f); }
    /// The picture fills the bitmap exactly. Any thread may call this.
    Bitmap Render(float density) const;

    // What the file says of itself. Sprite.h explains these attributes.
    Vector2 size;
    Insets slice;
    bool hollow = false;
    Vector2 pivot{0.5f};
    std::optional<float> densityLimit;
    std::optional<Rect> frame; // in units from the lower left corner
    std::string sheet;

private:
    void ReadSvg(const std::string& text, const std::string& file);
    void ReadPng(const std::string& bytes, const std::string& file);

    std::string svg; // the document after `<svg width="..." height="..."`
    Bitmap png;
};

} // namespace Quarrow::Runtime
