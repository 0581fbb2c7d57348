// The dusk, the fern and the crumbling stones of the NzDuskfern theme.
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"

namespace Quarrow::Vexa {
namespace {

// Watches how the scenery answers drops, clears, levels and a battle: the sky through its
// material, the fern through its colour, the ball through its animator and the camera through its
// view size. Most of these glow for a while and must come back to rest, so the tests compare a
// moment soon after the event with one a few seconds later. Crumbling stones, rows and beams are
// pooled effects, counted right after the drop before a frame is played.
class NzDuskfernTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/nzduskfern/theme";

    static Ref<SpriteRenderer> Sprite(const ThemedBoard& board, std::string_view name) {
        return board.Find(name)->GetComponent<SpriteRenderer>();
    }
    static float Sky(const ThemedBoard& board, std::string_view property) {
        return Sprite(board, "Sky")->OwnMaterial().GetFloat(property);
    }
    // Green stands for the whole light: at 0 the fern is dark.
    static float LightOfFern(const ThemedBoard& board) { return Sprite(board, "Fern")->color.g; }
    static std::string_view Ball(const ThemedBoard& board) {
        return board.Find("Ball")->GetComponent<Animator>()->State();
    }
    static float ViewSize() { return Camera::Main()->orthographicSize; }

    static std::vector<Ref<ParticleSystem>> Effects(std::string_view name) {
        std::vector<Ref<ParticleSystem>> effects = Taken<ParticleSystem>();
        std::erase_if(effects, [&](const auto& effect) { return !effect->Object().Name().starts_with(name); });
        return effects;
    }
};

TEST_F(NzDuskfernTest, ClearedStonesCrumbleAtOnceAndOnlyFourRowsSetTheBallRolling) {
    struct Case {
        std::vector<Engine::Point2Int> shape;
        std::initializer_list<int> columns;
        std::size_t rows;
        std::string_view ball;
    };
    // Taken before a board exists. Each round has to bring the camera back to exactly this size,
    // or the next one would start from a wrong view.
    const float sizeAtRest = ViewSize();
    for (const auto& [shape, columns, rows, ball] :
         {Case{ThemedBoard::block, {0, 2, 4, 6, 8}, 2, "Rest"},
          Case{ThemedBoard::bar, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, 4, "Roll"}}) {
        SCOPED_TRACE(rows);
        const ThemedBoard board(path, ThemedBoard::Rules(shape));
        std::vector<Ref<MonominoObject>> cleared;
        // Keeps only the cells that still have a view when this handler runs. The list staying
        // empty thus shows that the theme has given the views back during the event, without
        // waiting for a frame.
        const Subscription watch =
            board.Game().Observables().OnClearLines.Add([&](float, Engine::Monominos cells, std::span<const int>) {
                for (const Engine::Monomino* cell : cells)
                    if (ViewOf(*cell))
                        cleared.push_back(ViewOf(*cell));
            });
        board.Drop(columns);
        board.Game().Observables().OnClearLines.Remove(watch);
        EXPECT_TRUE(cleared.empty()) << "their views are back in the pool when the event has been raised";
        // One effect for each cell and one for each row: 20 and 2 for the blocks, 40 and 4 for the
        // bars.
        EXPECT_EQ(Effects("NzDuskfernDissolve").size(), 10 * rows);
        EXPECT_EQ(Effects("NzDuskfernRow").size(), rows);

        Frame(eighth);
        EXPECT_EQ(Ball(board), ball);
        EXPECT_GT(Sky(board, "_FlashBoost"), 0);
        EXPECT_LT(ViewSize(), sizeAtRest);
        // The last drop lights the fern as well. After this second that light is gone, and what
        // still shines comes from the four rows.
        PlayEighths(8);
        EXPECT_EQ(LightOfFern(board) > 0, rows == 4);
        PlayEighths(16);
        EXPECT_EQ(LightOfFern(board), 0);
        EXPECT_EQ(Sky(board, "_FlashBoost"), 0);
        EXPECT_EQ(ViewSize(), sizeAtRest);
    }
}

TEST_F(NzDuskfernTest, ADropLightsItsColumnsAndTheFootOfTheFern) {
    for (const auto& [shape, width] : {std::pair(ThemedBoard::bar, 1.0f), {ThemedBoard::block, 2.0f}}) {
        const ThemedBoard board(path, ThemedBoard::Rules(shape));
        board.Drop({6});
        const std::vector<Ref<ParticleSystem>> beams = Effects("NzDuskfernBeam");
        ASSERT_EQ(beams.size(), 1u);
        EXPECT_EQ(beams[0]->sizeScale.y, width);
        // The beam stands in the middle of the columns the piece covers: 6 for the bar, 6 + (2 -
        // 1) / 2 = 6.5 for the block.
        EXPECT_EQ(beams[0]->Object().Position(), Vector3(6 + (width - 1) / 2, 10, 0));
        EXPECT_GT(LightOfFern(board), 0);
        PlayEighths(16);
        EXPECT_EQ(LightOfFern(board), 0);
    }
}

TEST_F(NzDuskfernTest, EachLevelTintsTheDuskAndSendsARingThroughItUntilAGlowEnds) {
    Engine::DravixData rules = ThemedBoard::Rules(ThemedBoard::bar);
    // Each pass of the loop below takes 100 steps and so exactly one level.
    rules.stepsPerLevel.assign(15, 100);
    const ThemedBoard board(path, rules);
    std::vector<Color> tints{Sprite(board, "Sky")->color};
    for (int level = 2; level <= 6; ++level) {
        board.Advance(100);
        Frame(eighth);
        // The ring starts anew from a low offset at each level, although the one before has left
        // it at 1.3, where it stays after running out.
        EXPECT_LT(Sky(board, "_PulseOffset"), 0.5f);
        PlayEighths(16);
        EXPECT_NEAR(Sky(board, "_PulseOffset"), 1.3f, 0.001f);
        tints.push_back(Sprite(board, "Sky")->color);
    }
    // Six tints are collected, from level 1 to level 6. With five in turn the sixth equals the
    // first, and adjacent_find makes sure that neighbours differ.
    EXPECT_EQ(tints.front(), tints.back()) << "there are five tints";
    EXPECT_EQ(std::ranges::adjacent_find(tints), tints.end());

    // A drop and a wipe make the scene glow. The offset keeps its 1.3 while the glow lasts and
    // goes back to 0 when it ends.
    board.Drop({2});
    board.Game().GoVantor();
    PlayEighths(8);
    EXPECT_NEAR(Sky(board, "_PulseOffset"), 1.3f, 0.001f);
    PlayEighths(24);
    EXPECT_EQ(Sky(board, "_PulseOffset"), 0);
}

TEST_F(NzDuskfernTest, ABattleThatWipesTheBoardLightsTheFernButLeavesTheBall) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::bar));
    board.Drop({2});
    // Lets the light of the drop die away, so that the light seen later can only come from the
    // wipe, and the view size is read at rest.
    PlayEighths(16);
    const float sizeAtRest = ViewSize();
    board.Game().GoVantor();
    // After 0.05 seconds the fern is still dark; after 0.05 + 0.25 = 0.3 it is lit.
    Frame(0.05f);
    EXPECT_EQ(LightOfFern(board), 0) << "the wipe waits for a moment";
    PlayEighths(2);
    EXPECT_GT(LightOfFern(board), 0);
    EXPECT_GT(Sky(board, "_FlashBoost"), 0);
    EXPECT_LT(ViewSize(), sizeAtRest);
    EXPECT_EQ(Ball(board), "Rest");
}

} // namespace
} // namespace Quarrow::Vexa
