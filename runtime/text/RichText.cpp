/*
 * Turns tagged source into plain text with style spans and link ids, and writes such source.
 * Reader walks the source once, copies ordinary bytes and hands what stands between < and > to
 * Apply, which keeps one stack of open tags for each kind. After an accepted tag, a new span
 * records the innermost colour and link.
 */
#include "runtime/text/RichText.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

namespace {

/// What a tag sets, without its quotes.
std::optional<std::string_view> ValueOf(std::string_view tag, std::string_view opening) {
    if (!tag.starts_with(opening))
        return std::nullopt;
    tag.remove_prefix(opening.size());
    // A lone quote mark is kept, since a pair needs two characters.
    return tag.size() >= 2 && tag.front() == '"' && tag.back() == '"' ? tag.substr(1, tag.size() - 2) : tag;
}

std::optional<Color> ColorOf(std::string_view text) {
    try {
        // A colour that can't be parsed makes Apply refuse the tag, which then stays visible as
        // text.
        return Parse<Color>(text);
    } catch (const Exception&) {
        return std::nullopt;
    }
}

template <class T>
bool Close(std::vector<T>& open) {
    if (open.empty())
        return false;
    open.pop_back();
    return true;
}

class Reader {
public:
    RichText Read(std::string_view source) {
        for (std::size_t at = 0; at < source.size();) {
            // The search also stops at a second <, so in "a < <b>c" the first < is ordinary and
            // the second still opens a tag.
            const std::size_t end = source[at] == '<' ? source.find_first_of("<>", at + 1) : source.npos;
            if (end != source.npos && source[end] == '>' && Apply(source.substr(at + 1, end - at - 1)))
                BeginSpan(at = end + 1);
            else
                text.plain += source[at++];
        }
        return std::move(text);
    }

private:
    /// False for what is no tag.
    bool Apply(std::string_view tag) {
        if (tag == "/b")
            return Close(bolds);
        if (tag == "/color")
            return Close(colors);
        if (tag == "/link")
            return Close(links);
        if (tag == "b")
            bolds.push_back(true);
        else if (tag == "br")
            text.plain += '\n';
        else if (tag == "lt")
            text.plain += '<';
        else if (const auto id = ValueOf(tag, "link=")) {
            // The index that the id is about to take in the list.
            links.push_back(int(text.links.size()));
            text.links.emplace_back(*id);
        } else if (const auto name = ValueOf(tag, "color="); const auto color = name ? ColorOf(*name) : std::nullopt)
            colors.push_back(color);
        else
            return false;
        return true;
    }

    void BeginSpan(std::size_t sourceBegin) {
        // Tags side by side leave empty spans with the same begin, of which the last one counts.
        text.spans.push_back({text.plain.size(), sourceBegin, !bolds.empty(),
                              colors.empty() ? std::nullopt : colors.back(), links.empty() ? -1 : links.back()});
    }

    RichText text;
    std::vector<bool> bolds;
    std::vector<std::optional<Color>> colors;
    std::vector<int> links;
};

} // namespace

RichText RichText::Parse(std::string_view source) {
    return Reader().Read(source);
}

std::string RichText::Escape(std::string_view text) {
    std::string source;
    for (const char c : text)
        c == '<' ? source += "<lt>" : source += c;
    return source;
}

std::string RichText::Link(std::string_view id, std::string_view text) {
    // The given text is source, so its tags count, while an id shown in its place is escaped.
    return "<link=\"" + std::string(id) + "\">" + (text.empty() ? Escape(id) : std::string(text)) + "</link>";
}

} // namespace Quarrow::Runtime
