// The deck, the foil and the stage lights of the HalloweenCards theme.
#include "runtime/drawing/Material.h"
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"

namespace Quarrow::Vexa {
namespace {

// Drops pieces that complete rows, or steps through short levels, and compares the effects, cards
// and lights of the theme with what is expected at given moments. Pooled effects are found by name
// through Taken, while the parts that belong to the board are looked up under its hub. Several
// checks come right after a drop, before a frame is played, because the theme answers the engine's
// events at once.
class HalloweenCardsThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/halloweencards/theme";

    static std::vector<float> HeightsOf(std::string_view effect) {
        std::vector<float> heights;
        for (const Ref<ParticleSystem>& taken : Taken<ParticleSystem>())
            if (taken->Object().Name() == effect)
                heights.push_back(taken->Object().Position().y);
        // The order in the pool says nothing about the rows, so the heights are sorted before they
        // are compared.
        std::ranges::sort(heights);
        return heights;
    }
    static Color LightOn(const ThemedBoard& board) {
        return board.Find("Curtain")->GetComponent<SpriteRenderer>()->color;
    }
    static float ShineOn(const ThemedBoard& board) {
        return board.Find("Well")->GetComponent<SpriteRenderer>()->OwnMaterial().GetFloat("_LevelShineProgress");
    }
};

TEST_F(HalloweenCardsThemeTest, OnlyFourRowsFanTheDeck) {
    using Heights = std::vector<float>;
    struct Case {
        std::vector<Engine::Point2Int> shape;
        Heights rows, fewRows, fourRows;
        std::string_view deck;
    };
    // Ten pieces side by side fill as many rows as the shape is high. Each row has an effect at
    // its own height, and one more plays in the middle: (0 + 2) / 2 = 1 for three rows, (0 + 3) /
    // 2 = 1.5 for four.
    for (const Case& clear : {Case{{{0, 0}, {0, 1}, {0, 2}}, {0, 1, 2}, {1}, {}, "Rest"},
                              Case{ThemedBoard::bar, {0, 1, 2, 3}, {}, {1.5f}, "Fan"}}) {
        const ThemedBoard board(path, ThemedBoard::Rules(clear.shape));
        board.Drop({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
        EXPECT_EQ(HeightsOf("HalloweenCardsRow"), clear.rows);
        EXPECT_EQ(HeightsOf("HalloweenCardsClear"), clear.fewRows);
        EXPECT_EQ(HeightsOf("HalloweenCardsFourRows"), clear.fourRows);
        Frame();
        EXPECT_EQ(board.Find("Deck")->GetComponent<Animator>()->State(), clear.deck);
        PlayEighths(24);
        EXPECT_TRUE(Taken<ParticleSystem>().empty()) << "each effect returns to its pool";
    }
}

TEST_F(HalloweenCardsThemeTest, CardsTurnOverFromTheMiddleAndTheStackJumps) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    // Columns 0 and 1 are four cells high, 2 to 7 two, and 8 and 9 empty. The block at 8 thus
    // clears rows 0 and 1, and the cell at height 2 falls to 0.
    board.Drop({0, 0, 2, 4, 6});
    PlayEighths(10);
    const Engine::Monomino& upper = board.CellAt(0, 2);
    std::vector<Ref<SceneObject>> row;
    // The views are collected before the clear, while the cells can still be found by place.
    // Columns 8 and 9 are empty yet, so eight cards are counted, not ten.
    for (int x = 0; x < 8; ++x)
        row.emplace_back(ViewOf(board.CellAt(x, 0))->Object());
    const auto cardsLeft = [&] {
        return std::ranges::count_if(row, [](const auto& card) { return card->LocalScale().x > 0; });
    };
    board.Drop({8});
    EXPECT_EQ(cardsLeft(), 6) << "the middle two go at once";
    EXPECT_EQ(HeightsOf("HalloweenCardsTurn").size(), 4u) << "in both rows";
    PlayEighths(2);
    // Pairs go outwards: 4 and 5, 3 and 6, 2 and 7. Of the eight counted cards 0 and 1 are left.
    EXPECT_EQ(cardsLeft(), 2);
    EXPECT_EQ(ViewOf(upper)->Object().Position().y, 2);
    PlayEighths(3);
    EXPECT_EQ(cardsLeft(), 0);
    EXPECT_EQ(ViewOf(upper)->Object().Position().y, 0);
}

TEST_F(HalloweenCardsThemeTest, EachLevelChangesTheLightAndShinesOnTheCard) {
    constexpr int steps = 10;
    Engine::DravixData rules = ThemedBoard::Rules();
    // Six short levels lead to the seventh, which is long enough to stay for the rest of the test.
    rules.stepsPerLevel = {steps, steps, steps, steps, steps, steps, 100000};
    const ThemedBoard board(path, rules);
    std::vector<Color> lights{LightOn(board)};
    EXPECT_EQ(ShineOn(board), 0);
    for (int level = 2; level <= 7; ++level) {
        board.Advance(steps);
        lights.push_back(LightOn(board));
        PlayEighths(2); // the next level comes while this one still shines
        EXPECT_GT(ShineOn(board), 0);
    }
    EXPECT_NE(lights[0], lights[1]);
    // Index 0 is level 1. The lights repeat after five, so level 6 looks like level 1 and level 7
    // like level 2.
    EXPECT_EQ(lights[5], lights[0]);
    EXPECT_EQ(lights[6], lights[1]);
    PlayEighths(8);
    EXPECT_EQ(ShineOn(board), 0);
}

} // namespace
} // namespace Quarrow::Vexa
