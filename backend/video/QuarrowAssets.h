// The story-video feed: a JSON document that lists videos, each in one or more renditions.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <string>
#include <vector>

namespace Quarrow::Scripts::Utils::jsonObjects {

enum class AssetType { Videos = 2, Images = 3 };

/// One rendition of a video.
struct Asset {
    std::string containerType;
    /// The URL, relative to the item's baseUrl.
    std::string url;
    std::string type;
    std::int32_t width = 0, height = 0, duration = 0;
    std::string videoCodec;
    std::int32_t videoBps = 0;
    std::string audioCodec;
    std::int32_t audioBps = 0, audioSampleRate = 0;
};

struct StoryMedia {
    std::string title;
    AssetType type{};
    std::string id, aspectFill, baseUrl;
    std::int64_t updatedTs = 0;
    /// Items that share their first tag belong together.
    std::vector<std::string> tags;
    std::vector<Asset> assets;
    std::string originalName;

    // These four throw when there is no rendition. Among equal bitrates the first wins.
    /// The best rendition within the configured bitrate, or else the lowest.
    static const Asset& GetAsset(const std::vector<Asset>& assets);
    static const Asset& GetLowQualityAsset(const std::vector<Asset>& assets);
    std::string GetUrlForAsset() const { return baseUrl + GetAsset(assets).url; }
    std::string GetLowQualityUrlForAsset() const { return baseUrl + GetLowQualityAsset(assets).url; }

    bool HasTags() const { return !tags.empty(); }
    bool Equals(const StoryMedia& other) const { return id == other.id; }
};

struct QuarrowAssets {
    /// Lists in the document are cut to this length.
    static constexpr std::size_t maxListLength = 100;
    static constexpr std::size_t maxTextBytes = 2048;

    std::vector<StoryMedia> storyMedias;
};

/// Reads the feed. Missing values and nulls stay empty. Throws for a value of another type, and for a text that is too
/// long.
void from_json(const nlohmann::json& document, QuarrowAssets& feed);

} // namespace Quarrow::Scripts::Utils::jsonObjects

namespace Quarrow::Vexa {
using Scripts::Utils::jsonObjects::QuarrowAssets;
using Scripts::Utils::jsonObjects::StoryMedia;
} // namespace Quarrow::Vexa
