// One font file, as fonts/<name>.xml describes it.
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
    Vector2 corner; // the lower left one, in pixels from the pen
    float pixelsPerEm = 1;
};

/// <Font file="/path/of/the.otf" bold="name" fallback="name"/>. Lengths are in ems.
class Font {
public:
    struct Letter {
        char32_t codePoint;
        int character; // the letters of one character stay together
        bool kerned;
    };
    struct Glyph {
        std::uint32_t id;
        int character;
        Vector2 offset;
        float advance;
    };

    static std::shared_ptr<Font> Load(const std::string& name);

    /// Throws when the file is missing or no font.
    Font(const std::string& file, std::shared_ptr<const Font> bold, std::shared_ptr<const Font> fallback);
    ~Font();

    /// Itself when there is no bolder one.
    const Font& Bold() const { return bold ? *bold : *this; }
    /// Where to look for what this font lacks, or null.
    const Font* Fallback() const { return fallback.get(); }
    /// Its glyphs are pictures and have no outlines.
    bool IsColored() const;

    /// 0, the font's sign for the unknown, when it has none.
    std::uint32_t GlyphOf(char32_t codePoint) const;
    /// From left to right and without ligatures, so that every character keeps a place of its own.
    std::vector<Glyph> Shape(std::span<const Letter> letters) const;

    /// Closed contours in pixels, which may overlap.
    std::vector<Segment> Outline(std::uint32_t glyph, float pixelsPerEm) const;
    /// Of a coloured font: RGBA, multiplied by alpha, about as fine as asked for and with a clear border.
    GlyphPicture Picture(std::uint32_t glyph, float pixelsPerEm) const;

private:
    struct Face;
    std::unique_ptr<Face> face;
    std::shared_ptr<const Font> bold, fallback;
};

} // namespace Quarrow::Runtime
