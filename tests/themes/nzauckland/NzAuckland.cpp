// The squashed cells, the fireworks and the water of the NzAuckland theme.
#include "tests/themes/framework/ThemedBoard.h"

namespace Quarrow::Vexa {
namespace {

// Plays clears, levels and garbage on the theme and reads colours, scales and positions at chosen
// moments. Cells are followed through the engine's references, whose views are asked for anew at
// each check, because a cell loses its view when that returns to the pool. Fireworks and water
// belong to a board and are looked up there, while the flags come from the shared pool. Rules are
// changed before a board is made, since it works on its own copy.
class NzAucklandThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/nzauckland/theme";

    static Color ColorOf(const Engine::Monomino& cell) {
        return ViewOf(cell)->Object().GetComponent<SpriteRenderer>()->color;
    }
    static std::vector<Vector3> PlacesOfFlags() {
        std::vector<Vector3> places;
        for (const auto& effect : Taken<ParticleSystem>())
            if (effect->Object().Name() == "NzAucklandFlags")
                places.push_back(effect->Object().Position());
        return places;
    }
    static int CountFireworks(const ThemedBoard& board) {
        // Adds one for each system that is alive, so 6 means that all five rockets and their
        // reflections play.
        int count = 0;
        for (const std::string_view name : {"Rocket1", "Rocket2", "Rocket3", "Rocket4", "Rocket5", "Reflections"})
            count += board.Find(name)->GetComponent<ParticleSystem>()->IsAlive();
        return count;
    }
};

TEST_F(NzAucklandThemeTest, ClearedCellsAreSquashedBeforeTheStackFalls) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({0, 0, 2, 4, 6});
    PlayEighths(10);
    // The block at 8 clears rows 0 and 1. The cell at height 2 stays on the board and falls by
    // two.
    const Engine::Monomino &cleared = board.CellAt(0, 0), &falling = board.CellAt(0, 2);
    const auto scale = [&] { return ViewOf(cleared)->Object().Scale(); };
    const auto height = [&] { return ViewOf(falling)->Object().Position().y; };
    board.Drop({8});
    Frame(0);
    EXPECT_EQ(ColorOf(cleared), Color::White());
    EXPECT_EQ(scale(), Vector3(1));
    PlayEighths(2);
    // The height shrinks evenly to nothing within the first half second, and only then does the
    // stack start to fall.
    EXPECT_EQ(scale(), Vector3(1, 0.5f, 1));
    PlayEighths(2);
    EXPECT_EQ(scale(), Vector3(1, 0, 1));
    EXPECT_EQ(height(), 2);
    PlayEighths(2);
    // Halfway through its half second the cell has done 0.5 * 0.5 * 0.5 = 0.125 of the way: 2 - 2
    // * 0.125 = 1.75.
    EXPECT_EQ(height(), 1.75f) << "it falls faster and faster";
    EXPECT_EQ(scale(), Vector3(1, 0, 1));
    PlayEighths(2);
    EXPECT_FALSE(ViewOf(cleared));
    EXPECT_EQ(height(), 0);
}

TEST_F(NzAucklandThemeTest, OnlyFourRowsHaveEffects) {
    const ThemedBoard two(path, ThemedBoard::Rules(ThemedBoard::block));
    two.Drop({0, 2, 4, 6, 8});
    // This has to come before the second board is made, as the flags of both boards would be found
    // in the same pool.
    EXPECT_EQ(CountFireworks(two), 0);
    EXPECT_TRUE(PlacesOfFlags().empty());

    const ThemedBoard four(path, ThemedBoard::Rules(ThemedBoard::bar));
    four.Drop({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
    EXPECT_EQ(CountFireworks(four), 6);
    // A single effect in the middle of the cleared field: (0 + 9) / 2 = 4.5 across and (0 + 3) / 2
    // = 1.5 up.
    EXPECT_EQ(PlacesOfFlags(), std::vector{Vector3(4.5f, 1.5f, -0.5f)});
}

TEST_F(NzAucklandThemeTest, TheLightOnTheWaterRestsOutOfSightHoweverFastLevelsFollow) {
    Engine::DravixData rules = ThemedBoard::Rules();
    // Level 2 comes at step 100 and level 3 at step 150. The test stops at 110 and 160, with only
    // half a second played in between, so the second light starts while the first is still on its
    // way.
    rules.stepsPerLevel = {100, 50, 100000};
    const ThemedBoard board(path, rules);
    const auto shine = board.Find("Shine")->GetComponent<SpriteRenderer>();
    const auto offset = [&] { return shine->OwnMaterial().GetTextureOffset("_MaskTex"); };
    // An offset of 0.8 is the place of rest, to which the light must return after both levels.
    EXPECT_EQ(offset(), Vector2(0.8f, 0));
    board.Advance(110);
    PlayEighths(4);
    EXPECT_LT(offset().x, 0.8f);
    EXPECT_TRUE(shine->Enabled());
    board.Advance(50);
    PlayEighths(4);
    EXPECT_EQ(board.Game().CurrentLevel(), 3);
    EXPECT_LT(offset().x, 0.8f);
    // Two seconds after the last level the light is back, and its renderer is switched off rather
    // than left drawing nothing.
    PlayEighths(12);
    EXPECT_EQ(offset(), Vector2(0.8f, 0));
    EXPECT_FALSE(shine->Enabled());
}

TEST_F(NzAucklandThemeTest, GarbageFlashesWhiteAndRestsOnBlack) {
    Engine::DravixData rules = ThemedBoard::Rules();
    rules.trials = {.transitionDuration = 30,
                    .trialGateDatas = {{60, 1, 1000000, 1, Engine::GatePenaltyType::GarbageRandom, 1}}};
    const ThemedBoard board(path, rules);
    std::vector<const Engine::Monomino*> garbage;
    board.Game().Observables().OnCreateMonominos.Add(
        [&](float, auto, Engine::Monominos cells) { garbage.assign(cells.begin(), cells.end()); });
    // The limit lets the test fail instead of running forever if no garbage comes. The check after
    // it matters too, since loops over an empty list would pass without comparing a colour.
    for (int step = 0; step < 1000 && garbage.empty(); ++step)
        board.Advance(1);
    ASSERT_FALSE(garbage.empty());
    // The seconds are lengths of frames, not times: the colours are read 0.1, 0.25, 0.35 and 0.45
    // seconds after the garbage has appeared.
    for (const auto& [seconds, color] :
         {std::pair(0.1f, Color::Black()), {0.15f, Color::White()}, {0.1f, Color::White()}, {0.1f, Color::Black()}}) {
        Frame(seconds);
        for (const Engine::Monomino* cell : garbage)
            EXPECT_EQ(ColorOf(*cell), color);
    }
}

TEST_F(NzAucklandThemeTest, TheYachtBehindTheFrameLeavesRoomForMoreScores) {
    // Only the yacht behind the frame depends on both other modes; the near one stays in each, and
    // the level's title goes in Vantor alone.
    for (const auto& [mode, isShown] : {std::pair(Engine::GameMode::Marathon, true),
                                        {Engine::GameMode::Vantor, false},
                                        {Engine::GameMode::Zentide, false}}) {
        Engine::DravixData rules = ThemedBoard::Rules();
        rules.gameMode = mode;
        const ThemedBoard board(path, rules);
        EXPECT_EQ(board.Find("Yacht")->IsActive(), isShown) << int(mode);
        EXPECT_TRUE(board.Find("NearYacht")->IsActive());
        EXPECT_EQ(board.Find("LevelTitle")->IsActive(), mode != Engine::GameMode::Vantor);
    }
}

} // namespace
} // namespace Quarrow::Vexa
