// Text with tags: <b>bold</b>, <color=sun>in a colour</color> (a name of the palette, #RRGGBB or #RRGGBBAA),
// <link="id">underlined, and found under a point</link>, and <br>. Whatever else looks like a tag stays as it is.
#pragma once

#include "runtime/core/Color.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

struct RichText {
    /// Reaches up to the next one.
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

    /// Tags nest, and one that is never closed holds to the end.
    static RichText Parse(std::string_view source);
};

} // namespace Quarrow::Runtime
