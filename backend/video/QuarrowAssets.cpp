/*
 * Turns the JSON of the video feed into typed structures and picks the rendition to play.
 * from_json starts at the root; Members looks up a key and hands its value to the Read overload
 * for the member's type, which for objects and lists descends again. A value that doesn't fit
 * throws, and what was read before it stays in the feed. The two choosers return a reference into
 * the list they were given, so that list must outlive the result.
 */
#include "backend/video/QuarrowAssets.h"

#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "base/Exception.h"
#include "protocol/config.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Quarrow::Scripts::Utils::jsonObjects {

namespace {

using Json = nlohmann::json;

// Declared ahead for the list template: argument-dependent lookup doesn't search an unnamed
// namespace, so the template finds just the overloads that precede it.
void Read(const Json& json, Asset& asset);
void Read(const Json& json, StoryMedia& media);

void Require(bool holds, std::string_view what) {
    if (!holds)
        throw Exception("The video feed has a value that is no " + std::string(what));
}

void Read(const Json& json, std::string& text) {
    Require(json.is_string() && json.get_ref<const std::string&>().size() <= QuarrowAssets::maxTextBytes, "short text");
    json.get_to(text);
}

template <std::integral Number>
void Read(const Json& json, Number& number) {
    Require(json.is_number_integer(), "whole number");
    json.get_to(number);
    // The conversion drops high bits silently: in a 32-bit member 3000000000 becomes -1294967296,
    // which differs from the JSON value and throws.
    Require(json == number, "number of its size");
}

// Numbers without an enumerator are kept, so code that switches on the type must expect others
// than 2 and 3.
void Read(const Json& json, AssetType& type) {
    std::int32_t number = 0;
    Read(json, number);
    type = AssetType(number);
}

template <class Item>
void Read(const Json& json, std::vector<Item>& items) {
    Require(json.is_array(), "list");
    items.resize(std::min(json.size(), QuarrowAssets::maxListLength));
    // A null entry keeps its place as a default item: [null, "a"] gives an empty text and then
    // "a".
    for (std::size_t i = 0; i < items.size(); ++i)
        if (!json[i].is_null())
            Read(json[i], items[i]);
}

class Members {
public:
    explicit Members(const Json& object) : object(object) { Require(object.is_object() || object.is_null(), "object"); }

    // A missing or null value leaves the member as it was. Returning itself lets the calls be
    // chained.
    Members& operator()(const char* key, auto& member) {
        if (const auto value = object.find(key); value != object.end() && !value->is_null())
            Read(*value, member);
        return *this;
    }

private:
    const Json& object;
};

void Read(const Json& json, Asset& asset) {
    Members read(json);
    read("containerType", asset.containerType)("url", asset.url)("type", asset.type);
    read("width", asset.width)("height", asset.height)("duration", asset.duration);
    read("videoCodec", asset.videoCodec)("videoBps", asset.videoBps);
    read("audioCodec", asset.audioCodec)("audioBps", asset.audioBps)("audioSampleRate", asset.audioSampleRate);
}

void Read(const Json& json, StoryMedia& media) {
    Members read(json);
    read("title", media.title)("type", media.type)("id", media.id)("aspectFill", media.aspectFill);
    read("baseUrl", media.baseUrl)("updatedTs", media.updatedTs)("tags", media.tags)("assets", media.assets);
    read("originalName", media.originalName);
}

} // namespace

void from_json(const Json& document, QuarrowAssets& feed) {
    Members read(document);
    read("storyMedias", feed.storyMedias);
}

const Asset& StoryMedia::GetAsset(const std::vector<Asset>& assets) {
    const std::int32_t maxVideoBitrate = Vexa::ConfigManager::Active().settings->maxVideoBitrate;
    // Starting from the lowest gives an answer even when all exceed the limit. With 800, 1500 and
    // 3000, a limit of 2000 ends at 1500, and a limit of 500 stays at 800.
    const Asset* chosen = &GetLowQualityAsset(assets);
    for (const Asset& asset : assets)
        if (asset.videoBps > chosen->videoBps && asset.videoBps <= maxVideoBitrate)
            chosen = &asset;
    Vexa::L::Class("Returning asset: " + chosen->url);
    return *chosen;
}

const Asset& StoryMedia::GetLowQualityAsset(const std::vector<Asset>& assets) {
    // For an empty list min_element would return the end, which must not be dereferenced.
    if (assets.empty())
        throw Exception("The video has no rendition");
    return *std::ranges::min_element(assets, {}, &Asset::videoBps);
}

} // namespace Quarrow::Scripts::Utils::jsonObjects
