/*
 * Reads the configuration from a file, makes urls with a certain prefix lead to this server, and
 * keeps the result twice: as data and as encoded bytes. Change replaces both and raises the
 * version by one. The data is shared and const, so whoever holds the earlier one can go on reading
 * it.
 */
#include "server/Configuration.h"

#include "protocol/Encodings.h"
#include "server/Disk.h"
#include "server/Http.h"
#include "server/Secrets.h"

namespace Quarrow::Local {

namespace {

constexpr std::string_view standIn = "https://vexa.example/";

void PointTo(const std::string& origin, Config::Data& data) {
    const auto point = [&](VEXA::Text& url) {
        if (url.starts_with(standIn))
            url.replace(0, standIn.size(), origin + "/");
    };
    Config::Settings& settings = *data.settings;
    for (VEXA::Text* feed : {&settings.videosUrl, &settings.FTUEVideosUrl, &settings.OBVideosUrl, &settings.ZTVideosUrl,
                             &settings.ZTWinVideosUrl, &settings.ZTLoseVideosUrl})
        point(*feed);

    if (auto& paths = data.bundlePaths)
        for (VEXA::Text* path : {&paths->iosPath, &paths->androidPath, &paths->webglPath})
            point(*path);

    for (Config::MainMenuVideos& video : data.mainMenuVideos)
        point(video.url);
}

} // namespace

Configuration::Configuration(const std::filesystem::path& file, std::string ownOrigin) : origin(std::move(ownOrigin)) {
    auto read = VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, ContentOf(file));
    // Must come before the encoding, since the bytes, and the version that follows from them,
    // contain the origin.
    PointTo(origin, read);
    bytes = VEXA::Encode(VEXA::Encoding::Tiny, read);
    data = std::make_shared<const Config::Data>(std::move(read));
    // Seven hex digits give at most 268,435,455, which fits an int. Eight could exceed it and make
    // stoi throw.
    version = std::stoi(DigestOf(bytes).substr(0, 7), nullptr, 16);
}

std::string Configuration::Url() const {
    return origin + ConfigPath + "?version=" + std::to_string(version);
}

void Configuration::Change(const std::function<void(Config::Data&)>& edit) {
    // The edit works on a copy, so nothing has changed if it throws.
    Config::Data edited = *data;
    if (edit)
        edit(edited);
    bytes = VEXA::Encode(VEXA::Encoding::Tiny, edited);
    ++version;
    const std::lock_guard lock(mutex);
    data = std::make_shared<const Config::Data>(std::move(edited));
}

} // namespace Quarrow::Local
