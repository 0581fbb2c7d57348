/*
 * Cuts the body into tags and plain parts, keeps the known tags and escapes the rest. Counts of
 * open tags decide which end tags may stay and which are added at the end.
 */
#include "ui/screens/inbox/MessageMarkup.h"

#include "runtime/text/RichText.h"

namespace Quarrow::Vexa {

namespace {

struct OpenTags {
    int bolds = 0, links = 0;

    /// Whether the tag may stay. An end needs a beginning in the same text.
    bool Take(std::string_view tag) {
        // At 0 the end tag is refused and shows as text. Otherwise the decrement yields the old
        // count, which is true.
        if (tag == "</b>")
            return bolds > 0 && bolds--;
        if (tag == "</link>")
            return links > 0 && links--;
        bolds += tag == "<b>";
        links += tag.starts_with("<link=");
        return tag == "<b>" || tag == "<br>" || tag.starts_with("<link=");
    }
};

} // namespace

std::string MessageMarkup(std::string_view body) {
    std::string markup;
    OpenTags open;
    while (!body.empty()) {
        // Searching from 1 keeps each part at least one character long, so the loop advances.
        // "<b<b>" gives the text "<b", then the tag "<b>".
        const std::size_t next = std::min(body.find_first_of("<>", 1), body.size());
        const bool isTag = body.front() == '<' && next < body.size() && body[next] == '>';
        const std::string_view part = body.substr(0, next + isTag);
        markup += isTag && open.Take(part) ? std::string(part) : Runtime::RichText::Escape(part);
        body.remove_prefix(part.size());
    }
    for (; open.bolds > 0; --open.bolds)
        markup += "</b>";
    for (; open.links > 0; --open.links)
        markup += "</link>";
    return markup;
}

} // namespace Quarrow::Vexa
