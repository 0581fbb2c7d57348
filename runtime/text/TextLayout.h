// A shaped text broken into lines and placed in a rect.
#pragma once

#include "runtime/text/ShapedText.h"

namespace Quarrow::Runtime {

struct TextLayout {
    struct Line {
        /// The range of the line's characters. It includes spaces at the end, but not the line feed.
        std::size_t begin = 0, end = 0;
        /// In ems, without spaces at the end, but with the ellipsis.
        float width = 0;
        bool endsInEllipsis = false;
        bool splitsWord = false;
        /// Where the line's baseline begins.
        Vector2 pen{};
    };

    /// There is at least one line.
    std::vector<Line> lines;
    /// The font size and the line height after shrinking.
    float size, lineHeight;
    /// The rect around the lines, with room for accents, lip and glow.
    Rect bounds;

    TextLayout(const ShapedText& text, const TextRole& role, const TextStyle& style, const Rect& rect);

    /// `width` is in ems, and may be infinite.
    static std::vector<Line> Break(const ShapedText& text, float width);
    /// How many ems long a line may be in a rect of this width.
    static float RoomIn(float width, float size, bool wrap);

    /// The rect of a caret before a character or at the end of the text. It is as high as the line and has no width.
    Rect Caret(const ShapedText& text, std::size_t character) const;
    /// The character in front of which the caret is nearest to the point.
    std::size_t BoundaryNear(const ShapedText& text, Vector2 point) const;
    /// The character whose box holds the point, or empty.
    std::optional<std::size_t> CharacterAt(const ShapedText& text, Vector2 point) const;

private:
    void Shrink(const ShapedText& text, const TextRole& role, float leastSize, Vector2 room);
    void CutShort(const ShapedText& text, Vector2 room);
    void Place(const TextStyle& style, const Rect& rect);
    std::size_t LinesIn(float height) const;
    float Bottom(const Line& line) const;
};

} // namespace Quarrow::Runtime
