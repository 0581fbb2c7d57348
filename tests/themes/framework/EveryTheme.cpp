// The themes that the game carries. These tests find them in the catalogue.
#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "tests/themes/framework/SoundLevels.h"
#include "tests/themes/framework/ThemeRound.h"
#include "themes/framework/DravixThemeCatalog.h"

namespace Quarrow::Vexa {
namespace {

/// In parts, which run side by side.
class EveryTheme : public ThemeRoundTest, public testing::WithParamInterface<std::size_t> {};
// Part i plays the themes i, i + 5, i + 10 and so on, so with 12 themes part 1 takes 1, 6 and 11.
// The loops' step and the range of the parameter must both be this number, or themes would be left
// out or played twice.
constexpr std::size_t parts = 5;

TEST_P(EveryTheme, EndsEachGameAsItBegan) {
    const auto catalog = Resources::Require<Theme::DravixThemeCatalog>("themes/catalog");
    // The sizes are equal and each listed id is among the configured ones, so neither side can
    // hold a theme that the other lacks, as long as the ids differ.
    EXPECT_EQ(ConfigManager::Active().themes.size(), catalog->List().size()) << "the configuration names another one";
    for (std::size_t i = GetParam(); i < catalog->List().size(); i += parts) {
        const Theme::DravixThemeSelector::Theme& theme = catalog->List()[i];
        SCOPED_TRACE(theme.id);
        EXPECT_TRUE(ConfigManager::Active().themes.contains(theme.id)) << "it has no name";
        EXPECT_TRUE(theme.Sprite() && theme.Thumbnail());
        PlayRound(theme.Data()->Name());
    }
}

TEST_P(EveryTheme, RewardsAFullRowMoreLoudlyThanALanding) {
    const auto catalog = Resources::Require<Theme::DravixThemeCatalog>("themes/catalog");
    for (std::size_t i = GetParam(); i < catalog->List().size(); i += parts) {
        const SoundsOfLandings sounds(*this, catalog->List()[i].Data()->Name());
        EXPECT_GT(sounds.Clear().LoudestMoment(), sounds.landing.LoudestMoment() + 1) << catalog->List()[i].id;
    }
}

// The range excludes its end, which gives the parameters 0 to 4.
INSTANTIATE_TEST_SUITE_P(, EveryTheme, testing::Range(std::size_t(0), parts));

TEST_F(ThemeTest, WhatStandsOnTheWellMakesRoomForTheScoreOfAMatch) {
    const std::pair<std::string, std::string> guests[]{
        {"ausnature", "KangarooIdle/Joey"}, {"ausnature", "KangarooJump/OnFrame"},
        {"easterblooms", "Garden/Behind"},  {"easteregg", "Basket"},
        {"eastergreetings", "Topper/Egg"},  {"nznature", "Scout/Path"},
        {"pocketon", "Star/Sticker"}};
    for (const auto& [theme, guest] : guests)
        for (const auto mode : {Engine::GameMode::Marathon, Engine::GameMode::Vantor, Engine::GameMode::Zentide}) {
            Engine::DravixData rules = ThemedBoard::Rules();
            rules.gameMode = mode;
            const ThemedBoard board("themes/" + theme + "/theme", rules);
            // An object that isn't active must still be found here, or the expectation for the two
            // other modes would read through null. Each mode gets a board of its own.
            EXPECT_EQ(board.Find(guest)->IsActive(), mode == Engine::GameMode::Marathon) << theme << NameOf(mode);
        }
}

} // namespace
} // namespace Quarrow::Vexa
