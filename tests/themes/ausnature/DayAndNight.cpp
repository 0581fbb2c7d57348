// Four cleared rows turn day into night, and the next four bring the day back.
#include "runtime/scene/Resources.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/ausnature/AusNatureBoardObject.h"

namespace Quarrow::Vexa {
namespace {

class AusNatureTest : public ThemeTest {
protected:
    /// The cells of the stack, the falling piece and the previews, the scenery, the birds and the level must agree.
    static void ExpectDay(const ThemedBoard& board, bool isDay) {
        const SceneObject& hub = board.hub->Object();
        const auto cells = hub.GetComponentsInChildren<DualSpriteMonominoObject>();
        // More than four cells beyond the stack means that previews are included besides the
        // falling piece, and that the loop below has something to check.
        EXPECT_GT(cells.size(), board.Game().GetBoardMonominos().size() + 4);
        for (const Ref<DualSpriteMonominoObject>& cell : cells) {
            EXPECT_EQ(cell->MainSprite()->Enabled(), isDay);
            EXPECT_EQ(cell->AltSprite()->Enabled(), !isDay);
        }
        EXPECT_EQ(board.Find("AusNatureBoard/Daytime")->IsActive(), isDay);
        EXPECT_EQ(board.Find("AusNatureBoard/Nighttime")->IsActive(), !isDay);
        // The birds are white by day and tinted by night, so the comparison itself must equal
        // isDay.
        EXPECT_EQ(board.Find("AusNatureBoard/Flock/Birds/Bird1")->GetComponent<SpriteRenderer>()->color
                      == Color::White(),
                  isDay);
    }
};

TEST_F(AusNatureTest, FourRowsSwapDayAndNightForAllThatIsSeen) {
    const ThemedBoard board("themes/ausnature/theme", ThemedBoard::Rules(ThemedBoard::bar));
    bool isDay = true;
    for (int round = 0; round < 3; ++round) {
        // Upright bars fill columns 0 to 8, with a second one on column 0. Once column 9 completes
        // the four rows, that upper bar stays, so the stack has cells to check after the clear. It
        // grows by four cells each round.
        board.Drop({0, 0, 1, 2, 3, 4, 5, 6, 7, 8});
        board.AwaitPiece();
        PlayEighths(10);
        ExpectDay(board, isDay);

        board.Drop({9});
        PlayEighths(1);
        // The change comes with a delay: one eighth of a second after the drop the old scenery
        // still stands, and after three it has been swapped.
        EXPECT_EQ(board.Find("AusNatureBoard/Daytime")->IsActive(), isDay);
        PlayEighths(2);
        // Flipped before the next piece is awaited, because that piece must already appear in the
        // new look.
        isDay = !isDay;
        board.AwaitPiece();
        ExpectDay(board, isDay);
        PlayEighths(10);
        ExpectDay(board, isDay);
    }
}

TEST_F(AusNatureTest, FewerRowsDoNot) {
    const ThemedBoard board("themes/ausnature/theme", ThemedBoard::Rules(ThemedBoard::block));
    // Five blocks side by side clear two rows, and the sixth, on column 0, leaves four cells whose
    // look can be checked.
    board.Drop({0, 0, 2, 4, 6, 8});
    board.AwaitPiece();
    PlayEighths(10);
    ExpectDay(board, true);
}

TEST_F(AusNatureTest, TheKangarooRestsAgainAfterItsJump) {
    const ThemedBoard board("themes/ausnature/theme", ThemedBoard::Rules());
    const Ref<SceneObject> resting = board.Find("AusNatureBoard/KangarooIdle");
    // Calling the handler directly spares the test from playing through a level. The resting
    // figure is hidden by the next frame and is back nine eighths of a second later.
    board.Find("AusNatureBoard")->GetComponent<Theme::AusNatureBoardObject>()->OnLevelUp();
    Frame();
    EXPECT_FALSE(resting->IsActive());
    PlayEighths(9);
    EXPECT_TRUE(resting->IsActive());
}

} // namespace
} // namespace Quarrow::Vexa
