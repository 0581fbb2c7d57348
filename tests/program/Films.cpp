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

TEST_P(Films, TheLastVideoOfAFeedIsAFileAsTheFeedDescribesIt) {
    const FilmCase& expected = GetParam();
    const auto feed = nlohmann::json::parse(Local::Feed("/videos/" + expected.feed + ".json", CONTENT, "").body);
    const nlohmann::json& item = feed.at("storyMedias").back();
    const nlohmann::json& film = item.at("assets").at(0);
    const std::string name = item.at("originalName");
    const int seconds = film.at("duration");
    EXPECT_GE(seconds, expected.leastSeconds);
    EXPECT_LE(seconds, expected.mostSeconds);

    EXPECT_TRUE(std::string(film.at("url")).starts_with(name + "?")) << "the address tells the version";

    const double bytes = double(file_size(std::filesystem::path(CONTENT "/videos") / name));
    EXPECT_LT(bytes, 60 * 200'000 / 8) << "it has to come within a lobby's minute at 200 kbit/s";
    EXPECT_NEAR(bytes, seconds * (film.at("videoBps").get<int>() + film.at("audioBps").get<int>()) / 8.0, bytes / 10);
}

// The film in the lobby of a cup runs in step with the event's clock, so it lasts a little longer than a lobby.
INSTANTIATE_TEST_SUITE_P(Feeds, Films,
                         testing::Values(FilmCase{"home", 15, 30}, FilmCase{"cup-lobby", 61, 64},
                                         FilmCase{"cup-won", 8, 15}, FilmCase{"cup-lost", 8, 15}));

} // namespace Quarrow::Testing
