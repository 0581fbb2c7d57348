/*
 * Builds the quads of a laid-out text and draws them. The constructor lets a Builder walk the
 * lines, look up glyphs in the shared atlases and sort their quads into lips, letters and emoji.
 * The mesh also remembers its look and the generation of each atlas, from which Holds tells
 * whether it can be used again. Tint and lip colour come in only with Draw, so they can change
 * without new quads.
 */
#include "runtime/text/TextMesh.h"

#include "runtime/text/DistanceField.h"
#include "runtime/text/Typesetting.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {

class TextMesh::Builder {
public:
    Builder(TextMesh& made, const ShapedText& text, float size) : made(made), look(made.look), text(text), size(size) {}

    void Add(const TextLayout::Line& line) {
        Vector2 pen = line.pen;
        // The line's width leaves out spaces at its end, so links aren't underlined there. The
        // small amount taken off absorbs rounding.
        const float inkEnd = line.pen.x + line.width * size - 0.01f;
        // The limit counts from the start of the whole text, not of the line. Hidden characters
        // have their place in the layout already, so nothing moves as more are shown.
        for (std::size_t i = line.begin; i < std::min(line.end, look.visibleCharacters); ++i) {
            const ShapedText::Character& character = text.characters[i];
            const RichText::Span& span = text.text.spans[character.span];
            Add(character, pen, span.color.value_or(look.color));
            const float next = pen.x + character.advance * size;
            if (span.link >= 0 && pen.x < inkEnd)
                Underline(pen, next, span.color.value_or(look.color));
            pen.x = next;
        }
        // The ellipsis counts as the character after the line: with an end of 12 it needs 13
        // visible ones.
        if (line.endsInEllipsis && line.end < look.visibleCharacters)
            Add(text.ellipsis, pen, look.color);
    }

private:
    static constexpr std::size_t mostVertices = 16384;

    void Add(const ShapedText::Character& character, Vector2 pen, Color color) {
        // The lip is rounded to whole pixels of the atlas: 0.05 em at a fineness of 64 is 3.2, so
        // 3.
        const int lip = int(std::lround(std::clamp(look.lip, 0.0f, 1.0f) * float(look.fineness)));
        for (const ShapedText::Glyph& glyph : text.GlyphsOf(character)) {
            const auto add = [&](std::vector<Part>& parts, GlyphAtlas& atlas, int sweep, Color paint) {
                const auto [place, uv] = atlas.Find({character.font, glyph.id, look.fineness, sweep});
                AddQuad(parts, atlas, {pen + (glyph.offset + place.min) * size, place.size * size}, uv, paint);
            };
            if (character.font->IsColored()) {
                // Emoji have colours of their own and take only the alpha.
                add(made.emoji, typesetting.emoji, 0, Color::White().WithAlpha(color.a));
                continue;
            }
            // White, because Draw tints the lips with their own colour.
            if (lip > 0)
                add(made.lips, typesetting.letters, lip, Color::White());
            add(made.letters, typesetting.letters, 0, color);
        }
    }

    /// The middle column of an underscore, drawn out.
    void Underline(Vector2 pen, float end, Color color) {
        // One font for all underlines keeps their height and thickness even where the characters'
        // fonts differ.
        const Font* font = text.ellipsis.font;
        const auto [place, uv] = typesetting.letters.Find({font, font->GlyphOf('_'), look.fineness});
        // A uv rect without width repeats that column along the line, so the ends of the
        // underscore don't show.
        AddQuad(made.letters, typesetting.letters,
                Rect::Between({pen.x, pen.y + place.min.y * size}, {end, pen.y + place.Max().y * size}),
                {uv.At({0.5f, 0}), {0, uv.size.y}}, color);
    }

    void AddQuad(std::vector<Part>& parts, const GlyphAtlas& atlas, const Rect& place, const Rect& uv, Color color) {
        if (place.IsEmpty())
            return;
        // Only the last part is filled further. It is full at 16384 vertices, which are 4096
        // quads.
        if (parts.empty() || parts.back().page != atlas.Page() || parts.back().mesh.vertices.size() >= mostVertices)
            parts.push_back({atlas.Page(), {}});
        Mesh& mesh = parts.back().mesh;
        mesh.AddQuad(place, uv, color);
        // Converts the range to a fraction of the atlas side, for the four vertices just added.
        for (Vertex& vertex : std::span(mesh.vertices).last(4))
            vertex.uv2.x = fieldRange * float(look.fineness) / float(atlas.Side());
    }

    Typesetting& typesetting = Typesetting::Current();
    TextMesh& made;
    // This is the mesh's own copy, so the mesh must set its look before it creates a Builder.
    const Look& look;
    const ShapedText& text;
    const float size;
};

// When an atlas starts anew halfway, the mesh is good for this frame and is made again for the next.
TextMesh::TextMesh(const ShapedText& text, const TextLayout& layout, const Look& look)
    : look(look),
      lettersGeneration(Typesetting::Current().letters.Generation()),
      emojiGeneration(Typesetting::Current().emoji.Generation()) {
    ++Typesetting::Current().counters.meshes;
    // The generations were noted before any glyph is looked up, so an atlas that starts anew
    // meanwhile no longer matches them in Holds.
    Builder builder(*this, text, layout.size);
    for (const TextLayout::Line& line : layout.lines)
        builder.Add(line);
}

bool TextMesh::Holds(const Look& wanted) const {
    const Typesetting& typesetting = Typesetting::Current();
    // The emoji atlas matters only to a mesh that has emoji.
    return look == wanted && lettersGeneration == typesetting.letters.Generation()
           && (emoji.empty() || emojiGeneration == typesetting.emoji.Generation());
}

void TextMesh::Draw(DrawList& list, const Matrix4& toWorld, Color tint, Color lipColor,
                    const Material& material) const {
    // The lip fades ahead of the letters, or it would shine through them.
    const Color lipTint = lipColor.WithAlpha(lipColor.a * tint.a * tint.a * tint.a);
    // Lips go first, so that the letters cover them. At a tint alpha of 0.5 their own alpha is
    // multiplied by 0.125.
    for (const Part& part : lips)
        list.Add(part.mesh, toWorld, lipTint, part.page, &material);
    for (const Part& part : letters)
        list.Add(part.mesh, toWorld, tint, part.page, &material);
    for (const Part& part : emoji)
        list.Add(part.mesh, toWorld, Color::White().WithAlpha(tint.a), part.page);
}

} // namespace Quarrow::Runtime
