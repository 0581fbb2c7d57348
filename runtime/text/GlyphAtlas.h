// The one texture that holds the glyphs of all labels, so that they are drawn together.
#pragma once

#include "runtime/drawing/Shelves.h"
#include "runtime/drawing/Texture.h"
#include "runtime/text/Font.h"

#include <compare>
#include <map>

namespace Quarrow::Runtime {

/// Makes a glyph when it is first asked for. When it is full it starts anew, so it never grows.
class GlyphAtlas {
public:
    struct Key {
        const Font* font;
        std::uint32_t glyph;
        int pixelsPerEm;
        int lip = 0; // the pixels by which the shape is drawn out downward

        auto operator<=>(const Key&) const = default;
    };
    struct Entry {
        Rect place; // in ems from the pen; empty for a blank
        Rect uv;
    };

    /// Gray holds distance fields, Rgba the pictures of coloured fonts.
    GlyphAtlas(int side, Texture::Format format) : side(side), format(format) {}

    /// The fineness to ask for where an em takes this many pixels of the screen.
    static int FinenessFor(float pixelsPerEm);

    Entry Find(const Key& key);
    /// Null before the first glyph. Holds for the frame.
    const Texture* Page() const { return page.get(); }
    int Side() const { return side; }
    /// Changes when the atlas starts anew, on another page: the entries from before hold no longer.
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
    /// The full pages that the frame `retiredIn` may still draw with.
    std::vector<std::unique_ptr<Texture>> retired;
    std::int64_t retiredIn = 0, glyphsMade = 0;
    int generation = 0;
};

} // namespace Quarrow::Runtime
