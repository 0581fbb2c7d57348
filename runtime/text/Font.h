// A font from a font file. fonts/<name>.xml describes it:
//
//     <Font file="/path/of/the.otf" bold="name" fallback="name" digitBox=".6"/>
#pragma once

#include "runtime/core/Math.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

/// A straight piece of an outline.
struct Segment {
    Vector2 from, to;
};

/// The pixels of a glyph, from the top row down.
struct GlyphPicture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
    Vector2 corner; // the lower left corner, in pixels from the pen
    float pixelsPerEm = 1;
};

/// Lengths are in ems.
class Font {
public:
    struct Letter {
        char32_t codePoint;
        int character; // the index of the character that the code point is a part of
        bool kerned;
    };
    struct Glyph {
        std::uint32_t id;
        int character;
        Vector2 offset;
        float advance;
    };

    static std::shared_ptr<Font> Load(const std::string& name);

    /// Throws if the file is missing or isn't a font.
    Font(const std::string& file, std::shared_ptr<const Font> bold, std::shared_ptr<const Font> fallback,
         float digitBox);
    ~Font();

    /// The font for bold text, which is this font itself if it has no other.
    const Font& Bold() const { return bold ? *bold : *this; }
    /// The font for characters that this one lacks, or null.
    const Font* Fallback() const { return fallback.get(); }
    /// The width that each digit of a fixed width takes. It suits the font's widest digit.
    float DigitBox() const { return digitBox; }
    /// Whether the glyphs are coloured pictures without outlines.
    bool IsColored() const;

    /// Returns 0, the font's placeholder, if it has no glyph for this code point.
    std::uint32_t GlyphOf(char32_t codePoint) const;
    /// Lays the glyphs out from left to right, without ligatures, so that every character keeps a place of its own.
    std::vector<Glyph> Shape(std::span<const Letter> letters) const;

    /// The glyph's outline: closed contours in pixels, which may overlap.
    std::vector<Segment> Outline(std::uint32_t glyph, float pixelsPerEm) const;
    /// A glyph of a coloured font, as RGBA multiplied by alpha, with a clear border and about this many pixels per em.
    GlyphPicture Picture(std::uint32_t glyph, float pixelsPerEm) const;

private:
    struct Face;
    std::unique_ptr<Face> face;
    std::shared_ptr<const Font> bold, fallback;
    float digitBox;
};

} // namespace Quarrow::Runtime
