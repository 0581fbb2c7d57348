/*
 * Keeps a texture's pixels in memory, whether they start as zeros, come from a bitmap or are still
 * being rendered in the background. Whatever needs the pixels of a loaded texture first has to
 * wait for them through AwaitPixels. Writes then gather in one changed rect.
 */
#include "runtime/drawing/Texture.h"

#include "base/Exception.h"
#include "runtime/core/Log.h"
#include "runtime/drawing/Artwork.h"
#include "runtime/drawing/Rendering.h"

#include <algorithm>

namespace Quarrow::Runtime {

Texture::Texture(glm::ivec2 size) : width(size.x), height(size.y) {
    if (width < 1 || height < 1 || width > longestSide || height > longestSide)
        throw Exception("A texture can't be " + std::to_string(width) + " x " + std::to_string(height));
}

// The format must be set first, because Offset depends on it. The offset of the row after the last
// is the size of the whole.
Texture::Texture(int width, int height, Format format) : Texture(glm::ivec2(width, height)) {
    this->format = format;
    bytes.resize(Offset(0, height));
}

Texture::Texture(Bitmap bitmap) : Texture(glm::ivec2(bitmap.width, bitmap.height)) {
    bytes = std::move(bitmap.bytes);
}

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
    const std::shared_ptr<const Artwork> artwork = Artwork::Load(path);
    if (!artwork)
        return nullptr;
    // The size and the rendering must use the same density, or the bytes wouldn't match the size.
    const float density = artwork->Possible(artwork->densityLimit.value_or(2));
    const std::shared_ptr<Texture> texture(new Texture(artwork->PixelsAt(density)));
    texture->coming = Rendering::Start(artwork, density);
    texture->repeats = true;
    return texture;
}

// Empties `coming` before it waits, so that later calls return at once.
void Texture::AwaitPixels() const {
    if (const std::shared_ptr<Rendering> rendered = std::exchange(coming, nullptr))
        Guarded("rendering a texture", [&] { bytes = rendered->Result().bytes; });
}

void Texture::Write(int x, int y, int columns, int rows, std::span<const std::uint8_t> pixels) {
    // Must come before the copy, or the rendered pixels would later replace the written ones.
    AwaitPixels();
    if (x < 0 || y < 0 || columns < 0 || rows < 0 || columns > width - x || rows > height - y || bytes.empty()
        || pixels.size() < std::size_t(columns * rows * BytesPerPixel()))
        throw Exception("The pixels don't fit the texture");
    const Rect place{{x, y}, {columns, rows}};
    if (place.IsEmpty())
        return;
    const int rowBytes = columns * BytesPerPixel();
    for (int row = 0; row < rows; ++row)
        std::copy_n(pixels.data() + row * rowBytes, rowBytes, &bytes[Offset(x, y + row)]);
    // One rect covers all changes: 2 x 2 pixels at (0, 0) and at (10, 10) make it 12 x 12.
    changed = changed.IsEmpty() ? place : changed.Union(place);
}

} // namespace Quarrow::Runtime
