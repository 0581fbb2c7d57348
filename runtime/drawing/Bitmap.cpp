/*
 * Creates pictures, reads single pixels as colours from 0 to 1 with a bounds check, and writes PNG
 * files through SDL_image.
 */
#include "runtime/drawing/Bitmap.h"

#include "base/Exception.h"
#include "runtime/drawing/Surface.h"

#include <SDL_image.h>

namespace Quarrow::Runtime {

Bitmap::Bitmap(int width, int height)
    : width(width), height(height), bytes(std::size_t(width) * std::size_t(height) * channels) {}

Color Bitmap::At(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height)
        throw Exception("The pixel is outside the picture");
    const std::uint8_t* pixel = Pixel(x, y);
    return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

void Bitmap::Save(const std::filesystem::path& file) const {
    if (file.has_parent_path())
        std::filesystem::create_directories(file.parent_path());
    // The surface is a temporary that lives until this condition is evaluated, which is long
    // enough for the call. Zero means success.
    if (IMG_SavePNG(ToSurface(*this).get(), file.c_str()) != 0)
        throw Exception("Can't write " + file.string() + ": " + IMG_GetError());
}

} // namespace Quarrow::Runtime
