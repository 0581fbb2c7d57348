/*
 * Checks that films found in the content folder are added to the home feed after the tips that are
 * there without them, with the server's address, and that the tips and the other feed stay as they
 * were.
 */
#include "server/content/Feeds.h"

#include "runtime/stage/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Quarrow::Local {

TEST(Feeds, FilmsFollowTheFirstTipsAtHomeWithTheServersAddress) {
    const Testing::TemporaryFolder content;
    const auto items = [&](const std::string& feed) {
        return nlohmann::json::parse(Feed("/videos/" + feed, content.Path(), "http://here").body).at("storyMedias");
    };
    const nlohmann::json tips = items("home.json"), welcome = items("welcome.json");
    EXPECT_GT(tips.size(), 1u);

    // Written in the wrong order, so that the feed must sort them itself.
    content.Write("films/b.json", R"({"title": "B", "feed": "home"})");
    content.Write("films/a.json", R"({"title": "A", "feed": "home"})");
    nlohmann::json all = items("home.json");
    const auto films = all.begin() + std::ptrdiff_t(tips.size());
    EXPECT_EQ(films[0], (nlohmann::json{{"title", "A"}, {"feed", "home"}, {"baseUrl", "http://here/videos/"}}));
    EXPECT_EQ(films[1]["title"], "B");
    all.erase(films, all.end());
    EXPECT_EQ(all, tips);
    EXPECT_EQ(items("welcome.json"), welcome);
}

} // namespace Quarrow::Local
