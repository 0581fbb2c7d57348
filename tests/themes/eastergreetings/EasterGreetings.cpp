// The paper, the gilt and the cards of the EasterGreetings theme.
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/eastergreetings/EasterGreetingsBoardObject.h"

namespace Quarrow::Vexa {
namespace {

class EasterGreetingsTest : public Testing::StageTest {
protected:
    // Builds a card from its settings and points board and paper at it, so a later call in the
    // same test replaces them. The animator starts in Closed and opens on Dravix; '#Paper' names
    // the child whose sprite the tests read.
    Ref<SceneObject> MakeCard(const std::string& fields) {
        const Ref<SceneObject> card =
            Make("<Object><EasterGreetingsBoardObject background='#Paper' " + fields
                 + "/><Animator><machine><state name='Closed'/><state name='Open'/>"
                   "<transition to='Open' when='Dravix'/></machine></Animator>"
                   "<Object name='Paper'><SpriteRenderer material='eastergreetings/paper'/></Object></Object>");
        board = card->GetComponent<Theme::EasterGreetingsBoardObject>();
        paper = card->Find("Paper")->GetComponent<SpriteRenderer>();
        return card;
    }
    Vector2 Detail() const { return paper->OwnMaterial().GetTextureOffset("_Detail"); }
    float Glow() const { return paper->OwnMaterial().GetFloat("_Glow"); }

    Ref<Theme::EasterGreetingsBoardObject> board;
    Ref<SpriteRenderer> paper;
};

TEST_F(EasterGreetingsTest, TheDetailJumpsOnceTheGameHasBegun) {
    MakeCard("backgroundAnimationSpeed='.5' backgroundGlowCurve='0 0, 1 0' backgroundTintColors='white'");
    Play(2);
    EXPECT_EQ(Detail(), Vector2());

    board->Initialize();
    int jumps = 0;
    // Ten seconds are cut into tenths, and a changed offset counts as one jump. A jump that lands
    // on its old offset isn't seen, which is one reason to accept a range and not one exact
    // number.
    for (int i = 0; i < 100; ++i) {
        const Vector2 before = Detail();
        Play(0.1);
        jumps += Detail() != before;
    }
    EXPECT_GE(jumps, 14);
    EXPECT_LE(jumps, 20);
}

TEST_F(EasterGreetingsTest, FourRowsOpenTheEggAndTheGiltGlowsForTheLengthOfItsCurve) {
    const Ref<SceneObject> card =
        MakeCard("backgroundAnimationSpeed='9' backgroundGlowCurve='0 1, 1 .5, 2 1' backgroundTintColors='white'");
    board->Initialize();
    board->OnClearLines(3);
    Play(0.2);
    EXPECT_EQ(Glow(), 0);
    EXPECT_EQ(card->GetComponent<Animator>()->State(), "Closed");

    // The curve runs for two seconds from here: 1 at the start, 0.5 after one second, then up
    // again. At 1.8 seconds the glow is above 0.8, and at 2.2 the curve is over and the glow is 0.
    board->OnClearLines(4);
    EXPECT_EQ(Glow(), 1);
    Play(1);
    EXPECT_NEAR(Glow(), 0.5f, 0.03f);
    EXPECT_EQ(card->GetComponent<Animator>()->State(), "Open");
    Play(0.8);
    EXPECT_GT(Glow(), 0.8f);
    Play(0.4);
    EXPECT_EQ(Glow(), 0);
}

TEST_F(EasterGreetingsTest, EachLevelTakesTheNextTintRoundAndRound) {
    for (const std::string tints : {"#FFEEDD, #DDFFEE, #EEDDFF", "#DDFFEE"}) {
        MakeCard("backgroundGlowCurve='0 0' backgroundTintColors='" + tints + "'");
        const auto colors = Parse<std::vector<Color>>(tints);
        board->Initialize();
        for (std::size_t level = 0; level < 5; ++level) {
            // With three tints, levels 0 to 4 take tints 0, 1, 2, 0, 1. With one tint the
            // remainder is always 0 and the paper keeps its colour.
            EXPECT_EQ(paper->color, colors[level % colors.size()]) << tints << " at " << level;
            board->OnLevelUp();
        }
    }
}

class EasterGreetingsThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/eastergreetings/theme";

    static Ref<SceneObject> ViewAt(const ThemedBoard& board, int x, int y) {
        return Ref(ViewOf(board.CellAt(x, y))->Object());
    }
    static std::vector<Vector3> Folds() {
        std::vector<Vector3> places;
        for (const Ref<ParticleSystem>& effect : Taken<ParticleSystem>())
            if (effect->Object().Name() == "EasterGreetingsFold")
                places.push_back(effect->Object().Position());
        return places;
    }
};

TEST_F(EasterGreetingsThemeTest, ClearedCardsFoldAndTheStackStandsInItsNewPlaceAtOnce) {
    // The piece is two wide in its lowest row and one wide in the two above. Five of them fill row
    // 0 and clear 10 cells; the other 10 stand in rows 1 and 2 and have one row to fall.
    const ThemedBoard board(path, ThemedBoard::Rules({{0, 0}, {1, 0}, {0, 1}, {0, 2}}));
    std::size_t cleared = 0;
    board.Game().Observables().OnClearLines.Add([&](float, Engine::Monominos cells, auto&&...) {
        cleared += cells.size();
        const std::vector<Vector3> folds = Folds();
        EXPECT_EQ(folds.size(), cells.size());
        for (const Engine::Monomino* cell : cells) {
            EXPECT_EQ(std::ranges::count(folds, Vector3(cell->Point().x, cell->Point().y, 0)), 1);
            EXPECT_EQ(ViewOf(*cell)->Object().GetComponent<SpriteRenderer>()->color, Color(1, 1, 1, 0));
        }
    });
    board.Drop({0, 2, 4, 6, 8});
    EXPECT_EQ(cleared, 10u);
    // Steps the game until its own cells have come down, while the view still stands at row 1. The
    // size is tested first, so a cell is looked up only when ten are left.
    while (board.Game().GetBoardMonominos().size() != 10 || board.CellAt(0, 0).Point().y != 0)
        board.Advance(1);
    const Ref<SceneObject> falling = ViewAt(board, 0, 0);
    EXPECT_EQ(falling->Position().y, 1);
    Frame(0);
    // Three eighths on, the view hasn't moved at all, and after five it stands in its new row.
    PlayEighths(3);
    EXPECT_EQ(falling->Position().y, 1);
    PlayEighths(2);
    EXPECT_EQ(falling->Position().y, 0);
}

} // namespace
} // namespace Quarrow::Vexa
