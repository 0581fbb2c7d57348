/*
 * Follows the fall of the stack on a played board, then calls the theme's board object directly to
 * count the particles of clears and levels.
 */
#include "runtime/scene/Resources.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/minimal/MinimalBoardObject.h"

namespace Quarrow::Vexa {
namespace {

class MinimalThemeTest : public ThemeTest {
protected:
    static int Alive(const ThemedBoard& board, std::string_view effect) {
        return board.Find(effect)->GetComponent<ParticleSystem>()->LiveCount();
    }
};

TEST_F(MinimalThemeTest, TheStackTakesHalfAsLongAgainToFall) {
    const ThemedBoard board("themes/minimal/theme", ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({0, 0, 2, 4, 6, 8});
    // The engine has moved this cell to the bottom already, while its view still shows height 2.
    // It rests for half a second and lands after one and a half.
    const Ref<MonominoObject> fallen = ViewOf(board.CellAt(0, 0));
    const auto height = [&] { return fallen->Object().Position().y; };
    Frame(0);
    PlayEighths(4);
    EXPECT_EQ(height(), 2);
    PlayEighths(4);
    EXPECT_NEAR(height(), 0.25f, 0.001f);
    PlayEighths(4);
    EXPECT_EQ(height(), 0);
}

TEST_F(MinimalThemeTest, InkFallsForEachRowAndAShowerForFour) {
    const ThemedBoard board("themes/minimal/theme", ThemedBoard::Rules());
    const auto sky = Scene::FindComponent<Theme::MinimalBoardObject>();
    int emitted = 0;
    for (const int rows : {1, 2, 3}) {
        sky->OnClearLines(rows);
        // Rows bring 3, 4 and 5 meteors. No frame passes, so none dies and the count grows to 3, 7
        // and 12.
        emitted += rows + 2;
        EXPECT_EQ(Alive(board, "Meteors"), emitted);
    }
    EXPECT_EQ(Alive(board, "Shower"), 0);

    sky->OnClearLines(4);
    EXPECT_EQ(Alive(board, "Meteors"), emitted);
    Frame();
    EXPECT_GT(Alive(board, "Shower"), 0);

    EXPECT_EQ(Alive(board, "Rise"), 0);
    sky->OnLevelUp();
    PlayEighths(2);
    EXPECT_GT(Alive(board, "Rise"), 0);
}

} // namespace
} // namespace Quarrow::Vexa
