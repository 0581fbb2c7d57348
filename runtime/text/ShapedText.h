// A text as glyphs on one endless line. Lengths are in ems, so it serves for every size and width.
#pragma once

#include "runtime/text/RichText.h"
#include "runtime/text/TextStyle.h"

namespace Quarrow::Runtime {

struct ShapedText {
    struct Glyph {
        std::uint32_t id;
        Vector2 offset; // from its character's pen
    };
    /// What a reader takes for one.
    struct Character {
        enum class Kind { Ink, Space, LineFeed };

        Kind kind = Kind::Ink;
        bool mayBeginLine = false;
        const Font* font = nullptr;
        float advance = 0;
        std::size_t firstGlyph = 0, glyphCount = 0;
        std::size_t span = 0;
        std::size_t offset = 0; // of its first byte in the source
    };

    RichText text;
    std::vector<Character> characters;
    std::vector<Glyph> glyphs;
    /// For the end of a line that is cut short.
    Character ellipsis;

    ShapedText(std::string_view source, bool richText, const TextRole& role);

    std::span<const Glyph> GlyphsOf(const Character& character) const {
        return std::span(glyphs).subspan(character.firstGlyph, character.glyphCount);
    }
};

} // namespace Quarrow::Runtime
