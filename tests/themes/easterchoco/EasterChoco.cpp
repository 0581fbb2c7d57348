// The bars, the crumbs and the gold foil of the EasterChoco theme.
#include "runtime/drawing/LineRenderer.h"
#include "runtime/scene/Resources.h"
#include "tests/themes/framework/ThemedBoard.h"

namespace Quarrow::Vexa {
namespace {

class EasterChocoThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/easterchoco/theme";

    static std::vector<Vector3> Effects(std::string_view name) {
        std::vector<Vector3> places;
        for (const Ref<ParticleSystem>& effect : Taken<ParticleSystem>())
            if (effect->Object().Name() == name)
                places.push_back(effect->Object().Position());
        return places;
    }
    static bool Plays(const ThemedBoard& board, std::string_view effect) {
        return board.Find(effect)->GetComponent<ParticleSystem>()->IsAlive();
    }
};

TEST_F(EasterChocoThemeTest, ClearedCellsVanishAtOnceAndEachLeavesCrumbs) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    std::vector<Ref<MonominoObject>> cleared;
    // The handler runs inside Drop, at the moment of the clear. It keeps the views so that the
    // loop further down can watch them afterwards.
    board.Game().Observables().OnClearLines.Add([&](float, Engine::Monominos cells, auto&&...) {
        const std::vector<Vector3> crumbs = Effects("EasterChocoCrumbs");
        EXPECT_EQ(crumbs.size(), cells.size());
        for (const Engine::Monomino* cell : cells) {
            EXPECT_EQ(std::ranges::count(crumbs, Vector3(cell->Point().x, cell->Point().y, 0)), 1) << ToString(*cell);
            cleared.push_back(ViewOf(*cell));
        }
    });
    // Five blocks, two wide and two high, fill columns 0 to 9 of two rows, so 20 cells clear. The
    // count also proves that the handler ran, or its expectations could be skipped unseen.
    board.Drop({0, 2, 4, 6, 8});
    ASSERT_EQ(cleared.size(), 20u);
    // The first look comes before time has passed, so even a fast fade would fail. The scale stays
    // at 1 because the cells disappear by alpha alone.
    for (int eighths = 0; eighths < 7; ++eighths) {
        for (const Ref<MonominoObject>& view : cleared) {
            EXPECT_EQ(view->Object().GetComponent<SpriteRenderer>()->color.a, 0) << eighths;
            EXPECT_EQ(view->Object().Scale(), Vector3(1)) << eighths;
        }
        PlayEighths(1);
    }
}

TEST_F(EasterChocoThemeTest, BarsSnapInTurnAndOnlyFourRowsBringTheFoil) {
    const ThemedBoard two(path, ThemedBoard::Rules(ThemedBoard::block));
    two.Drop({0, 2, 4, 6, 8});
    // Columns 0 to 9 have their middle at 4.5. Row 0 takes one kind of snap and row 1 the other,
    // with the sugar midway at 0.5.
    EXPECT_EQ(Effects("EasterChocoSnap"), (std::vector{Vector3(4.5f, 0, -0.5f)}));
    EXPECT_EQ(Effects("EasterChocoOtherSnap"), (std::vector{Vector3(4.5f, 1, -0.5f)}));
    EXPECT_EQ(Effects("EasterChocoSugar"), (std::vector{Vector3(4.5f, 0.5f, -0.5f)}));
    for (const std::string_view foil : {"FoilRain", "FoilLeft", "FoilRight"})
        EXPECT_FALSE(Plays(two, foil)) << foil;
    // Effects doesn't tell boards apart, so the snaps and sugar of this board must be back in the
    // pool before those of the next are counted.
    PlayEighths(24);

    const ThemedBoard four(path, ThemedBoard::Rules(ThemedBoard::bar));
    four.Drop({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
    EXPECT_EQ(Effects("EasterChocoSnap").size() + Effects("EasterChocoOtherSnap").size(), 4u);
    EXPECT_EQ(Effects("EasterChocoGold"), (std::vector{Vector3(4.5f, 1.5f, -0.5f)}));
    EXPECT_TRUE(Effects("EasterChocoSugar").empty());
    for (const std::string_view foil : {"FoilRain", "FoilLeft", "FoilRight"})
        EXPECT_TRUE(Plays(four, foil)) << foil;
}

TEST_F(EasterChocoThemeTest, TheStackSettlesHalfAsLongAgainBeforeABattleWipesIt) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    // The second block on column 0 fills rows 2 and 3 there. The later block on column 8 completes
    // rows 0 and 1, so the cell at (0, 2) has two rows to fall.
    board.Drop({0, 0, 2, 4, 6});
    PlayEighths(16);
    const Engine::Monomino& falling = board.CellAt(0, 2);
    const auto height = [&] { return ViewOf(falling)->Object().Position().y; };
    board.Drop({8});
    board.Game().GoVantor();
    Frame(0);
    PlayEighths(4);
    EXPECT_EQ(height(), 2);
    PlayEighths(4);
    EXPECT_GT(height(), 0);
    EXPECT_LT(height(), 1);
    PlayEighths(3);
    EXPECT_GT(height(), 0);
    // Crumbs of the clear may still be out, so the wipe is measured as a difference: the one block
    // left adds four.
    const std::size_t crumbs = Effects("EasterChocoCrumbs").size();
    PlayEighths(4);
    EXPECT_FALSE(ViewOf(falling));
    EXPECT_EQ(Effects("EasterChocoCrumbs").size(), crumbs + 4) << "they come from the pool";
}

TEST_F(EasterChocoThemeTest, TheTrailShrinksOntoThePieceAndGoesBack) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({0});
    const auto trails = Taken<LineRenderer>();
    ASSERT_EQ(trails.size(), 1u);
    const std::vector<Vector3> whole = trails[0]->points;
    Frame(0);
    PlayEighths(4);
    EXPECT_EQ(trails[0]->points.at(0), whole.at(0));
    // The foot at point 0 stays while the top sinks. The full alpha shows that the trail shrinks
    // and doesn't fade.
    EXPECT_LT(trails[0]->points.at(1).y, whole.at(1).y / 4);
    EXPECT_EQ(trails[0]->gradient(0).a, 1);
    PlayEighths(1);
    EXPECT_TRUE(Taken<LineRenderer>().empty());
}

TEST_F(EasterChocoThemeTest, OnlyANewLevelSparkles) {
    Engine::DravixData rules = ThemedBoard::Rules();
    // The first level lasts 100 steps: 90 stay below it and 110 pass it. The second is far too
    // long to end here.
    rules.stepsPerLevel = {100, 100000};
    const ThemedBoard board(path, rules);
    board.Advance(90);
    EXPECT_FALSE(Plays(board, "Sparkles"));
    board.Advance(20);
    EXPECT_TRUE(Plays(board, "Sparkles"));
}

} // namespace
} // namespace Quarrow::Vexa
