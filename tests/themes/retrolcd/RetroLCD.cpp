// The screen and the case of the RetroLCD theme.
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/retrolcd/RetroLCDBoardObject.h"

#include <set>

namespace Quarrow::Vexa {
namespace {

// Most helpers look up a part below RetroLCDBoard by its name, which may be a path such as
// "Backdrop/Console". WithFlash swaps the behaviour for one with a known flash, so that the tests
// can work out its alpha at a given time.
class RetroLCDTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/retrolcd/theme";

    static Ref<SpriteRenderer> Sprite(const ThemedBoard& board, const std::string& name) {
        return board.Find("RetroLCDBoard/" + name)->GetComponent<SpriteRenderer>();
    }
    static std::string_view State(const ThemedBoard& board, const std::string& name) {
        return board.Find("RetroLCDBoard/" + name)->GetComponent<Animator>()->State();
    }
    static Ref<SpriteRenderer> SpriteIn(const Ref<MonominoObject>& view) {
        return view->Object().GetComponent<SpriteRenderer>();
    }
    /// The columns in which "Up" or "Down" trails are under way.
    static std::set<int> Trails(const ThemedBoard& board, const std::string& direction) {
        std::set<int> columns;
        // A trail belongs to the column nearest to its x. Several live trails in one column count
        // once.
        for (const Ref<SceneObject>& trail : board.Find("RetroLCDBoard/" + direction)->Children())
            if (trail->GetComponent<ParticleSystem>()->LiveCount() > 0)
                columns.insert(int(std::lround(trail->Position().x)));
        return columns;
    }

    /// Writes a theme with this flash, and gives its path.
    std::string WithFlash(const std::string& fields) {
        // The fields are pasted in as XML attributes, so they need their own quotes. The second
        // resource names this one as its behaviour. Both names are fixed, so a later call writes
        // over the earlier theme.
        resources.Write("flash.xml",
                        "<Object name='Flash' template='themes/retrolcd/behaviour'><RetroLCDThemeBehaviour " + fields
                            + "/></Object>");
        resources.Write("flashing.xml", R"(<DravixThemeData behaviour="flash" boardPrefab="themes/retrolcd/board"
            audioData="themes/base/audio" cells="themes/retrolcd/cells" tetrominoPrefab="themes/shared/Piece"
            garbageMarkerPrefab="themes/retrolcd/Marker">
            <ghost ghost="themes/shared/Ghost" monomino="themes/retrolcd/effects#RetroLCDGhostCell"/>
            </DravixThemeData>)");
        return "flashing";
    }
    /// Clears four rows with bars, of which one stays on the board.
    static void ClearFourRows(const ThemedBoard& board) {
        // The second bar in column 0 sinks to rows 0 to 3 after the clear, so the tests find a
        // cell at column 0, row 0.
        board.Drop({0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
        board.AwaitPiece();
    }
};

TEST_F(RetroLCDTest, FourRowsPutOutAllCellsWhileTheWordIsLit) {
    // The curve runs over two seconds. Six eighths are 0.75 seconds, or 0.375 of the curve, where
    // it is flat at 1. Twelve eighths are 0.75 of the curve, halfway down from 1 to 0, hence 0.5.
    const ThemedBoard board(WithFlash("dravixFlashDuration='2' dravixFlashCurve='0 0, .25 1, .5 1, 1 0'"),
                            ThemedBoard::Rules(ThemedBoard::bar));
    Ref<TetrominoObject> falling;
    // Keeps the view of the piece that came last. The callback writes to a local variable that is
    // destroyed before the board, so it is removed at the end of the test.
    const Subscription watch = board.Game().Observables().OnSpawnTetromino.Add(
        [&](const Engine::Tetromino& piece) { falling = ViewOf(piece); });
    // The word and the cells add up to an alpha of 1: the stack and the falling piece fade by as
    // much as the word lights up.
    const auto expectWord = [&](float alpha) {
        EXPECT_NEAR(Sprite(board, "Dravix")->color.a, alpha, 0.01f);
        EXPECT_NEAR(SpriteIn(ViewOf(board.CellAt(0, 0)))->color.a, 1 - alpha, 0.01f);
        EXPECT_NEAR(SpriteIn(falling->MonominoObjects().at(0))->color.a, 1 - alpha, 0.01f);
    };
    ClearFourRows(board);
    Frame(0);
    expectWord(0);
    EXPECT_EQ(State(board, "Power"), "Four");
    EXPECT_EQ(State(board, "Friends"), "Party");
    PlayEighths(6);
    expectWord(1);
    PlayEighths(6);
    expectWord(0.5f);

    // A second clear doesn't begin the flash anew, and the piece that is faint now won't be when it comes back.
    board.Game().ApplyEvent(ThemedBoard::Input::Hold);
    // With the bar left in column 0, these nine complete four rows again and empty the board. Four
    // more eighths make 16 since the first clear, the full two seconds, so the word is out. A
    // flash begun anew would be fully lit by now.
    board.Drop({1, 2, 3, 4, 5, 6, 7, 8, 9});
    board.AwaitPiece();
    PlayEighths(4);
    EXPECT_EQ(board.Game().GetBoardMonominos().size(), 0u);
    EXPECT_EQ(Sprite(board, "Dravix")->color.a, 0);
    board.Game().ApplyEvent(ThemedBoard::Input::Hold);
    board.AwaitPiece();
    // This piece was put on hold at half alpha, and must have been restored although it was off
    // the board when the flash ended.
    EXPECT_EQ(SpriteIn(falling->MonominoObjects().at(0))->color.a, 1);
    board.Game().Observables().OnSpawnTetromino.Remove(watch);
}

TEST_F(RetroLCDTest, AFlashWithoutLengthOrCurveIsOverAtOnce) {
    // One flash has no length, the other no points on its curve.
    for (const std::string fields : {"dravixFlashDuration='0'", "dravixFlashCurve=''"}) {
        SCOPED_TRACE(fields);
        const ThemedBoard board(WithFlash(fields), ThemedBoard::Rules(ThemedBoard::bar));
        ClearFourRows(board);
        PlayEighths(1);
        board.Drop({9});
        PlayEighths(1);
        EXPECT_EQ(Sprite(board, "Dravix")->color.a, 0);
        EXPECT_LT(SpriteIn(ViewOf(board.CellAt(9, 0)))->color.r, 0.5f) << "a flash goes on, and hides that of the lock";
    }
}

TEST_F(RetroLCDTest, TrailsRunInTheColumnsOfAPieceAndOpenTheGameFromTheMiddle) {
    // A flat bar whose cells reach from one column left of its origin to two right of it. Dropped
    // at 1, it covers columns 0 to 3.
    const ThemedBoard board(path, ThemedBoard::Rules({{-1, 0}, {0, 0}, {1, 0}, {2, 0}}));
    std::vector<std::set<int>> wave;
    std::set<int> seen;
    for (int frame = 0; frame < 80; ++frame) {
        Frame();
        std::set<int> now = Trails(board, "Down");
        // Drops the columns seen in earlier frames, so each column is recorded just once, in the
        // frame where its trail starts. Frames that start none add nothing, and the wave reads as
        // pairs from the middle outwards.
        std::erase_if(now, [&](int column) { return !seen.insert(column).second; });
        if (!now.empty())
            wave.push_back(now);
    }
    EXPECT_EQ(wave, (std::vector<std::set<int>>{{4, 5}, {3, 6}, {2, 7}, {1, 8}, {0, 9}}));

    EXPECT_EQ(Trails(board, "Up"), std::set<int>());
    board.Drop({1});
    Frame();
    EXPECT_EQ(Trails(board, "Up"), (std::set{0, 1, 2, 3}));
    EXPECT_EQ(State(board, "Power"), "Drop");

    const ThemedBoard blocks(path, ThemedBoard::Rules(ThemedBoard::block));
    blocks.Drop({0, 2, 4, 6});
    // One second lets the trails of the first four blocks run out, so only those of the last
    // block, in columns 8 and 9, are left to be found.
    PlayEighths(8);
    blocks.Drop({8});
    Frame();
    EXPECT_EQ(Trails(blocks, "Up"), (std::set{8, 9}));
    // Two rows get a cheer, and the lamp shows the drop. The party and the state "Four" are kept
    // for four rows.
    EXPECT_EQ(State(blocks, "Friends"), "Cheer");
    EXPECT_EQ(State(blocks, "Power"), "Drop");
}

TEST_F(RetroLCDTest, EachLevelTintsTheCaseAndErodesTheScreen) {
    const ThemedBoard board(path, ThemedBoard::Rules());
    const Ref<SpriteRenderer> console = Sprite(board, "Backdrop/Console"), flash = Sprite(board, "Flash");
    const Color first = console->color;
    int levels = 0;
    // Goes on until the first tint is back, which takes six levels. The limit of 20 ends the test
    // if it doesn't come back.
    do {
        const Color before = console->color;
        board.Find("RetroLCDBoard")->GetComponent<Theme::RetroLCDBoardObject>()->OnLevelUp();
        EXPECT_NE(console->color, before);
        PlayEighths(2);
        EXPECT_EQ(State(board, "Power"), "Level");
        EXPECT_TRUE(flash->Enabled());
        // A quarter of a second into the flash the threshold has passed 1, and after ten eighths
        // the sprite is switched off.
        EXPECT_GT(flash->OwnMaterial().GetFloat("_Threshold"), 1);
        PlayEighths(8);
        EXPECT_FALSE(flash->Enabled());
    } while (++levels < 20 && console->color != first);
    EXPECT_EQ(levels, 6);
}

} // namespace
} // namespace Quarrow::Vexa
