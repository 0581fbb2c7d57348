/*
 * Turns a text into characters and glyphs measured in ems. The constructor parses the tags, asks
 * the shared Typesetting for character and line boundaries, and passes each character to Shaper.
 * Shaper picks a font and gathers letters until the font changes or a line feed comes; Flush then
 * has the font shape the run. Advances and glyph ranges exist only after Flush, so it must run
 * before anyone reads them.
 */
#include "runtime/text/ShapedText.h"

#include "runtime/text/Typesetting.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

using Character = ShapedText::Character;

// The first two are variation selectors, which ask for a plain or a colourful form of the
// character before them.
constexpr char32_t asText = 0xFE0E, asEmoji = 0xFE0F, keycap = 0x20E3;

std::u32string Decode(std::string_view bytes) {
    std::u32string codePoints;
    for (int at = 0, size = int(bytes.size()); at < size;) {
        UChar32 codePoint = 0;
        // Malformed bytes become U+FFFD and the position still moves on, so the loop ends and
        // bytes that aren't empty give at least one code point.
        U8_NEXT_OR_FFFD(bytes.data(), at, size, codePoint);
        codePoints += char32_t(codePoint);
    }
    return codePoints;
}

/// Accents can be piled up until they cover the lines above. No language and no emoji needs more than is left here.
std::u32string Tamed(std::u32string_view character) {
    constexpr std::size_t mostMarks = 3, mostCodePoints = 16;
    std::u32string kept;
    std::size_t marks = 0;
    // The first code point is kept whatever it is, so the result is not empty and Shaper may read
    // its front. A letter with five accents keeps three.
    for (const char32_t codePoint : character.substr(0, mostCodePoints))
        if (!(U_GET_GC_MASK(UChar32(codePoint)) & U_GC_M_MASK) || ++marks <= mostMarks)
            kept += codePoint;
    return kept;
}

bool Is(char32_t codePoint, UProperty property) {
    return u_hasBinaryProperty(UChar32(codePoint), property);
}

Character::Kind KindOf(char32_t first) {
    if (first == '\n' || first == '\r' || first == 0x2028 || first == 0x2029)
        return Character::Kind::LineFeed;
    return Is(first, UCHAR_WHITE_SPACE) ? Character::Kind::Space : Character::Kind::Ink;
}

// A keycap such as 1 with U+20E3 counts although its digit is an ordinary one. A selector for
// plain text overrules the rest.
bool WantsColor(std::u32string_view character) {
    const auto asksForIt = [](char32_t c) { return c == asEmoji || c == keycap || Is(c, UCHAR_EMOJI_PRESENTATION); };
    return std::ranges::any_of(character, asksForIt) && character.find(asText) == character.npos;
}

template <class Test>
const Font* FirstFont(const Font& first, Test test) {
    const Font* font = &first;
    while (font && !test(*font))
        font = font->Fallback();
    return font;
}

const Font& FontFor(std::u32string_view character, const Font& wanted) {
    const auto hasBase = [&](const Font& font) { return font.GlyphOf(character[0]) != 0; };
    const auto hasAll = [&](const Font& font) {
        // Joiners and variation selectors may lack a glyph, or they would drive a character out of
        // a font that can show it.
        return std::ranges::all_of(
            character, [&](char32_t c) { return font.GlyphOf(c) != 0 || Is(c, UCHAR_DEFAULT_IGNORABLE_CODE_POINT); });
    };
    const Font* found = nullptr;
    // The choice loosens step by step: a coloured font if one is asked for, then a font with the
    // whole character, then one with its first code point, and at last the wanted font even
    // without a glyph.
    if (WantsColor(character))
        found = FirstFont(wanted, [&](const Font& font) { return font.IsColored() && hasBase(font); });
    found = found ? found : FirstFont(wanted, hasAll);
    found = found ? found : FirstFont(wanted, hasBase);
    return found ? *found : wanted;
}

/// Gathers neighbouring characters of one font and shapes them together.
class Shaper {
public:
    Shaper(ShapedText& shaped, const TextRole& role) : shaped(shaped), role(role) {}

    void Add(std::u32string codePoints, Character character) {
        const Font& wanted = shaped.text.spans[character.span].bold ? role.font->Bold() : *role.font;
        // A tab is a control character, which would get no letters below and so no width.
        if (codePoints[0] == '\t')
            codePoints = U" ";
        character.kind = KindOf(codePoints[0]);
        character.font = &FontFor(codePoints, wanted);
        // The waiting run must be shaped before runFont changes, because Flush shapes with
        // runFont.
        if (character.font != runFont || character.kind == Character::Kind::LineFeed)
            Flush();
        runFont = character.font;

        const int index = int(shaped.characters.size());
        const bool boxed = role.fixedDigits && codePoints.size() == 1 && codePoints[0] >= '0' && codePoints[0] <= '9';
        if (boxed)
            digits.push_back(shaped.characters.size());
        // Line feeds and control characters still get an entry, so that indices match the text,
        // but have no glyphs and no advance.
        if (character.kind != Character::Kind::LineFeed && u_charType(UChar32(codePoints[0])) != U_CONTROL_CHAR)
            for (const char32_t codePoint : codePoints)
                run.push_back({codePoint, index, !boxed});
        shaped.characters.push_back(character);
    }

    void Flush() {
        if (run.empty())
            return;
        for (const Font::Glyph& glyph : runFont->Shape(run)) {
            Character& character = shaped.characters[std::size_t(glyph.character)];
            // Only the first index and a count are kept, so the glyphs of one character must come
            // one after another.
            if (character.glyphCount++ == 0)
                character.firstGlyph = shaped.glyphs.size();
            // The advance so far is the glyph's distance from the character's pen. After a glyph
            // of 0.5 em, the second starts 0.5 em further on.
            shaped.glyphs.push_back({glyph.id, glyph.offset + Vector2(character.advance, 0)});
            character.advance += glyph.advance;
        }
        // Boxes come after the loop, as centring needs the complete advance.
        for (const std::size_t digit : digits)
            PutInBox(shaped.characters[digit]);
        run.clear();
        digits.clear();
    }

private:
    void PutInBox(Character& digit) {
        const float digitBox = digit.font->DigitBox();
        // A digit 0.5 em wide in a box of 0.6 em moves right by 0.05 em.
        for (ShapedText::Glyph& glyph : std::span(shaped.glyphs).subspan(digit.firstGlyph, digit.glyphCount))
            glyph.offset.x += (digitBox - digit.advance) / 2;
        digit.advance = digitBox;
    }

    ShapedText& shaped;
    const TextRole& role;
    const Font* runFont = nullptr;
    std::vector<Font::Letter> run;
    std::vector<std::size_t> digits;
};

} // namespace

ShapedText::ShapedText(std::string_view source, bool richText, const TextRole& role)
    : text(richText ? RichText::Parse(source) : RichText{std::string(source)}) {
    Typesetting& typesetting = Typesetting::Current();
    ++typesetting.counters.shapings;
    const std::vector<std::size_t> boundaries = typesetting.characters.Boundaries(text.plain);
    const std::vector<std::size_t> breaks = typesetting.lines.Boundaries(text.plain);

    Shaper shaper(*this, role);
    // There is one boundary more than characters, which leaves room for the ellipsis.
    characters.reserve(boundaries.size());
    for (std::size_t i = 1, span = 0; i < boundaries.size(); ++i) {
        const std::size_t begin = boundaries[i - 1];
        while (span + 1 < text.spans.size() && text.spans[span + 1].begin <= begin)
            ++span;
        // In "a<b>b" the second letter is byte 1 of the plain text. Its span begins at 1 there and
        // at 4 in the source, so its offset is 4 + 1 - 1 = 4.
        shaper.Add(Tamed(Decode(std::string_view(text.plain).substr(begin, boundaries[i] - begin))),
                   {.mayBeginLine = std::ranges::binary_search(breaks, begin),
                    .span = span,
                    .offset = text.spans[span].sourceBegin + begin - text.spans[span].begin});
    }
    shaper.Flush();

    // The ellipsis is shaped alone and in span 0, which is never bold. Its entry then leaves the
    // characters, but its glyphs stay, so GlyphsOf works for it too.
    shaper.Add(U"…", {});
    shaper.Flush();
    ellipsis = characters.back();
    characters.pop_back();
}

} // namespace Quarrow::Runtime
