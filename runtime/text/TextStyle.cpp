/*
 * Finds a role by its element name in text-roles.xml and merges a label's own values over those of
 * its role. Finish rejects a role without a font or a positive size, and Resolved relies on that
 * size as it divides by it.
 */
#include "runtime/text/TextStyle.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

void TextRole::Fields(FieldList& f) {
    f("font", &TextRole::font)("size", &TextRole::size)("lineHeight", &TextRole::lineHeight)("lip", &TextRole::lip);
    f("wrap", &TextRole::wrap)("fixedDigits", &TextRole::fixedDigits);
}

std::shared_ptr<TextRole> TextRole::Load(const std::string& name) {
    if (const std::optional<Markup> roles = Resources::ReadMarkup("text-roles.xml"))
        for (const Markup& role : roles->children)
            if (role.name == name)
                return std::make_shared<TextRole>(FieldType<TextRole>::Read(role, nullptr));
    return nullptr;
}

void TextRole::Finish() {
    if (!font || size <= 0)
        throw Exception("a role needs a font and a size");
    if (lineHeight <= 0)
        lineHeight = size * 1.25f;
}

TextRole TextStyle::Resolved() const {
    const TextRole base = role ? *role : *Resources::Require<TextRole>("body");
    // A label of size 36 whose role has size 24 gets the scale 1.5, so an inherited line height of
    // 30 becomes 45. The label's own line height and lip are taken unscaled.
    const float scale = size > 0 ? size / base.size : 1;
    return {.font = font ? font : base.font,
            .size = size > 0 ? size : base.size,
            .lineHeight = lineHeight > 0 ? lineHeight : base.lineHeight * scale,
            .lip = lip.value_or(base.lip * scale),
            .wrap = wrap.value_or(base.wrap),
            .fixedDigits = fixedDigits.value_or(base.fixedDigits)};
}

} // namespace Quarrow::Runtime
