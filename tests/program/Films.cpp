// What the build has made for the home screen's feed.
#include "server/Feeds.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Quarrow::Testing {

TEST(Films, TheFirstVideoAtHomeIsAFileAsTheFeedDescribesIt) {
    const auto feed = nlohmann::json::parse(Local::Feed("/videos/home.json", CONTENT, "").body);
    const nlohmann::json& film = feed.at("storyMedias").at(0).at("assets").at(0);
    const int seconds = film.at("duration");
    EXPECT_GE(seconds, 15);
    EXPECT_LE(seconds, 30);

    const double bytes = double(file_size(std::filesystem::path(CONTENT "/videos") / std::string(film.at("url"))));
    EXPECT_LT(bytes, 2e6);
    EXPECT_NEAR(bytes, seconds * (film.at("videoBps").get<int>() + film.at("audioBps").get<int>()) / 8.0, bytes / 10);
}

} // namespace Quarrow::Testing
