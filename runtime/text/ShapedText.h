// A text as glyphs on one endless line. Lengths are in ems, so the result can be used at every size and width.
#pragma once

#include "runtime/text/RichText.h"
#include "runtime/text/TextStyle.h"

namespace Quarrow::Runtime {

struct ShapedText {
    struct Glyph {
        std::uint32_t id;
        Vector2 offset; // from the pen position of its character
    };
    /// What a reader takes for one character, such as a letter with its accents.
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
    /// The "…" at the end of a line that is cut short.
    Character ellipsis;

    ShapedText(std::string_view source, bool richText, const TextRole& role);

    std::span<const Glyph> GlyphsOf(const Character& character) const {
        return std::span(glyphs).subspan(character.firstGlyph, character.glyphCount);
    }
};

} // namespace Quarrow::Runtime
