// The style of a label: a role from text-roles.xml, and the values in which the label differs from its role.
#pragma once

#include "runtime/text/Font.h"

#include <optional>

namespace Quarrow::Runtime {

class FieldList;

enum class TextAlign { Left, Center, Right };

enum class VerticalAlign { Top, Middle, Bottom };

/// What happens to a text that is too long for its rect. A single line is never too high.
enum class TextOverflow {
    Visible,
    Ellipsis,
    Shrink // down to leastSize, and beyond that with an ellipsis
};

/// A resource, which is loaded by the name of its element in text-roles.xml. Lengths are in canvas units.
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

/// The members are the attributes of a label. Where one is null, empty or 0, the role decides.
struct TextStyle {
    /// Null stands for the role "body".
    std::shared_ptr<const TextRole> role;
    std::shared_ptr<const Font> font;
    /// The font size. The role's line height and lip grow with it.
    float size = 0;
    /// Capital letters are centred in this height.
    float lineHeight = 0;
    /// How far the solid edge below the letters reaches down. It has the label's lipColor.
    std::optional<float> lip;
    /// Whether lines are broken at the rect's width, if it has one. A line feed always begins a new line.
    std::optional<bool> wrap;
    /// Whether each digit is centred in a box of the same width, so that a changing number stands still.
    std::optional<bool> fixedDigits;

    TextAlign align = TextAlign::Left;
    VerticalAlign verticalAlign = VerticalAlign::Middle;
    TextOverflow overflow = TextOverflow::Visible;
    /// The smallest font size for overflow="shrink".
    float leastSize = 10;
    /// Whether the tags of RichText.h have an effect. Switch this off for text that a player has written.
    bool richText = true;

    /// The role, with this style's own values in place of the role's.
    TextRole Resolved() const;

    bool operator==(const TextStyle&) const = default;
};

} // namespace Quarrow::Runtime
