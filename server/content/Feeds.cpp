/*
 * Builds the JSON of a video feed from two sources: the fixed tips, which are cartoons, and the
 * films described in the content folder. Tips come first, in the order of their table, and films
 * follow. A name that matches neither gives an empty list, not an error.
 */
#include "server/content/Feeds.h"

#include "server/Disk.h"

#include <nlohmann/json.hpp>

#include <set>

namespace Quarrow::Local {

namespace {

constexpr std::string_view homeFeed = "home.json", ending = ".json";

struct Tip {
    std::string_view feed, cartoon, title;
};

constexpr Tip tips[] = {
    {"welcome.json", "fill-a-row", "Fill a row to clear it"},
    {"first-game.json", "move", "Drag or ← → to move"},
    {homeFeed, "turn", "Tap or ↑ to turn"},
    {homeFeed, "drop", "Flick or Space to drop"},
    {homeFeed, "hold", "Flick up or C to hold"},
    {homeFeed, "clear-four", "Clear four rows at once"},
};

// The cartoon's name serves as id, original name and address of the single rendition, so it must
// be unique among the tips.
nlohmann::json ItemOf(const Tip& tip) {
    constexpr int videoType = 2;
    const nlohmann::json rendition{{"url", tip.cartoon}};
    return {{"title", tip.title},    {"type", videoType},           {"id", tip.cartoon},
            {"baseUrl", "cartoon:"}, {"originalName", tip.cartoon}, {"assets", nlohmann::json::array({rendition})}};
}

/// The build describes each film as an item that only lacks its address.
void AddFilms(std::string_view feed, const std::filesystem::path& folder, const std::string& baseUrl,
              nlohmann::json& items) {
    if (!std::filesystem::exists(folder))
        return;
    // Directory iteration has no fixed order. The set sorts the paths, which keeps the films in
    // the same order for each request.
    const std::set<std::filesystem::path> files(std::filesystem::directory_iterator(folder), {});
    for (const std::filesystem::path& file : files) {
        nlohmann::json film = nlohmann::json::parse(ContentOf(file));
        // A film names its feed without the ending: "home" matches the request for "home.json". A
        // description without "feed" makes at() throw.
        if (feed != film.at("feed").get<std::string>().append(ending))
            continue;
        film["baseUrl"] = baseUrl;
        items.push_back(std::move(film));
    }
}

} // namespace

Reply Feed(std::string_view path, const std::filesystem::path& content, const std::string& origin) {
    const std::string_view feed = path.substr(FeedsPath.size());
    nlohmann::json items = nlohmann::json::array();
    for (const Tip& tip : tips)
        if (tip.feed == feed)
            items.push_back(ItemOf(tip));
    // Films get the path of the feeds as their base, which is where VideoFile answers.
    AddFilms(feed, content / "films", origin + std::string(FeedsPath), items);
    return {200, {{"Content-Type", "application/json"}}, nlohmann::json{{"storyMedias", items}}.dump()};
}

} // namespace Quarrow::Local
