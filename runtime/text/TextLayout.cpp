/*
 * Breaks a shaped text into lines, fits them to a rect, and answers questions about carets and
 * touches from the result. The constructor breaks at the role's size, then may shrink, then may
 * cut short; placing comes last because it needs the final lines and sizes. Line widths are in ems
 * and are multiplied by the size to reach the rect's units. Y grows upwards, so the first line is
 * the highest.
 */
#include "runtime/text/TextLayout.h"

#include "runtime/text/Typesetting.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Quarrow::Runtime {

namespace {

using Kind = ShapedText::Character::Kind;
using Line = TextLayout::Line;

constexpr float halfCapitalHeight = 0.365f;
/// A rect that was made as large as its text must hold it in spite of rounding.
constexpr float slack = 0.01f;

/// As much as fits, but one character at least.
Line LineFrom(const ShapedText& text, std::size_t begin, float room) {
    Line line{begin, begin};
    // The line as it was at the latest place where it may be divided. With advances of 1 and room
    // for 4, "ab cd" reaches d at 5 and returns to this copy, with end 3 and width 2.
    std::optional<Line> wholeWords;
    for (float pen = 0; line.end < text.characters.size(); ++line.end) {
        const ShapedText::Character& character = text.characters[line.end];
        if (character.kind == Kind::LineFeed)
            break;
        if (character.mayBeginLine && line.width > 0)
            wholeWords = line;
        pen += character.advance;
        // A space moves the pen but not the width, so spaces at the end may stick out of the room.
        if (character.kind == Kind::Space)
            continue;
        if (pen > room && line.width > 0) {
            // This marks only the current line. An earlier copy in wholeWords is returned
            // unmarked, as no word is split there.
            line.splitsWord = true;
            return wholeWords.value_or(line);
        }
        line.width = pen;
    }
    return line;
}

Line WithEllipsis(const ShapedText& text, std::size_t begin, float room) {
    // The ellipsis takes its room first. With advances of 1 and room for 4, "ab cd" keeps "ab" and
    // has width 3. If nothing else fits, the ellipsis stands alone.
    Line line{.begin = begin, .end = begin, .width = text.ellipsis.advance, .endsInEllipsis = true};
    float pen = line.width;
    for (std::size_t i = begin; i < text.characters.size() && text.characters[i].kind != Kind::LineFeed; ++i) {
        pen += text.characters[i].advance;
        if (pen > room)
            break;
        if (text.characters[i].kind == Kind::Ink) {
            line.end = i + 1;
            line.width = pen;
        }
    }
    return line;
}

} // namespace

TextLayout::TextLayout(const ShapedText& text, const TextRole& role, const TextStyle& style, const Rect& rect)
    : lines(Break(text, RoomIn(rect.size.x, role.size, role.wrap))), size(role.size), lineHeight(role.lineHeight) {
    ++Typesetting::Current().counters.layouts;
    if (style.overflow == TextOverflow::Shrink)
        Shrink(text, role, style.leastSize, rect.size);
    if (style.overflow != TextOverflow::Visible)
        CutShort(text, rect.size);
    Place(style, rect);
}

std::vector<Line> TextLayout::Break(const ShapedText& text, float width) {
    std::vector<Line> broken{LineFrom(text, 0, width)};
    while (broken.back().end < text.characters.size()) {
        const std::size_t end = broken.back().end;
        // The line feed is stepped over and belongs to no line, so a text that ends in one gets an
        // empty last line.
        broken.push_back(LineFrom(text, text.characters[end].kind == Kind::LineFeed ? end + 1 : end, width));
    }
    return broken;
}

float TextLayout::RoomIn(float width, float size, bool wrap) {
    // A width of 100 at size 20 gives 5.0005 ems. An empty width counts as no limit.
    return wrap && width > 0 ? (width + slack) / size : std::numeric_limits<float>::infinity();
}

void TextLayout::Shrink(const ShapedText& text, const TextRole& role, float leastSize, Vector2 room) {
    // Each try leaves its size, line height and lines in the layout, so the last call decides the
    // result. The line height must be set before LinesIn is asked.
    const auto fitsAt = [&](float tried) {
        size = tried;
        lineHeight = role.lineHeight * size / role.size;
        lines = Break(text, RoomIn(room.x, size, role.wrap));
        const auto isTooLong = [&](const Line& line) {
            // Asks for the wrapped room even if the role doesn't wrap, since the other one is
            // infinite and would fit everything.
            return line.splitsWord || line.width > RoomIn(room.x, size, true);
        };
        return lines.size() <= LinesIn(room.y) && std::ranges::none_of(lines, isTooLong);
    };
    if (fitsAt(role.size))
        return;
    // Eight halvings narrow a range of 32 to 0.125. The small end is not tested beforehand, so it
    // is also the answer when nothing fits.
    float small = std::min(std::max(leastSize, 1.0f), role.size), large = role.size;
    for (int round = 0; round < 8; ++round) {
        const float middle = (small + large) / 2;
        (fitsAt(middle) ? small : large) = middle;
    }
    // The last middle may have failed, so the layout is made again at the small end.
    fitsAt(small);
}

void TextLayout::CutShort(const ShapedText& text, Vector2 room) {
    const float width = RoomIn(room.x, size, true);
    if (lines.size() > LinesIn(room.y)) {
        lines.resize(LinesIn(room.y));
        // Starts from the beginning of the last line kept, and may take in characters from the
        // lines just dropped.
        lines.back() = WithEllipsis(text, lines.back().begin, width);
    }
    for (Line& line : lines)
        if (line.width > width)
            line = WithEllipsis(text, line.begin, width);
}

void TextLayout::Place(const TextStyle& style, const Rect& rect) {
    const float spareHeight = rect.size.y - lineHeight * float(lines.size());
    // A value of 0 aligns to the top, 1 to the middle and 2 to the bottom. Spare height may be
    // negative, and then the lines stick out.
    float middle = rect.Max().y - spareHeight * float(style.verticalAlign) / 2 - lineHeight / 2;
    for (Line& line : lines) {
        const float spareWidth = rect.size.x - line.width * size;
        line.pen = {rect.min.x + spareWidth * float(style.align) / 2, middle - halfCapitalHeight * size};
        middle -= lineHeight;
    }
    // All lines share one alignment, so the widest reaches furthest on both sides.
    const Line& widest = *std::ranges::max_element(lines, {}, &Line::width);
    bounds = Rect::Between(Vector2(widest.pen.x, lines.back().pen.y) - size,
                           Vector2(widest.pen.x + widest.width * size, lines.front().pen.y + size) + size);
}

std::size_t TextLayout::LinesIn(float height) const {
    // At least one line, even in a rect that is too low, so CutShort always has a last line. The
    // upper limit keeps the conversion in range.
    return std::size_t(std::clamp((height + slack) / lineHeight, 1.0f, 1e6f));
}

float TextLayout::Bottom(const Line& line) const {
    return line.pen.y + halfCapitalHeight * size - lineHeight / 2;
}

Rect TextLayout::Caret(const ShapedText& text, std::size_t character) const {
    // At a wrap, the character is the begin of the later line, and the caret goes there. The first
    // line begins at 0, so there is always a line before the one found.
    const Line& line = *(std::ranges::upper_bound(lines, character, {}, &Line::begin) - 1);
    float x = line.pen.x;
    for (std::size_t i = line.begin; i < std::min(character, line.end); ++i)
        x += text.characters[i].advance * size;
    return {{x, Bottom(line)}, {0, lineHeight}};
}

std::size_t TextLayout::BoundaryNear(const ShapedText& text, Vector2 point) const {
    // The last line is left out of the search and so catches points below all lines.
    const auto line = std::find_if(lines.begin(), lines.end() - 1, [&](const Line& l) { return point.y >= Bottom(l); });
    // Where a line was wrapped, the boundary at its end belongs to the next.
    const bool wrapped = line + 1 != lines.end() && line[1].begin == line->end;
    std::size_t boundary = line->begin;
    // The caret passes a character once the point is beyond its middle: with a width of 10, a
    // point at 4 stays before it and one at 6 goes on.
    for (float x = line->pen.x; boundary + (wrapped ? 1 : 0) < line->end; ++boundary) {
        const float width = text.characters[boundary].advance * size;
        if (point.x < x + width / 2)
            break;
        x += width;
    }
    return boundary;
}

std::optional<std::size_t> TextLayout::CharacterAt(const ShapedText& text, Vector2 point) const {
    for (const Line& line : lines) {
        Rect box{{line.pen.x, Bottom(line)}, {0, lineHeight}};
        // Spaces at the end of a line can be hit, but the ellipsis can't.
        for (std::size_t i = line.begin; i < line.end; ++i) {
            box.size.x = text.characters[i].advance * size;
            if (box.Contains(point))
                return i;
            box.min.x += box.size.x;
        }
    }
    return std::nullopt;
}

} // namespace Quarrow::Runtime
