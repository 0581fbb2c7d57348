// Four cleared rows turn the retro style to colour for eight seconds.
#include "runtime/scene/Resources.h"
#include "runtime/text/WorldText.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/pocketon/PocketonBoardObject.h"

namespace Quarrow::Vexa {
namespace {

// ExpectColor checks the whole look in one go, and ClearFourRows sets off the change. The tests
// time the two against each other with PlayEighths, eight of which make a second.
class PocketonTest : public ThemeTest {
protected:
    /// The stack, the falling piece, the previews, the ground and the level must agree.
    static void ExpectColor(const ThemedBoard& board, bool inColor) {
        // The falling piece must be there, since its cells are counted and checked along with the
        // rest.
        board.AwaitPiece();
        const auto cells = board.hub->Object().GetComponentsInChildren<DualSpriteMonominoObject>();
        // The stack and one falling piece alone don't suffice, so the previews must have been
        // found too. Without this check the loop could pass with cells left out.
        EXPECT_GT(cells.size(), board.Game().GetBoardMonominos().size() + 4);
        for (const Ref<DualSpriteMonominoObject>& cell : cells) {
            EXPECT_EQ(cell->MainSprite()->Enabled(), !inColor);
            EXPECT_EQ(cell->AltSprite()->Enabled(), inColor);
        }
        EXPECT_EQ(board.Find("PocketonBoard/Retro")->IsActive(), !inColor);
        EXPECT_EQ(board.Find("PocketonBoard/Color")->IsActive(), inColor);
        EXPECT_EQ(board.Find("PocketonBoard/Rail/Level")->GetComponent<WorldText>()->color,
                  Color::FromHex(inColor ? 0x2A0F4F : 0x9E1B16));
    }
    static bool Flashes(const ThemedBoard& board) {
        return board.Find("PocketonBoard/Flash")->GetComponent<SpriteRenderer>()->Enabled();
    }
    /// One more bar than four rows need stays on the board.
    void ClearFourRows(const ThemedBoard& board) {
        // Column 0 gets two bars and loses four rows, so each call leaves it four rows higher.
        // Four calls on one board leave 4, 8, 12 and 16 rows, and the last one reaches row 20 on
        // the way. A fifth would need 24.
        board.Drop({0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
        board.AwaitPiece();
        PlayEighths(1);
    }
};

TEST_F(PocketonTest, AClearDuringTheColourFlashDoesNotProlongIt) {
    const ThemedBoard board("themes/pocketon/theme", ThemedBoard::Rules(ThemedBoard::bar));
    // The second round shows that the colour can be set off anew once it has ended.
    for (int round = 0; round < 2; ++round) {
        ExpectColor(board, false);
        ClearFourRows(board);
        EXPECT_TRUE(Flashes(board));
        PlayEighths(3 * 8);
        EXPECT_FALSE(Flashes(board));
        ExpectColor(board, true);

        // This clear comes 25 eighths after the first. With the eighths played below, the colour
        // is still there at 58 (7.25 seconds) and gone at 66 (8.25 seconds). Had this clear begun
        // the time anew, it would last beyond 11 seconds.
        ClearFourRows(board);
        EXPECT_FALSE(Flashes(board));
        PlayEighths(4 * 8);
        ExpectColor(board, true);
        PlayEighths(8);
    }
    ExpectColor(board, false);
}

TEST_F(PocketonTest, WithoutACurveOnlyTheScreenFlashes) {
    // The theme's own board with nothing but the curve emptied. The theme written next refers to
    // it by name, so both must exist before the board is made.
    resources.Write("board.xml", R"(<Object name="PocketonBoard" template="themes/pocketon/board">
        <PocketonBoardObject styleSwapCurve=""/></Object>)");
    resources.Write("plain.xml", R"(<DravixThemeData behaviour="themes/pocketon/behaviour" boardPrefab="board"
        audioData="themes/base/audio" cells="themes/pocketon/cells" tetrominoPrefab="themes/shared/Piece"
        garbageMarkerPrefab="themes/pocketon/Marker">
        <ghost ghost="themes/shared/Ghost" monomino="themes/pocketon/GhostCell"/>
        <look part="level" color="#9E1B16"/></DravixThemeData>)");
    const ThemedBoard board("plain", ThemedBoard::Rules(ThemedBoard::bar));
    // Without colour under way, the second clear flashes like the first.
    for (int round = 0; round < 2; ++round) {
        ClearFourRows(board);
        EXPECT_TRUE(Flashes(board));
        PlayEighths(10);
        EXPECT_FALSE(Flashes(board));
        ExpectColor(board, false);
    }
}

TEST_F(PocketonTest, EachLevelShowsTheNextPattern) {
    const ThemedBoard board("themes/pocketon/theme", ThemedBoard::Rules());
    // Star is shown before any new level, and the fifth one comes back to it. The inner loop
    // checks that the other four patterns are hidden.
    for (const std::string shown : {"Star", "Bolt", "Heart", "Flower", "Crown", "Star", "Bolt"}) {
        for (const std::string pattern : {"Star", "Bolt", "Heart", "Flower", "Crown"})
            EXPECT_EQ(board.Find("PocketonBoard/" + pattern)->IsActive(), pattern == shown) << pattern;
        board.Find("PocketonBoard")->GetComponent<Theme::PocketonBoardObject>()->OnLevelUp();
    }
}

} // namespace
} // namespace Quarrow::Vexa
