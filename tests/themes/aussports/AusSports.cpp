// The balls of the AusSports theme, which gives them back to their pool itself.
#include "runtime/scene/Resources.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa {
namespace {

class AusSportsThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/aussports/theme";

    // Other particle effects may be in use at the same time, so the balls are picked out by the
    // name of their object.
    static std::vector<Ref<ParticleSystem>> Balls() {
        std::vector<Ref<ParticleSystem>> effects = Taken<ParticleSystem>();
        std::erase_if(effects, [](const auto& effect) { return effect->Object().Name() != "AusSportsBall"; });
        return effects;
    }
    static bool IsBallAt(Engine::Point2Int point, Color color) {
        return std::ranges::any_of(Balls(), [&](const auto& ball) {
            return ball->Object().Position() == Vector3(point.x, point.y, 0) && ball->StartColor() == color;
        });
    }
    static Ref<Theme::RecipeThemeBehaviour> ThemeOf(const ThemedBoard& board) {
        return board.hub->Theme()->ThemeBehaviour().As<Theme::RecipeThemeBehaviour>();
    }
    // Sums the distances of the three colour channels and leaves out opacity.
    static float Difference(Color a, Color b) {
        return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
    }

    /// Quits with balls in the air.
    void ClearTwice() {
        // The board lives only as long as this method, so it is destroyed while the second clear's
        // balls are still flying.
        const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
        const Ref<Theme::RecipeThemeBehaviour> theme = ThemeOf(board);
        // Points and colours are stored as values, so the checks after the drop don't need the
        // cleared cells.
        std::vector<std::pair<Engine::Point2Int, Color>> cleared;
        board.Game().Observables().OnClearLines.Add([&](float, Engine::Monominos cells, auto&&) {
            for (const Engine::Monomino* cell : cells) {
                EXPECT_FALSE(ViewOf(*cell)) << "the cells leave at once";
                cleared.emplace_back(cell->Point(), theme->GetMinoColor(cell->Letter()));
            }
        });
        // The last block completes two rows of ten cells, hence 20 balls. The blocks on top sink
        // and leave a gap at column 8 for the next clear.
        board.Drop({0, 0, 2, 2, 4, 4, 6, 6, 8});
        EXPECT_EQ(Balls().size(), 20u);
        EXPECT_EQ(cleared.size(), 20u);
        for (const auto& [point, color] : cleared)
            EXPECT_TRUE(IsBallAt(point, color)) << Engine::ToString(point);

        PlayEighths(9);
        board.Drop({8});
        EXPECT_EQ(Balls().size(), 40u);
        // The first balls are now 17 eighths of a second old, a little over two seconds, and gone.
        // The second 20 have flown for only one second.
        PlayEighths(8);
        EXPECT_EQ(Balls().size(), 20u) << "each clear gives back its own";
    }
};

TEST_F(AusSportsThemeTest, EveryClearedCellIsABallForTwoSeconds) {
    // The second game begins with what the first one gave back, so leftovers of an earlier use
    // would show.
    for (int game = 0; game < 2; ++game) {
        ClearTwice();
        PlayEighths(1);
        EXPECT_TRUE(Taken<Component>().empty());
    }
}

TEST_F(AusSportsThemeTest, ABallIsMostLikeTheCellsOfItsLetter) {
    const ThemedBoard board(path, ThemedBoard::Rules());
    // The order must follow the values of TetrominoLetter, because the index is cast to a letter
    // below.
    const std::string letters = "ioszljtg";
    for (std::size_t i = 0; i < letters.size(); ++i) {
        const Color ball = ThemeOf(board)->GetMinoColor(Engine::TetrominoLetter(i));
        const auto differenceFrom = [&](char letter) {
            return Difference(ball, Parse<Color>(std::string("piece-") + letter));
        };
        // The ball's colour need not equal the cell's. It must only be nearer to it than to that
        // of the other seven letters.
        EXPECT_EQ(*std::ranges::min_element(letters, {}, differenceFrom), letters[i]);
    }
    // A letter without a colour in this theme yields a fully clear one.
    EXPECT_EQ(ThemeOf(board)->GetMinoColor(Engine::TetrominoLetter::U), Color::Clear());
}

} // namespace
} // namespace Quarrow::Vexa
