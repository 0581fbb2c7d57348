// A texture that holds the glyphs of all labels, so that they can be drawn together.
#pragma once

#include "runtime/drawing/Shelves.h"
#include "runtime/drawing/Texture.h"
#include "runtime/text/Font.h"

#include <compare>
#include <map>

namespace Quarrow::Runtime {

/// Glyphs are made when they are first needed. When the page is full, the atlas starts anew on an empty one.
class GlyphAtlas {
public:
    struct Key {
        const Font* font;
        std::uint32_t glyph;
        int pixelsPerEm;
        int lip = 0; // by how many pixels the shape is extended downwards

        auto operator<=>(const Key&) const = default;
    };
    struct Entry {
        Rect place; // in ems from the pen; empty for a glyph that shows nothing
        Rect uv;
    };

    /// A Gray atlas holds distance fields, and an Rgba one the pictures of coloured fonts.
    GlyphAtlas(int side, Texture::Format format) : side(side), format(format) {}

    /// The pixelsPerEm to put into a key, for a text whose em takes this many pixels of the screen.
    static int FinenessFor(float pixelsPerEm);

    Entry Find(const Key& key);
    /// Null before the first glyph. The pointer is valid for this frame.
    const Texture* Page() const { return page.get(); }
    int Side() const { return side; }
    /// Changes when the atlas starts anew on an empty page, which makes all earlier entries invalid.
    int Generation() const { return generation; }
    std::int64_t GlyphsMade() const { return glyphsMade; }

private:
    GlyphPicture Make(const Key& key) const;
    Entry Store(const GlyphPicture& picture);
    void StartAnew();

    const int side;
    const Texture::Format format;
    std::unique_ptr<Texture> page;
    Shelves shelves{side};
    std::map<Key, Entry> entries;
    /// The full pages that may still be drawn in the frame `retiredIn`.
    std::vector<std::unique_ptr<Texture>> retired;
    std::int64_t retiredIn = 0, glyphsMade = 0;
    int generation = 0;
};

} // namespace Quarrow::Runtime
