// What labels on the canvas and in the world have in common: a text in a style, measured, searched and drawn.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/TextStyle.h"

namespace Quarrow::Runtime {

/// Its fields are those of TextStyle, "text", "lipColor" and "maxVisibleCharacters". Lengths are in canvas units,
/// points in the object's own space. A character is what a reader takes for one; tags are none. Shaping and breaking
/// into lines happen when their result is first needed, and again only after a change.
class Lettering : private TextStyle {
public:
    Color lipColor;
    /// The characters after these keep their room and aren't drawn. Negative for no limit.
    int maxVisibleCharacters = -1;

    /// UTF-8, with its tags. Malformed bytes show as signs for the unknown.
    const std::string& Content() const { return content; }
    void SetContent(std::string_view value);
    const TextStyle& Style() const { return *this; }
    void SetStyle(const TextStyle& value);

    /// The width without wrapping.
    float PreferredWidth();
    /// The height of all lines in a rect this wide; 0 for an empty text.
    float PreferredHeight(float width);
    /// Both, for any text in this label's style.
    Vector2 SizeOf(std::string_view text, float width) const;

    int CharacterCount();
    // As it is drawn: wrapped, shrunk and cut short.
    int LineCount();
    float DrawnSize();

    /// The index of the link under the point, or -1.
    int LinkAt(Vector2 point);
    /// Throws when there is no such link.
    std::string LinkId(int index);

    /// The caret in front of the character at this byte of the content, or behind the last: as high as its line and
    /// without width. Typesetting::CharacterBoundaries tells the bytes at which a caret can stand.
    Rect CaretAt(std::size_t offset);
    /// The byte of the content at which the caret is nearest to the point.
    std::size_t OffsetNear(Vector2 point);

    /// A material for this label alone, made on first use; it costs a draw call. Its float "_GlowPower", from 0 to 1,
    /// lays a glow around the letters in their colour.
    Material& FontMaterial();

protected:
    Lettering();
    ~Lettering();

    template <class Owner>
    static void FieldsOf(FieldList& f) {
        const auto add = [&f]<class T, class Base>(const char* name, T Base::* member) {
            f(name, static_cast<T Owner::*>(static_cast<T Lettering::*>(member)));
        };
        add("text", &Lettering::content);
        add("role", &TextStyle::role);
        add("font", &TextStyle::font);
        add("size", &TextStyle::size);
        add("lineHeight", &TextStyle::lineHeight);
        add("lip", &TextStyle::lip);
        add("wrap", &TextStyle::wrap);
        add("fixedDigits", &TextStyle::fixedDigits);
        add("align", &TextStyle::align);
        add("verticalAlign", &TextStyle::verticalAlign);
        add("overflow", &TextStyle::overflow);
        add("leastSize", &TextStyle::leastSize);
        add("richText", &TextStyle::richText);
        add("lipColor", &Lettering::lipColor);
        add("maxVisibleCharacters", &Lettering::maxVisibleCharacters);
    }

    /// Where the text goes.
    virtual Rect TextRect() const = 0;
    /// Null for the material "text".
    virtual const Material* SharedMaterial() const = 0;
    /// The preferred width or height may be another now.
    virtual void OnMeasureChanged() {}

    /// Forgets what was made for another content or style.
    void NoticeChanges();
    /// Holds all that is drawn, which may reach out of the rect.
    Rect Bounds();
    void DrawText(DrawList& list, const Matrix4& toWorld, Color color);

private:
    struct Cache;

    Cache& Fresh();
    const Material& CurrentMaterial();

    std::string content;
    std::unique_ptr<Cache> cache;
    std::shared_ptr<Material> ownMaterial, plainMaterial;
};

} // namespace Quarrow::Runtime
