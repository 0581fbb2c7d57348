// The eggs and the animals of the EasterEgg theme.
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa {
namespace {

using Engine::TetrominoLetter;

class EasterEggThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/easteregg/theme";

    // Returns the taken systems themselves and not just their places, so that a test can also read
    // colours, sizes and children.
    static std::vector<Ref<ParticleSystem>> Effects(std::string_view name) {
        std::vector<Ref<ParticleSystem>> effects = Taken<ParticleSystem>();
        std::erase_if(effects, [&](const auto& effect) { return effect->Object().Name() != name; });
        return effects;
    }
    static std::string_view State(const ThemedBoard& board, std::string_view animals) {
        return board.Find(animals)->GetComponent<Animator>()->State();
    }
    static int LeavesOf(const ThemedBoard& board) {
        return board.Find("Leaves")->GetComponent<ParticleSystem>()->LiveCount();
    }
    static Color ColorOf(const Engine::Monomino& cell) {
        return ViewOf(cell)->Object().GetComponent<SpriteRenderer>()->color;
    }
};

TEST_F(EasterEggThemeTest, ClearedEggsVanishAtOnceAndBurstInTheirOwnColors) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    const auto theme = board.hub->Theme()->ThemeBehaviour().As<Theme::RecipeThemeBehaviour>();
    std::set<TetrominoLetter> letters;
    board.Game().Observables().OnClearLines.Add([&](float, Engine::Monominos cells, auto&&...) {
        const auto bursts = Effects("EasterEggBurst");
        EXPECT_EQ(bursts.size(), cells.size());
        for (const Engine::Monomino* cell : cells) {
            EXPECT_EQ(ColorOf(*cell), Color::Clear());
            // A burst is matched by place and colour together, since cells of several letters
            // clear at once and the right colour in the wrong cell must not pass.
            EXPECT_TRUE(std::ranges::any_of(bursts, [&](const auto& burst) {
                return burst->Object().Position() == Vector3(cell->Point().x, cell->Point().y, 0)
                       && burst->StartColor() == theme->GetMinoColor(cell->Letter());
            })) << ToString(*cell);
            letters.insert(cell->Letter());
        }
    });
    board.Drop({0, 2, 4, 6, 8});
    // The pieces share the block's shape but keep their own letters. At least three letters must
    // clear, or the colour check would prove little.
    EXPECT_GT(letters.size(), 2u);
    EXPECT_EQ(theme->GetMinoColor(TetrominoLetter::T), Parse<Color>("piece-t"));
    EXPECT_EQ(theme->GetMinoColor(TetrominoLetter::G), Color::White());
}

TEST_F(EasterEggThemeTest, OnlyFourRowsMakeTheChicksRun) {
    const ThemedBoard two(path, ThemedBoard::Rules(ThemedBoard::block));
    two.Drop({0, 2, 4, 6, 8});
    // The drop sets off the animation, but the state is read after a frame in which the animator
    // can change it.
    Frame();
    EXPECT_EQ(State(two, "Chicks"), "Peck");
    EXPECT_EQ(LeavesOf(two), 0);
    EXPECT_EQ(Effects("EasterEggChicks").size(), 1u);

    // The first board still stands, but its small group of chicks has another name, so the count
    // below needs no wait.
    const ThemedBoard four(path, ThemedBoard::Rules(ThemedBoard::bar));
    four.Drop({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
    Frame();
    EXPECT_EQ(State(four, "Chicks"), "Run");
    EXPECT_GT(LeavesOf(four), 0);
    EXPECT_EQ(Effects("EasterEggManyChicks").size(), 1u);
}

TEST_F(EasterEggThemeTest, ADropFillsThePiecesColumnsAndWobblesTheBasket) {
    struct Case {
        std::vector<Engine::Point2Int> shape;
        float middle, width;
    };
    // Both shapes drop at column 4. The upright bar covers that column alone: middle 4, width 1.
    // The flat one reaches from 4 - 1 = 3 to 4 + 2 = 6: middle 4.5, width 4.
    for (const Case& drop : {Case{ThemedBoard::bar, 4, 1}, Case{{{-1, 0}, {0, 0}, {1, 0}, {2, 0}}, 4.5f, 4}}) {
        const ThemedBoard board(path, ThemedBoard::Rules(drop.shape));
        Frame();
        EXPECT_EQ(State(board, "Basket"), "Stand");
        board.Drop({4});
        const auto beams = Effects("EasterEggBeam");
        ASSERT_EQ(beams.size(), 1u);
        EXPECT_EQ(beams[0]->Object().Position(), Vector3(drop.middle, 10, 0));
        EXPECT_EQ(beams[0]->sizeScale.y, drop.width);
        const auto systems = beams[0]->Object().GetComponentsInChildren<ParticleSystem>();
        EXPECT_EQ(systems.at(1)->shapeScale, Vector3(drop.width, 18, 0));
        Frame();
        EXPECT_EQ(State(board, "Basket"), "Wobble");
        // Effects would still find this beam in the next round, which expects exactly one, so it
        // gets time to end.
        PlayEighths(16);
    }
}

TEST_F(EasterEggThemeTest, ANewLevelCheersAllOtherAnimals) {
    Engine::DravixData rules = ThemedBoard::Rules();
    rules.stepsPerLevel = {100, 100000};
    const ThemedBoard board(path, rules);
    const auto states = [&] {
        std::vector<std::string_view> all;
        for (const std::string_view animals : {"Rabbits", "Painters", "Bird1", "Bird2", "Chicks"})
            all.push_back(State(board, animals));
        return all;
    };
    // 90 steps fall short of the first level's 100, and 20 more pass it. The chicks are in the
    // list to show that they go on pecking.
    board.Advance(90);
    Frame();
    EXPECT_EQ(states(), (std::vector<std::string_view>{"Watch", "Paint", "Fly", "Fly", "Peck"}));
    board.Advance(20);
    Frame();
    EXPECT_EQ(states(), (std::vector<std::string_view>{"Jump", "Cheer", "Loop", "Loop", "Peck"}));
}

TEST_F(EasterEggThemeTest, EggsFadeInAsTheyLockAndBounceAsTheyFall) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({0});
    const Engine::Monomino& locked = board.CellAt(0, 0);
    // A frame of no length lets the fade set its first value, alpha 0. Four eighths later it is
    // half way, and after nine it must be exactly white.
    Frame(0);
    EXPECT_EQ(ColorOf(locked), Color::White().WithAlpha(0));
    PlayEighths(4);
    EXPECT_EQ(ColorOf(locked), Color::White().WithAlpha(0.5f));
    PlayEighths(5);
    EXPECT_EQ(ColorOf(locked), Color::White());

    board.Drop({0, 2, 4, 6});
    // The fades of these blocks end before the fall is watched. The next block completes rows 0
    // and 1, so the cell at (0, 2) has two rows to fall.
    PlayEighths(10);
    const Engine::Monomino& falling = board.CellAt(0, 2);
    const auto height = [&] { return ViewOf(falling)->Object().Position().y; };
    board.Drop({8});
    Frame(0);
    PlayEighths(2);
    EXPECT_LT(height(), 2);
    PlayEighths(2);
    EXPECT_EQ(height(), 0);
    // The cell is on the floor after four eighths, above it again at five and back on it at eight.
    PlayEighths(1);
    EXPECT_GT(height(), 0) << "it bounces";
    PlayEighths(3);
    EXPECT_EQ(height(), 0);
}

} // namespace
} // namespace Quarrow::Vexa
