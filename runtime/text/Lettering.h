// The common base of labels on the canvas and in the world. It measures a text in a style, searches it and draws it.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/TextStyle.h"

namespace Quarrow::Runtime {

/// The template fields are those of TextStyle, and text, lipColor and maxVisibleCharacters. Lengths are in canvas
/// units, and so are points, which are in the object's own space. A character is what a reader takes for one, such as a
/// letter with its accents; tags don't count. The text is shaped and broken into lines when the result is first needed,
/// and again only after a change.
class Lettering : private TextStyle {
public:
    Color lipColor;
    /// The characters after these aren't drawn, but keep their place. A negative number means no limit.
    int maxVisibleCharacters = -1;

    /// The text in UTF-8, with its tags. Malformed bytes show as U+FFFD, the replacement character.
    const std::string& Content() const { return content; }
    void SetContent(std::string_view value);
    const TextStyle& Style() const { return *this; }
    void SetStyle(const TextStyle& value);

    /// The width of the text without wrapping.
    float PreferredWidth();
    /// The height of all lines in a rect of this width, or 0 for an empty text.
    float PreferredHeight(float width);
    /// The preferred width and height of any text in this label's style.
    Vector2 SizeOf(std::string_view text, float width) const;

    int CharacterCount();
    // The number of lines and the font size as drawn, which means after wrapping, shrinking and cutting short.
    int LineCount();
    float DrawnSize();

    /// The index of the link under the point, or -1.
    int LinkAt(Vector2 point);
    /// Throws if there is no such link.
    std::string LinkId(int index);

    /// The rect of a caret in front of the character at this byte of the content, or behind the last one. It is as high
    /// as the line and has no width. Typesetting::CharacterBoundaries returns the bytes at which a caret can stand.
    Rect CaretAt(std::size_t offset);
    /// The byte of the content at which the caret is nearest to the point.
    std::size_t OffsetNear(Vector2 point);

    /// A material for this label alone, made at the first call. It costs a draw call. Its float "_GlowPower", from 0 to
    /// 1, puts a glow around the letters, in their colour.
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

    /// The rect in which the text is placed.
    virtual Rect TextRect() const = 0;
    /// Null stands for the material "text".
    virtual const Material* SharedMaterial() const = 0;
    /// Called when the preferred width or height may have changed.
    virtual void OnMeasureChanged() {}

    /// Drops what was made for an earlier content or style.
    void NoticeChanges();
    /// The rect around all that is drawn, which may reach beyond the text's rect.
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
