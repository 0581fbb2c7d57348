// What only the Anime theme does.
#include "runtime/drawing/Material.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/Scene.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/anime/AnimeThemeBehaviour.h"

namespace Quarrow::Vexa {
namespace {

using AnimeThemeTest = ThemeTest;

TEST_F(AnimeThemeTest, EachLevelTurnsDayIntoNightOrBack) {
    constexpr int stepsOfLevel = 500;
    Engine::DravixData rules = ThemedBoard::Rules();
    // Fifteen levels of equal length, so that one Advance of 500 steps brings exactly one change
    // of level.
    rules.stepsPerLevel.assign(15, stepsOfLevel);
    const ThemedBoard board("themes/anime/theme", rules);
    const auto sky = board.Find("Backdrop/Sky")->GetComponent<SpriteRenderer>();
    const auto moon = board.Find("Backdrop/Moon")->GetComponent<SpriteRenderer>();
    // The blend is 1 by day and 0 by night, and the moon's opacity is its complement.
    const auto daylight = [&] { return sky->OwnMaterial().GetFloat("_Blend"); };

    EXPECT_EQ(daylight(), 1);
    EXPECT_EQ(moon->color.a, 0);
    board.Advance(stepsOfLevel);
    PlayEighths(4);
    // Halfway after four eighths of a second. The tolerance is just wider than one such frame's
    // share of a fade that lasts a second.
    EXPECT_NEAR(daylight(), 0.5f, 0.13f);
    EXPECT_NEAR(moon->color.a, 1 - daylight(), 0.001f);
    PlayEighths(6);
    EXPECT_EQ(daylight(), 0);
    EXPECT_EQ(moon->color.a, 1);
    board.Advance(stepsOfLevel);
    PlayEighths(10);
    EXPECT_EQ(daylight(), 1);
    EXPECT_EQ(moon->color.a, 0);
}

TEST_F(AnimeThemeTest, ItSoundsWhenAPartOfThePenaltyIsWorkedOff) {
    using Engine::GatePenaltyType;
    // The test raises the events itself, without an engine behind them, and passes this null key
    // wherever one is asked for.
    const Engine::DravixEngineObservables::Key* key = nullptr;
    Engine::DravixEngineObservables gates(key, Engine::DravixEngineOptions::None);
    const ThemedBoard board("themes/anime/theme", ThemedBoard::Rules());
    Scene::FindComponent<Theme::Vektra3d::AnimeThemeBehaviour>()->SetupZentide(gates);
    const auto soundsFor = [&](int rows) {
        // Sounds made earlier are discarded first, so that the result holds only what this
        // milestone caused.
        TakeSounds();
        gates.Raise(key, gates.OnUpdateGatePenaltyMilestone, GatePenaltyType::GarbageWell, rows);
        return TakeSounds();
    };
    const std::vector<std::string> none, relief{"relief"};

    gates.Raise(key, gates.OnStartGate, 1, 2, 1, 1000, 60.0f);
    EXPECT_EQ(soundsFor(3), none);
    EXPECT_EQ(soundsFor(2), relief);
    // Only a fall to a value above zero sounds: 3 to 2 does, but a repeated 2, the end at 0 and a
    // rise to 4 do not.
    EXPECT_EQ(soundsFor(2), none);
    EXPECT_EQ(soundsFor(0), none);
    EXPECT_EQ(soundsFor(4), none);
    // The last value was 4, so 3 would count as a fall if the new gate did not start afresh.
    gates.Raise(key, gates.OnStartGate, 2, 2, 1, 1000, 60.0f);
    EXPECT_EQ(soundsFor(3), none);
}

} // namespace
} // namespace Quarrow::Vexa
