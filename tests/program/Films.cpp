// What the build has made for the video feeds.
#include "server/content/Feeds.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Quarrow::Testing {

struct FilmCase {
    std::string feed;
    int leastSeconds, mostSeconds;
};

class Films : public testing::TestWithParam<FilmCase> {};

TEST_P(Films, TheFirstVideoOfAFeedIsAFileAsTheFeedDescribesIt) {
    const FilmCase& expected = GetParam();
    const auto feed = nlohmann::json::parse(Local::Feed("/videos/" + expected.feed + ".json", CONTENT, "").body);
    const nlohmann::json& film = feed.at("storyMedias").at(0).at("assets").at(0);
    const int seconds = film.at("duration");
    EXPECT_GE(seconds, expected.leastSeconds);
    EXPECT_LE(seconds, expected.mostSeconds);

    const double bytes = double(file_size(std::filesystem::path(CONTENT "/videos") / std::string(film.at("url"))));
    EXPECT_LT(bytes, 4e6);
    EXPECT_NEAR(bytes, seconds * (film.at("videoBps").get<int>() + film.at("audioBps").get<int>()) / 8.0, bytes / 10);
}

// The film in the lobby of a cup runs in step with the event's clock, so it lasts a little longer than a lobby.
INSTANTIATE_TEST_SUITE_P(Feeds, Films,
                         testing::Values(FilmCase{"home", 15, 30}, FilmCase{"cup-lobby", 61, 64},
                                         FilmCase{"cup-won", 8, 15}, FilmCase{"cup-lost", 8, 15}));

} // namespace Quarrow::Testing
