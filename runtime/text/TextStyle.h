// How a label is set: a role from text-roles.xml, and what the label does differently.
#pragma once

#include "runtime/text/Font.h"

#include <optional>
#include <string_view>

namespace Quarrow::Runtime {

class FieldList;

enum class TextAlign { Left, Center, Right };
constexpr std::string_view NamesOf(TextAlign) {
    return "left center right";
}

enum class VerticalAlign { Top, Middle, Bottom };
constexpr std::string_view NamesOf(VerticalAlign) {
    return "top middle bottom";
}

/// What becomes of text that is too much for its rect. One line always has room enough in height.
enum class TextOverflow {
    Visible,
    Ellipsis,
    Shrink // down to the least size, and then the ellipsis
};
constexpr std::string_view NamesOf(TextOverflow) {
    return "visible ellipsis shrink";
}

/// A resource by the name of its element in text-roles.xml. Lengths are in canvas units.
struct TextRole {
    std::shared_ptr<const Font> font;
    float size = 0;
    float lineHeight = 0; // 1.25 times the size unless it is set
    float lip = 0;
    bool wrap = true;
    bool fixedDigits = false;

    static void Fields(FieldList& f);
    static std::shared_ptr<TextRole> Load(const std::string& name);
    void Finish();

    bool operator==(const TextRole&) const = default;
};

/// The members are the attributes of a label. Where one is none or 0, the role decides.
struct TextStyle {
    /// "body" when it is none.
    std::shared_ptr<const TextRole> role;
    std::shared_ptr<const Font> font;
    /// The role's line height and lip grow with it.
    float size = 0;
    /// Capitals stand in the middle of their line.
    float lineHeight = 0;
    /// How far a solid edge reaches below the letters.
    std::optional<float> lip;
    /// Breaks lines at the rect's width, if it has one. A line feed always breaks.
    std::optional<bool> wrap;
    /// Centres each digit in a box of 0.72 em, so that a changing number stands still.
    std::optional<bool> fixedDigits;

    TextAlign align = TextAlign::Left;
    VerticalAlign verticalAlign = VerticalAlign::Middle;
    TextOverflow overflow = TextOverflow::Visible;
    /// For overflow="shrink".
    float leastSize = 10;
    /// Reads the tags that RichText.h lists. To be switched off for whatever a player has written.
    bool richText = true;

    /// The role with this style's own values put in.
    TextRole Resolved() const;

    bool operator==(const TextStyle&) const = default;
};

} // namespace Quarrow::Runtime
