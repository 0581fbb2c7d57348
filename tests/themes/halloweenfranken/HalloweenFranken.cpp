// The cells and the machines of the HalloweenFranken theme.
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa {
namespace {

// Checks when cleared cells and the stack above them change, and which events set the animator and
// particles of the board going. The tests step the engine to an exact event or drop, then use a
// frame of no length to let the machines react without time passing. Longer play follows only
// where a delay or the end of a state is the point. Pooled effects are searched by the start of
// their names, the board's own by their path.
class HalloweenFrankenTest : public ThemeTest {
protected:
    static std::string_view State(const ThemedBoard& board) {
        return board.Find("HalloweenFrankenBoard/Lab")->GetComponent<Animator>()->State();
    }
    static int LiveCount(const ThemedBoard& board, const std::string& effect) {
        return board.Find("HalloweenFrankenBoard/" + effect)->GetComponent<ParticleSystem>()->LiveCount();
    }
    /// The heights at which pooled effects of this name play, from the lowest.
    static std::vector<float> Playing(const std::string& name) {
        std::vector<float> heights;
        for (const Ref<ParticleSystem>& effect : Taken<ParticleSystem>())
            if (effect->Object().Name().starts_with(name))
                heights.push_back(effect->Object().Position().y);
        std::ranges::sort(heights);
        return heights;
    }

    static inline const std::string path = "themes/halloweenfranken/theme";
};

TEST_F(HalloweenFrankenTest, ClearedCellsVanishAtOnceAndTheStackJumpsWhenTheClearIsOver) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::bar));
    // Column 0 holds two bars, columns 1 to 8 one each. The bar at 9 fills rows 0 to 3, and the
    // upper bar of column 0 has to come down by four.
    board.Drop({0, 0, 1, 2, 3, 4, 5, 6, 7, 8});
    PlayEighths(8);
    // Both views are taken before the clear, as afterwards the place (0, 0) belongs to another
    // cell or to none.
    const Ref<MonominoObject> cleared = ViewOf(board.CellAt(0, 0)), left = ViewOf(board.CellAt(0, 4));
    const float before = left->Object().Position().y;

    // Counts both events: it is 1 once rows are cleared and 2 once the cells above are moved down.
    // The loops below stop at the very step of each.
    int events = 0;
    const Subscription clears = board.Game().Observables().OnClearLines.Add([&](auto&&...) { ++events; });
    const Subscription falls = board.Game().Observables().OnMoveDownMonominos.Add([&](auto&&...) { ++events; });
    board.Drop({9});
    while (events < 1)
        board.Advance(1);
    EXPECT_EQ(cleared->Object().LocalScale(), Vector3(0));
    Frame(0);
    EXPECT_EQ(State(board), "Four");
    EXPECT_GT(LiveCount(board, "Discharge"), 0);
    EXPECT_EQ(Playing("HalloweenFrankenRow").size(), 4u);
    EXPECT_EQ(Playing("HalloweenFrankenClear").size(), 1u);

    while (events < 2)
        board.Advance(1);
    PlayEighths(7);
    // The engine has moved the cell already, but its view waits a full second and then takes all
    // four rows in one jump.
    EXPECT_EQ(left->Object().Position().y, before);
    PlayEighths(1);
    EXPECT_EQ(left->Object().Position().y, before - 4);
    // The cleared view is scaled to nothing but stays out of its pool a little longer than the
    // jump takes.
    EXPECT_TRUE(cleared->Object().IsActive());
    PlayEighths(1);
    EXPECT_FALSE(cleared->Object().IsActive());
    // The board is destroyed after the counter, so handlers that refer to the counter are removed
    // while it exists.
    board.Game().Observables().OnClearLines.Remove(clears);
    board.Game().Observables().OnMoveDownMonominos.Remove(falls);
}

TEST_F(HalloweenFrankenTest, OnlyDropsLevelsAndFourRowsStartTheMachines) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    Frame(0);
    EXPECT_EQ(State(board), "Idle");
    board.Drop({0});
    Frame(0);
    EXPECT_EQ(State(board), "Drop");
    EXPECT_GT(LiveCount(board, "Crackle"), 0);

    // Together with the block at 0 these fill two rows. Only frames of no length are played, so
    // the animator can't have left the state of the first drop by itself.
    board.Drop({2, 4, 6, 8});
    board.AwaitPiece();
    Frame(0);
    EXPECT_EQ(board.Game().GetBoardMonominos().size(), 0u);
    EXPECT_EQ(State(board), "Drop") << "two rows are no reason for more";
    EXPECT_EQ(LiveCount(board, "Discharge"), 0);

    // Called directly, since by these rules the next level is 100000 steps away.
    board.Find("HalloweenFrankenBoard")->GetComponent<Theme::RecipeBoardObject>()->OnLevelUp();
    Frame(0);
    EXPECT_EQ(State(board), "Level");
    EXPECT_GT(LiveCount(board, "Boil"), 0);

    board.Drop({0});
    Frame(0);
    EXPECT_EQ(State(board), "Level") << "a drop doesn't cut the celebration short";
    // Long enough for the level's state to end. A drop that had been remembered would show up here
    // as another state than Idle.
    Play(2.1);
    EXPECT_EQ(State(board), "Idle") << "and isn't made up for after it";
}

TEST_F(HalloweenFrankenTest, ABattleEmptiesTheBoardAtOnceEvenWhileItsCellsMove) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::bar));
    board.Drop({0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9}); // the first cells have yet to jump down
    board.AwaitPiece();
    // The lower bar is cleared by now, so this is the lowest cell of the upper bar. The engine has
    // it at 0, while no frame has yet moved its view.
    const Ref<MonominoObject> view = ViewOf(board.CellAt(0, 0));
    board.Game().GoVantor();
    EXPECT_FALSE(view->Object().IsActive());
    const Vector3 place = view->Object().Position();
    PlayEighths(12);
    // Twelve eighths are longer than the second the jump would have waited, so a jump still
    // pending would have moved the pooled view.
    EXPECT_EQ(view->Object().Position(), place);
    EXPECT_EQ(Taken<MonominoObject>().size(), 0u);
}

} // namespace
} // namespace Quarrow::Vexa
