/*
 * Builds a feed as JSON by picking the tips that belong to it from a fixed table.
 */
#include "server/Feeds.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Local {

namespace {

struct Tip {
    std::string_view feed, cartoon, title;
};

// A feed keeps this order: home.json lists its four tips from "turn" to "clear-four".
constexpr Tip tips[] = {
    {"welcome.json", "fill-a-row", "Fill a row to clear it"},
    {"first-game.json", "move", "Drag to move a piece"},
    {"home.json", "turn", "Tap to turn a piece"},
    {"home.json", "drop", "Flick down to drop"},
    {"home.json", "hold", "Flick up to hold a piece"},
    {"home.json", "clear-four", "Clear four rows at once"},
};

nlohmann::json ItemOf(const Tip& tip) {
    constexpr int videoType = 2;
    const nlohmann::json rendition{{"url", tip.cartoon}};
    return {{"title", tip.title},    {"type", videoType},           {"id", tip.cartoon},
            {"baseUrl", "cartoon:"}, {"originalName", tip.cartoon}, {"assets", nlohmann::json::array({rendition})}};
}

} // namespace

// What follows FeedsPath is compared with the feed of each tip. Without a match, "storyMedias" is
// still there as an empty array. A path shorter than FeedsPath would make substr throw.
Reply Feed(std::string_view path) {
    nlohmann::json items = nlohmann::json::array();
    for (const Tip& tip : tips)
        if (tip.feed == path.substr(FeedsPath.size()))
            items.push_back(ItemOf(tip));
    return {200, {{"Content-Type", "application/json"}}, nlohmann::json{{"storyMedias", items}}.dump()};
}

} // namespace Quarrow::Local
