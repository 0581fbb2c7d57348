// Reads text with tags: <b>bold</b>, <color=sun>coloured</color> (by a name of the palette, #RRGGBB or #RRGGBBAA),
// <link="id">an underlined link</link>, <br> for a new line, and <lt> for the character <. Anything else that looks
// like a tag is ordinary text.
#pragma once

#include "runtime/core/Color.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

struct RichText {
    /// A part of the text in one style, which reaches up to the next span.
    struct Span {
        std::size_t begin = 0;       // in the plain text
        std::size_t sourceBegin = 0; // in the text with its tags
        bool bold = false;
        std::optional<Color> color{};
        int link = -1;
    };

    std::string plain;
    std::vector<Span> spans{Span()};
    std::vector<std::string> links{};

    /// Tags can be nested. A tag that is never closed applies up to the end.
    static RichText Parse(std::string_view source);
    /// The source that shows the text as it is: no tag in it counts.
    static std::string Escape(std::string_view text);
    /// The source of a link. Without a source for its text, the link shows its id.
    static std::string Link(std::string_view id, std::string_view text);
};

} // namespace Quarrow::Runtime
