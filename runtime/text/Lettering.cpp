/*
 * Measures, searches and draws a label's text, doing each piece of work only when its result is
 * asked for. Fresh compares the content and style with those the cache was made for and replaces
 * the cache if they differ. The cache then builds the shaped text, the layout for a rect and the
 * mesh, each from the one before. The public methods go through Fresh, except for SizeOf, which
 * measures a foreign text without the cache. Code that uses a cache must not change the content or
 * style meanwhile, as that replaces it.
 */
#include "runtime/text/Lettering.h"

#include "runtime/text/GlyphAtlas.h"
#include "runtime/text/TextMesh.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

// Line widths are in ems, so they are scaled by the font size here. Break has to return at least
// one line, as an empty range has no maximum.
float WidthOf(const ShapedText& text, const TextRole& role) {
    const auto lines = TextLayout::Break(text, TextLayout::RoomIn(0, role.size, false));
    return std::ranges::max(lines, {}, &TextLayout::Line::width).width * role.size;
}

float HeightOf(const ShapedText& text, const TextRole& role, float width) {
    if (text.characters.empty())
        return 0;
    return float(TextLayout::Break(text, TextLayout::RoomIn(width, role.size, role.wrap)).size()) * role.lineHeight;
}

// The lengths must match too: "9:59" and "1:07" pass, but "9:59" and "10:00" don't.
bool DifferInDigitsOnly(std::string_view a, std::string_view b) {
    const auto masked = [](char c) { return c >= '0' && c <= '9' ? '0' : c; };
    return std::ranges::equal(a, b, {}, masked, masked);
}

} // namespace

/// Each step is made from the one before it.
struct Lettering::Cache {
    std::string content;
    TextStyle style;
    TextRole role;

    std::optional<ShapedText> shaped{};
    std::optional<float> width{};
    std::optional<Vector2> heightAtWidth{};
    Rect rect{};
    std::optional<TextLayout> layout{};
    std::optional<TextMesh> mesh{};

    const ShapedText& Shaped() { return shaped ? *shaped : shaped.emplace(content, style.richText, role); }

    const TextLayout& LayoutIn(const Rect& wanted) {
        // The test for a missing layout is needed because the first wanted rect may equal the
        // default one. The mesh goes as well, since it was built from the old layout.
        if (!layout || rect != wanted) {
            mesh.reset();
            rect = wanted;
            layout.emplace(Shaped(), role, style, rect);
        }
        return *layout;
    }

    // With digits of a fixed width, a running clock keeps its size, so it doesn't report a new
    // measure at each tick.
    bool MeasuresAs(const Cache& other) const {
        return role == other.role && style.richText == other.style.richText
               && (content == other.content || (role.fixedDigits && DifferInDigitsOnly(content, other.content)));
    }

    // A change of size, wrapping or alignment keeps the shaped text. If shaping comes to depend on
    // another field of the role, that field must be compared here too.
    bool ShapesAs(const Cache& other) const {
        return content == other.content && style.richText == other.style.richText && role.font == other.role.font
               && role.fixedDigits == other.role.fixedDigits;
    }
};

// Both are defined here because the header only declares Cache.
Lettering::Lettering() = default;
Lettering::~Lettering() = default;

void Lettering::SetContent(std::string_view value) {
    content = value;
    NoticeChanges();
}

void Lettering::SetStyle(const TextStyle& value) {
    static_cast<TextStyle&>(*this) = value;
    NoticeChanges();
}

void Lettering::NoticeChanges() {
    if (cache && cache->content == content && cache->style == Style())
        return;
    // The new cache is in place before OnMeasureChanged runs, so an override can ask for the new
    // measures without starting this again.
    const auto before = std::exchange(cache, std::make_unique<Cache>(Cache{content, Style(), Resolved()}));
    if (!before)
        return; // nobody has asked for a measure yet
    if (cache->ShapesAs(*before))
        cache->shaped = std::move(before->shaped);
    if (!cache->MeasuresAs(*before))
        OnMeasureChanged();
}

Lettering::Cache& Lettering::Fresh() {
    // FieldsOf exposes the content and style fields directly, so a change can come without a
    // setter. This catches it at the next use.
    NoticeChanges();
    return *cache;
}

float Lettering::PreferredWidth() {
    Cache& made = Fresh();
    if (!made.width)
        made.width = WidthOf(made.Shaped(), made.role);
    return *made.width;
}

float Lettering::PreferredHeight(float width) {
    Cache& made = Fresh();
    // Only the latest width is remembered, so asking for two widths in turn breaks the text into
    // lines each time.
    if (!made.heightAtWidth || made.heightAtWidth->x != width)
        made.heightAtWidth = Vector2(width, HeightOf(made.Shaped(), made.role, width));
    return made.heightAtWidth->y;
}

Vector2 Lettering::SizeOf(std::string_view text, float width) const {
    const TextRole resolved = Resolved();
    const ShapedText shaped(text, richText, resolved);
    return {WidthOf(shaped, resolved), HeightOf(shaped, resolved, width)};
}

int Lettering::CharacterCount() {
    return int(Fresh().Shaped().characters.size());
}

int Lettering::LineCount() {
    return int(Fresh().LayoutIn(TextRect()).lines.size());
}

float Lettering::DrawnSize() {
    return Fresh().LayoutIn(TextRect()).size;
}

int Lettering::LinkAt(Vector2 point) {
    Cache& made = Fresh();
    const ShapedText& shaped = made.Shaped();
    const std::optional<std::size_t> character = made.LayoutIn(TextRect()).CharacterAt(shaped, point);
    // A limit of -1 becomes the greatest std::size_t, which no character reaches. Characters that
    // aren't drawn can't be hit.
    if (!character || *character >= std::size_t(maxVisibleCharacters))
        return -1;
    return shaped.text.spans[shaped.characters[*character].span].link;
}

std::string Lettering::LinkId(int index) {
    // A negative index turns into a huge one, so at throws for it as well.
    return Fresh().Shaped().text.links.at(std::size_t(index));
}

Rect Lettering::CaretAt(std::size_t offset) {
    Cache& made = Fresh();
    const ShapedText& shaped = made.Shaped();
    // Needs characters in rising order of offset. With characters at 0, 1 and 3, an offset of 2
    // gives the one at 3, and an offset of 4 gives the place behind the last.
    const auto character = std::ranges::lower_bound(shaped.characters, offset, {}, &ShapedText::Character::offset);
    return made.LayoutIn(TextRect()).Caret(shaped, std::size_t(character - shaped.characters.begin()));
}

std::size_t Lettering::OffsetNear(Vector2 point) {
    Cache& made = Fresh();
    const ShapedText& shaped = made.Shaped();
    const std::size_t boundary = made.LayoutIn(TextRect()).BoundaryNear(shaped, point);
    // Behind the last character the caret goes to the end of the content, past any closing tags.
    return boundary < shaped.characters.size() ? shaped.characters[boundary].offset : content.size();
}

Material& Lettering::FontMaterial() {
    // Copies the material in use at this moment. From then on the copy takes precedence, so a
    // later change of the shared material has no effect on this label.
    if (!ownMaterial)
        ownMaterial = std::make_shared<Material>(CurrentMaterial());
    return *ownMaterial;
}

const Material& Lettering::CurrentMaterial() {
    if (const Material* chosen = ownMaterial ? ownMaterial.get() : SharedMaterial())
        return *chosen;
    if (!plainMaterial)
        plainMaterial = Resources::Require<Material>("text");
    return *plainMaterial;
}

Rect Lettering::Bounds() {
    return Fresh().LayoutIn(TextRect()).bounds;
}

void Lettering::DrawText(DrawList& list, const Matrix4& toWorld, Color color) {
    if (content.empty() || color.a <= 0)
        return;
    Cache& made = Fresh();
    const TextLayout& layout = made.LayoutIn(TextRect());
    const bool hasTags = made.Shaped().text.spans.size() > 1;
    // The lip is given as a share of the font size, so it shrinks with the text: 4 at a size of 40
    // is 0.1. The fineness follows the size as laid out, not the one in the style.
    const TextMesh::Look look{.fineness = GlyphAtlas::FinenessFor(list.PixelsPerUnit(toWorld) * layout.size),
                              .lip = made.role.lip / made.role.size,
                              .visibleCharacters = std::size_t(maxVisibleCharacters),
                              .color = hasTags ? color.WithAlpha(1) : Color::White()};
    if (!made.mesh || !made.mesh->Holds(look))
        made.mesh.emplace(made.Shaped(), layout, look);
    // With tags the label's colour is in the mesh, and only its alpha is applied here. Without
    // them the mesh is white and takes the whole colour here. Either way a fade leaves the look
    // unchanged.
    made.mesh->Draw(list, toWorld, hasTags ? Color::White().WithAlpha(color.a) : color, lipColor, CurrentMaterial());
}

} // namespace Quarrow::Runtime
