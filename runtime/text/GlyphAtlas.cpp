/*
 * Keeps glyph pictures on one texture page and hands out where each lies and how it is placed.
 * Find returns a known entry or makes the picture, as a distance field or in colour, and stores
 * it. A full page is set aside until a later frame, since draws may still use it.
 */
#include "runtime/text/GlyphAtlas.h"

#include "runtime/core/Time.h"
#include "runtime/text/DistanceField.h"

namespace Quarrow::Runtime {

int GlyphAtlas::FinenessFor(float pixelsPerEm) {
    // A field that is enlarged more than this shows round corners.
    constexpr float greatestEnlargement = 1.35f;
    // For 50 pixels, 32 * 1.35 = 43.2 falls short, so the result is 64. The result stops at 256.
    int fineness = 32;
    while (fineness < 256 && float(fineness) * greatestEnlargement < pixelsPerEm)
        fineness *= 2;
    return fineness;
}

GlyphAtlas::Entry GlyphAtlas::Find(const Key& key) {
    if (const auto found = entries.find(key); found != entries.end())
        return found->second;
    if (retiredIn != Time::FrameCount())
        retired.clear();
    ++glyphsMade;
    const Entry entry = Store(Make(key));
    // Added after Store, which may clear the entries. Empty entries are kept too, so their glyphs
    // aren't made again.
    return entries[key] = entry;
}

GlyphPicture GlyphAtlas::Make(const Key& key) const {
    const auto pixelsPerEm = float(key.pixelsPerEm);
    if (format == Texture::Format::Rgba)
        return key.font->Picture(key.glyph, pixelsPerEm);
    return SweepDown(MakeDistanceField(key.font->Outline(key.glyph, pixelsPerEm), pixelsPerEm), key.lip);
}

GlyphAtlas::Entry GlyphAtlas::Store(const GlyphPicture& picture) {
    if (picture.pixels.empty() || picture.width > side || picture.height > side)
        return {};
    std::optional<glm::ivec2> corner = shelves.Reserve({picture.width, picture.height});
    if (!corner) {
        // The second attempt relies on the size test above and on the emptied shelves.
        StartAnew();
        corner = shelves.Reserve({picture.width, picture.height});
    }
    if (!page)
        page = std::make_unique<Texture>(side, side, format);
    page->Write(corner->x, corner->y, picture.width, picture.height, picture.pixels);
    const Vector2 topLeft = *corner, size(picture.width, picture.height);

    // From the middle of the outermost pixels, so that the neighbours are never sampled.
    return {{(picture.corner + 0.5f) / picture.pixelsPerEm, (size - 1.0f) / picture.pixelsPerEm},
            {(topLeft + Vector2(0.5f, size.y - 0.5f)) / float(side), Vector2(size.x - 1, 1 - size.y) / float(side)}};
}

void GlyphAtlas::StartAnew() {
    retired.push_back(std::move(page));
    retiredIn = Time::FrameCount();
    shelves.Clear();
    entries.clear();
    ++generation;
}

} // namespace Quarrow::Runtime
