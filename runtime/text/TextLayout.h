// A shaped text broken into lines and placed in a rect.
#pragma once

#include "runtime/text/ShapedText.h"

namespace Quarrow::Runtime {

struct TextLayout {
    struct Line {
        /// Its characters, with the spaces but without the line feed at its end.
        std::size_t begin = 0, end = 0;
        /// In ems: without the spaces at its end, with its ellipsis.
        float width = 0;
        bool endsInEllipsis = false;
        bool splitsWord = false;
        /// Where its baseline begins.
        Vector2 pen{};
    };

    /// One at least.
    std::vector<Line> lines;
    /// After shrinking.
    float size, lineHeight;
    /// The lines, and room around them for accents, lip and glow.
    Rect bounds;

    TextLayout(const ShapedText& text, const TextRole& role, const TextStyle& style, const Rect& rect);

    /// `width` is in ems, and may be infinite.
    static std::vector<Line> Break(const ShapedText& text, float width);
    /// The ems that a line may take in a rect of this width.
    static float RoomIn(float width, float size, bool wrap);

    /// As high as the line and without width, in front of a character or at the end of the text.
    Rect Caret(const ShapedText& text, std::size_t character) const;
    /// The character in front of which the caret is nearest to the point.
    std::size_t BoundaryNear(const ShapedText& text, Vector2 point) const;
    /// The character whose box holds the point.
    std::optional<std::size_t> CharacterAt(const ShapedText& text, Vector2 point) const;

private:
    void Shrink(const ShapedText& text, const TextRole& role, float leastSize, Vector2 room);
    void CutShort(const ShapedText& text, Vector2 room);
    void Place(const TextStyle& style, const Rect& rect);
    std::size_t LinesIn(float height) const;
    float Bottom(const Line& line) const;
};

} // namespace Quarrow::Runtime
