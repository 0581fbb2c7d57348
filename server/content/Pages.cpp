#include "server/content/Pages.h"

#include "server/Disk.h"

#include <functional>

namespace Quarrow::Local {

namespace {

constexpr char frame[] = "frame"; // the page around all others, which has places for "title" and "content"

/// What a link says is shown as a text, and never as a part of the page.
std::string Escape(std::string_view text) {
    constexpr std::string_view special = "&<>\"'";
    constexpr const char* escapes[] = {"&amp;", "&lt;", "&gt;", "&quot;", "&#39;"};
    std::string escaped;
    for (const char one : text)
        if (const std::size_t found = special.find(one); found != special.npos)
            escaped += escapes[found];
        else
            escaped += one;
    return escaped;
}

/// Replaces each "{{name}}" by its value. What stands in a value isn't replaced again.
std::string Fill(std::string_view text, const std::function<std::string(std::string_view name)>& valueOf) {
    std::string filled;
    for (;;) {
        const std::size_t begin = text.find("{{"), end = text.find("}}", std::min(begin, text.size()));
        if (end == text.npos)
            return filled.append(text);
        filled += text.substr(0, begin);
        filled += valueOf(text.substr(begin + 2, end - begin - 2));
        text.remove_prefix(end + 2);
    }
}

std::string TitleOf(std::string_view page) {
    constexpr std::string_view tag = "<h1>";
    const std::size_t begin = page.find(tag);
    return begin == page.npos
               ? ""
               : std::string(page.substr(begin + tag.size(), page.find('<', begin + 1) - begin - tag.size()));
}

} // namespace

Pages::Pages(const std::filesystem::path& content) {
    if (const std::filesystem::path folder = content / "pages"; std::filesystem::exists(folder))
        for (const std::filesystem::path& file : std::filesystem::directory_iterator(folder))
            pages[file.stem()] = ContentOf(file);
}

std::optional<Reply> Pages::At(const Request& request) const {
    if (request.IsCall())
        return std::nullopt;
    const std::string_view path = std::string_view(request.path).substr(1);
    const auto page = pages.find(path.substr(0, path.find('/')));
    if (page == pages.end() || page->first == frame)
        return std::nullopt;
    const auto valueInLink = [&](std::string_view name) {
        const auto value = request.query.find(std::string(name));
        return value == request.query.end() || value->second.empty() ? "unknown" : Escape(value->second);
    };
    const std::string text = Fill(page->second, valueInLink);
    const std::string whole =
        Fill(pages.at(frame), [&](std::string_view name) { return name == "title" ? TitleOf(page->second) : text; });
    // The policy is a second lock: even if a value came through as a script, the browser wouldn't run it.
    return Reply{200,
                 {{"Content-Type", "text/html; charset=utf-8"},
                  {"Content-Security-Policy", "default-src 'none'; style-src 'unsafe-inline'"}},
                 whole};
}

} // namespace Quarrow::Local
