/*
 * Turns XML text into a tree of Markup values that no longer needs the parser's document. Source
 * remembers where lines end, so that each element, and each parse error, can be given its file and
 * line.
 */
#include "runtime/core/Markup.h"

#include "runtime/core/Words.h"

#include <pugixml.hpp>

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

constexpr int mostLevels = 200; // some files come from a server, and each level takes room on the stack

class Source {
public:
    Source(std::string_view xml, std::string_view fileName) : fileName(fileName) {
        for (std::size_t at = xml.find('\n'); at != xml.npos; at = xml.find('\n', at + 1))
            lineEnds.push_back(std::ptrdiff_t(at));
    }

    std::string Place(std::ptrdiff_t offset) const {
        return fileName + ":" + std::to_string(std::ranges::lower_bound(lineEnds, offset) - lineEnds.begin() + 1);
    }

    Markup Convert(const pugi::xml_node& node, int level = 1) const {
        // The place is filled in before the depth is checked, because the exception needs it.
        Markup markup{node.name(), {}, {}, {}, Place(node.offset_debug())};
        if (level > mostLevels)
            throw MarkupException(markup.place + ": too many elements inside each other");
        for (const pugi::xml_attribute& attribute : node.attributes())
            markup.attributes.emplace_back(attribute.name(), attribute.value());
        // Text on both sides of a child element is joined, so `a<b/>c` gives "ac". White space is
        // trimmed only at the outer ends.
        for (const pugi::xml_node& child : node.children()) {
            if (child.type() == pugi::node_element)
                markup.children.push_back(Convert(child, level + 1));
            else
                markup.text += child.value();
        }
        markup.text = std::string(Trim(markup.text));
        return markup;
    }

private:
    std::string fileName;
    std::vector<std::ptrdiff_t> lineEnds;
};

} // namespace

Markup Markup::Parse(std::string_view xml, std::string_view fileName) {
    const Source source(xml, fileName);
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
    if (!result)
        throw MarkupException(source.Place(result.offset) + ": " + result.description());
    return source.Convert(document.document_element());
}

// The view points into this element's own attributes and is valid only as long as they are. If a
// name occurs twice, the first one counts.
std::optional<std::string_view> Markup::Attribute(std::string_view attribute) const {
    for (const auto& [key, value] : attributes)
        if (key == attribute)
            return value;
    return std::nullopt;
}

} // namespace Quarrow::Runtime
