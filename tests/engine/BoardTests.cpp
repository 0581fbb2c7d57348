/*
 * Tests the board on small positions written as text: full rows, removal, rows pushed in from
 * below, locking, landing points, spins and drawing. Fill sets a position up and clears its marks
 * and its pending change, so what a test sees afterwards comes from its own calls. Changes of
 * cells wait as marks on the cells until a GetAndUnmark call takes them, and as one pending change
 * until CheckBoardChanged reports it.
 */
#include "tests/engine/Board.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa::Engine {
namespace {

using enum TetrominoLetter;
using RowNumbers = std::vector<std::int32_t>;

// Joins the cells with single blanks in the order given, so comparing the text also checks the
// order.
std::string Write(Monominos cells) {
    std::string text;
    for (const Monomino* cell : cells)
        text += (text.empty() ? "" : " ") + ToString(*cell);
    return text;
}

/// Hears what a board reports, as its reason and the number of its cells.
struct ReportedBoard : Matrix {
    std::vector<std::string> reports;

    // Fills the board before the handler is added, so the starting cells never appear among the
    // reports.
    explicit ReportedBoard(const Rows& rows = {}) {
        Fill(*this, rows);
        // The handler keeps the address of this object, so the board has to stay where it was
        // constructed.
        OnChangeBoard.Add([this](ChangeBoardReason reason, Monominos board) {
            reports.push_back(NameOf(reason) + " " + std::to_string(board.size()));
        });
    }

    // Makes the board report a pending change, then hands the list over and leaves it empty. Each
    // call thus returns what happened since the last one.
    std::vector<std::string> TakeReports() {
        CheckBoardChanged();
        return std::exchange(reports, {});
    }
};

TEST(Grid, IgnoresWhatLiesOutside) {
    Grid<int> grid;
    int item = 0;
    // One point just past each of the four edges.
    for (const Point2Int outside : {Point2Int{3, 40}, {10, 0}, {-1, 5}, {3, -1}}) {
        grid.Set(outside, &item);
        EXPECT_EQ(grid.Get(outside), nullptr) << ToString(outside);
    }
    // A write past an edge could also end up in another cell; with rows stored one after the
    // other, x 10 in row 0 would be x 0 in row 1. So the whole grid is searched.
    for (int y = 0; y < GridHeight; ++y)
        for (int x = 0; x < GridWidth; ++x)
            ASSERT_EQ(grid.Get({x, y}), nullptr) << ToString(Point2Int{x, y});
    // The far corner still belongs to the grid, which fixes the limits at x 9 and y 39.
    grid.Set({9, 39}, &item);
    EXPECT_EQ(grid.Get({9, 39}), &item);
}

TEST(Board, FindsFullRowsFromTheTop) {
    Matrix board;
    Fill(board, {"IIIIIIIIII", //
                 "GGGTGGGGGG", //
                 "UUUUUUUUUU", //
                 "TTTTUTTTTT", //
                 "SSSSS.SSSS", //
                 "JJJJJJJJJJ"});
    // The text ends with row 0. Row 1 has a gap, and rows 3 and 2 have no gap but hold U cells,
    // which keep a row from counting as full. Row 4 is the one full row with G cells, and a single
    // other letter in it does not matter.
    EXPECT_EQ(board.CalculateFullLines(), (RowNumbers{5, 4, 0}));
    EXPECT_EQ(board.CalculateFullGarbageLinesCount(), 1);
}

TEST(Board, RemovesRowsAndLetsTheOthersDown) {
    Matrix board;
    Fill(board, {"........T.", //
                 "OOOOOOOOOO", //
                 "S.........", //
                 "..Z.......", //
                 "L.........", //
                 "IIIIIIIIII", //
                 "....J.....", //
                 "....J.....", //
                 "....J....."});
    // Rows 7 and 3 are full. They are listed from the top, so taking out row 7 does not change the
    // number of row 3.
    board.RemoveLines(board.CalculateFullLines());
    EXPECT_EQ(Read(board), (Rows{"........T.", //
                                 "S.........", //
                                 "..Z.......", //
                                 "L.........", //
                                 "....J.....", //
                                 "....J.....", //
                                 "....J....."}));

    EXPECT_EQ(board.TotalMinos(), 27) << "removed cells stay until they are extracted";
    // The removed cells come row by row from the top, each row from the left, and keep the points
    // they had when they were removed.
    const std::vector<Monomino*> removed = board.ExtractDestructedMinos();
    ASSERT_EQ(removed.size(), 20u);
    EXPECT_EQ(ToString(*removed.front()), "O:(0, 7)");
    EXPECT_EQ(ToString(*removed.back()), "I:(9, 3)");
    EXPECT_EQ(board.TotalMinos(), 7);
    EXPECT_FALSE(board.HasMinosDestructed());

    const std::vector<Monomino*> moved = board.GetAndUnmarkMovedMinos();
    // T lay above both rows and falls from 8 to 6, while S, Z and L lay above row 3 alone and fall
    // by one. The J cells lay below both and are not marked.
    EXPECT_EQ(Write(moved), "T:(8, 6) S:(0, 5) Z:(2, 4) L:(0, 3)");
    EXPECT_EQ(moved.front()->PreviousPoint(), (Point2Int{8, 7})) << "two rows went, one after the other";
    EXPECT_FALSE(board.HasMinosMoved());
}

TEST(Board, FindsARowThatFillsUpAfterItFell) {
    Matrix board;
    Fill(board, {"TTTT.TTTTT", "IIIIIIIIII"});
    board.RemoveLines(board.CalculateFullLines());
    EXPECT_EQ(board.CalculateFullLines(), RowNumbers{});
    // The row fell from height 1 to 0 with nine cells. The tenth must complete it at its new
    // height, so whatever the board knows about a row has to move along with it.
    board.AddMonomino({4, 0}, G);
    EXPECT_EQ(board.CalculateFullLines(), RowNumbers{0});
}

TEST(Board, LetsTheHiddenRowsDownToo) {
    Matrix board;
    // Height 39 is the top row of the grid, far above the visible ones. Row 0 is empty here, and
    // removing it still moves the rest down.
    board.AddMonomino({3, 39}, T);
    board.RemoveLine(0);
    EXPECT_EQ(Write(board.GetAndUnmarkMovedMinos()), "T:(3, 38)");
}

TEST(Board, PushesGarbageRowsInFromBelow) {
    ReportedBoard board({"T........."});
    std::vector<std::int32_t> cellsWhenAsked;
    // Holes are taken from the back, 4 before 2. The hole at 4 ends up in the bottom row, so the
    // new rows are written from the bottom up, after the old cells have made room.
    board.AddGarbageLines(2, [&, holes = std::vector{2, 4}]() mutable {
        cellsWhenAsked.push_back(board.TotalMinos());
        const int hole = holes.back();
        holes.pop_back();
        return hole;
    });
    EXPECT_EQ(Read(board), (Rows{"T.........", //
                                 "GG.GGGGGGG", //
                                 "GGGG.GGGGG"}));
    EXPECT_EQ(cellsWhenAsked, (std::vector{1, 10})) << "a row's hole is drawn when the row is written";
    EXPECT_EQ(Write(board.GetAndUnmarkMovedMinos()), "T:(0, 2)");
    EXPECT_EQ(board.GetAndUnmarkConstructedMinos().size(), 18u);
    EXPECT_FALSE(board.HasMinosConstructed());
    // Two rows of nine new cells and the old T make 19, told in one report for both rows.
    EXPECT_EQ(board.TakeReports(), (std::vector<std::string>{"AddGarbage 19"}));
}

TEST(Board, KeepsCellsThatAPenaltyPushesOverTheTop) {
    ReportedBoard board;
    board.AddMonomino({3, 39}, T);
    board.AddUnremovableLine(2);
    EXPECT_EQ(Read(board), (Rows{"UUUUUUUUUU", "UUUUUUUUUU"}));
    // Two rows push the cell from 39 to 41, outside the 40 rows of the grid. Read leaves it out,
    // but the board's list still holds it, so the report counts 20 + 1 cells.
    EXPECT_EQ(Write(board.GetAndUnmarkMovedMinos()), "T:(3, 41)");
    EXPECT_EQ(board.TakeReports(), (std::vector<std::string>{"AddUnremovable 21"}));
}

TEST(Board, WritesALockedPieceAndTellsHowManyRowsAreFull) {
    ReportedBoard board({"LLLL.LLL.L", //
                         "LLLL.LLLLL", //
                         "LLLL.LLLLL", //
                         "LLLL.LLUUL"});
    std::string heard;
    board.OnLockTetromino.Add([&](Tetromino& piece, Monominos cells, std::int32_t fullLines) {
        heard = NameOf(piece.Letter()) + " " + std::to_string(fullLines) + " " + Write(cells);
    });
    Tetromino piece = CreatePiece(I, {4, 2}, Facing::East);
    // The piece fills column 4 from height 0 to 3. Row 3 still has a gap at x 8 and row 0 holds U
    // cells, so 2 rows are full: 2 and 1. The 35 cells from before and the 4 new ones give the 39
    // of the report.
    board.ApplyTetromino(piece);
    EXPECT_EQ(heard, "I 2 I:(4, 2) I:(4, 1) I:(4, 0) I:(4, 3)");
    EXPECT_FALSE(board.HasMinosConstructed() || board.HasMinosMoved());
    EXPECT_EQ(board.TakeReports(), (std::vector<std::string>{"LockTetromino 39"}));
}

TEST(Board, ReportsSeveralChangesOnceWithTheLastReason) {
    ReportedBoard board({"J.........", "LLLL.LLLLL"});
    // This change is still pending when the rows are removed, so the later reason, ClearLines,
    // takes its place.
    board.AddMonomino({4, 0}, G);
    board.RemoveLines(board.CalculateFullLines());
    EXPECT_EQ(board.TakeReports(), (std::vector<std::string>{"ClearLines 1"})) << "without the removed cells";
    EXPECT_TRUE(board.TakeReports().empty());

    board.RemoveLines({});
    EXPECT_TRUE(board.TakeReports().empty()) << "no row, no change";

    board.DoVantorClear();
    EXPECT_TRUE(Read(board).empty());
    EXPECT_EQ(board.TakeReports(), (std::vector<std::string>{"VantorClear 0"}));
}

TEST(Board, ForgetsAChangeThatNobodyHears) {
    Matrix board;
    board.AddMonomino({4, 0}, G);
    // With no handler to hear it, the change is still used up here. The handler added next would
    // otherwise be called for something that happened before it was there.
    board.CheckBoardChanged();
    board.OnChangeBoard.Add([](ChangeBoardReason, Monominos) { FAIL(); });
    board.CheckBoardChanged();
}

TEST(Board, TellsWhereAPieceLandsAndWhatItRestsOn) {
    Matrix board;
    Fill(board, {"..OO......", //
                 "..........", //
                 "..........", //
                 "J.......LL"});
    struct Case {
        TetrominoLetter letter;
        Facing facing;
        Point2Int start, landing;
        bool onFloor, onCells;
    };
    // The T at x 2 stops on the O cells at height 3. The O piece starts beneath those same cells
    // and must reach the floor, so the search has to begin at the piece and not at the top of the
    // column. The last T rests on the floor with one cell and on the J with another.
    for (const Case& piece : std::vector<Case>{
             {T, Facing::North, {5, 18}, {5, 0}, true, false},
             {T, Facing::North, {2, 18}, {2, 4}, false, true},
             {O, Facing::North, {2, 1}, {2, 0}, true, false}, // below the overhang
             {I, Facing::North, {7, 18}, {7, 1}, false, true},
             {T, Facing::West, {1, 18}, {1, 1}, true, true},
         }) {
        SCOPED_TRACE(NameOf(piece.letter) + ToString(piece.start));
        const Tetromino falling = CreatePiece(piece.letter, piece.start, piece.facing);
        EXPECT_EQ(board.CalculateDropPoint(falling), piece.landing);
        EXPECT_FALSE(board.IsAboveSurface(falling));

        // A piece that already lies where it lands must get its own point back, a fall of zero
        // rows.
        const Tetromino landed = CreatePiece(piece.letter, piece.landing, piece.facing);
        EXPECT_EQ(board.CalculateDropPoint(landed), piece.landing);
        EXPECT_EQ(board.IsAboveFloor(landed), piece.onFloor);
        EXPECT_EQ(board.IsAboveMinos(landed), piece.onCells);
        EXPECT_TRUE(board.IsAboveSurface(landed));
    }
}

TEST(Board, TellsTheTSpinKindByTheCorners) {
    struct Case {
        Rows rows;
        TetrominoLetter letter;
        Facing facing;
        Point2Int point;
        TSpinType kind;
    };
    using enum TSpinType;
    // Around the point (4, 1) the corners are (3, 2), (5, 2), (3, 0) and (5, 0), and at least
    // three must be filled. Facing north the upper two are in front: both filled make a TSpin, one
    // a MiniTSpin. The same three corners, without (3, 0), are a TSpin facing east, where the
    // right two are in front, but a MiniTSpin facing south or west. Other letters than T give
    // NoTSpin.
    for (const Case& spin : std::vector<Case>{
             {{"...Z.Z....", "..........", "...Z.Z...."}, T, Facing::North, {4, 1}, TSpin},
             {{"...Z.Z....", "..........", ".....Z...."}, T, Facing::North, {4, 1}, TSpin},
             {{"...Z......", "..........", "...Z.Z...."}, T, Facing::North, {4, 1}, MiniTSpin},
             {{"...Z.Z....", "..........", ".........."}, T, Facing::North, {4, 1}, NoTSpin},
             {{"..........", "..........", "...Z.Z...."}, T, Facing::North, {4, 1}, NoTSpin},
             {{"...Z......", "..........", ".....Z...."}, T, Facing::North, {4, 1}, NoTSpin},
             {{"...Z.Z....", "..........", "...Z.Z...."}, J, Facing::North, {4, 1}, NoTSpin},
             // The corners turn with the piece.
             {{"...Z.Z....", "..........", ".....Z...."}, T, Facing::East, {4, 1}, TSpin},
             {{"...Z.Z....", "..........", ".....Z...."}, T, Facing::South, {4, 1}, MiniTSpin},
             {{"...Z.Z....", "..........", ".....Z...."}, T, Facing::West, {4, 1}, MiniTSpin},
             // Wall and floor count as filled.
             {{".Z........", "..........", ".........."}, T, Facing::East, {0, 1}, MiniTSpin},
             {{"...Z......", ".........."}, T, Facing::North, {4, 0}, MiniTSpin},
         }) {
        Matrix board;
        Fill(board, spin.rows);
        const Tetromino piece = CreatePiece(spin.letter, spin.point, spin.facing);
        EXPECT_EQ(NameOf(board.CalculateTSpin(piece)), NameOf(spin.kind))
            << NameOf(spin.letter) << ' ' << NameOf(spin.facing) << '\n'
            << board.ToString(&piece);
    }
}

TEST(Board, DrawsTheVisibleRows) {
    Matrix board;
    board.AddMonomino({0, 0}, J);
    board.AddMonomino({5, 20}, J); // hidden
    const Tetromino piece = CreatePiece(O, {8, 0});
    std::string expected;
    // Rows 19 to 2 are empty, and the two with cells follow. Each cell is three characters wide,
    // and the cell at height 20 must not add a row.
    for (int row = 19; row > 1; --row)
        expected += "[                              ]\n";
    expected += "[                         F  F ]\n"
                "[ X                       F  F ]\n";
    EXPECT_EQ(board.ToString(&piece, DravixPhaseLabel::Falling), expected);
}

} // namespace
} // namespace Quarrow::Vexa::Engine
