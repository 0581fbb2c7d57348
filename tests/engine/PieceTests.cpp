#include "engine/DravixEngineException.h"
#include "engine/MotionController.h"
#include "tests/engine/Board.h"

#include <gtest/gtest.h>

#include <optional>

namespace Quarrow::Vexa::Engine {
namespace {

using enum TetrominoLetter;
using enum Facing;
using enum RotationDirection;
using Points = std::vector<Point2Int>;

/// A board and what moves pieces on it.
class Motion {
    MatrixController matrixController;
    MotionController motion{matrixController};

public:
    Matrix& board = matrixController.Matrix();

    Motion() = default;
    explicit Motion(const Rows& rows) { Fill(board, rows); }

    bool Rotate(Tetromino& piece, RotationDirection direction) {
        std::optional<bool> result;
        motion.TryDoSuperRotationSystem(piece, direction, [&](bool success, Tetromino& turned, RotationDirection way) {
            EXPECT_TRUE(&turned == &piece && way == direction);
            result = success;
        });
        return result.value();
    }

    struct Sideways {
        bool success;
        HitType hitType;
    };
    Sideways Move(Tetromino& piece, HorizontalDirection direction) {
        std::optional<Sideways> result;
        motion.TryDoHorizontalMovement(piece, direction,
                                       [&](bool success, Tetromino& moved, HorizontalDirection way, HitType hitType) {
                                           EXPECT_TRUE(&moved == &piece && way == direction);
                                           result = {success, hitType};
                                       });
        return result.value();
    }

    struct Drop {
        Point2Int start, landing;
        std::int32_t lines;
    };
    Drop HardDrop(Tetromino& piece) {
        std::optional<Drop> result;
        motion.TryDoHardDrop(piece, [&](Tetromino&, Point2Int start, Point2Int landing, std::int32_t lines) {
            result = {start, landing, lines};
        });
        return result.value();
    }

    bool MoveDown(Tetromino& piece) {
        std::optional<bool> result;
        motion.TryDoDownMovement(piece, [&](bool success, Tetromino&) { result = success; });
        return result.value();
    }
};

Points CellsOf(const Tetromino& piece) {
    const PointList cells = piece.GetMatrixPoints();
    return {cells.begin(), cells.end()};
}

Points Join(Points points, const Points& more) {
    points.insert(points.end(), more.begin(), more.end());
    return points;
}

/// Takes every cell of the board but these.
void FillExcept(Matrix& board, const Points& free) {
    for (int y = 0; y < GridHeight; ++y)
        for (int x = 0; x < GridWidth; ++x)
            if (std::find(free.begin(), free.end(), Point2Int{x, y}) == free.end())
                board.AddMonomino({x, y}, G);
}

Facing Turn(Facing facing, RotationDirection direction) {
    return static_cast<Facing>((static_cast<int>(facing) + (direction == Clockwise ? 1 : 3)) % 4);
}

/// Where the pivot may go when a piece turns, in order of trial.
struct Kicks {
    std::vector<TetrominoLetter> letters;
    Facing from;
    RotationDirection direction;
    Points shifts;
};

const std::vector<TetrominoLetter> others{J, L, S, T, Z};
const std::vector<Kicks> kickTable{
    {others, North, Clockwise, {{0, 0}, {-1, 0}, {-1, 1}, {0, -2}, {-1, -2}}},
    {others, East, Clockwise, {{0, 0}, {1, 0}, {1, -1}, {0, 2}, {1, 2}}},
    {others, South, Clockwise, {{0, 0}, {1, 0}, {1, 1}, {0, -2}, {1, -2}}},
    {others, West, Clockwise, {{0, 0}, {-1, 0}, {-1, -1}, {0, 2}, {-1, 2}}},
    {others, North, CounterClockwise, {{0, 0}, {1, 0}, {1, 1}, {0, -2}, {1, -2}}},
    {others, East, CounterClockwise, {{0, 0}, {1, 0}, {1, -1}, {0, 2}, {1, 2}}},
    {others, South, CounterClockwise, {{0, 0}, {-1, 0}, {-1, 1}, {0, -2}, {-1, -2}}},
    {others, West, CounterClockwise, {{0, 0}, {-1, 0}, {-1, -1}, {0, 2}, {-1, 2}}},
    {{I}, North, Clockwise, {{1, 0}, {-1, 0}, {2, 0}, {-1, -1}, {2, 2}}},
    {{I}, East, Clockwise, {{0, -1}, {-1, -1}, {2, -1}, {-1, 1}, {2, -2}}},
    {{I}, South, Clockwise, {{-1, 0}, {1, 0}, {-2, 0}, {1, 1}, {-2, -2}}},
    {{I}, West, Clockwise, {{0, 1}, {1, 1}, {-2, 1}, {1, -1}, {-2, 2}}},
    {{I}, North, CounterClockwise, {{0, -1}, {-1, -1}, {2, -1}, {-1, 1}, {2, -2}}},
    {{I}, East, CounterClockwise, {{-1, 0}, {1, 0}, {-2, 0}, {1, 1}, {-2, -2}}},
    {{I}, South, CounterClockwise, {{0, 1}, {1, 1}, {-2, 1}, {1, -1}, {-2, 2}}},
    {{I}, West, CounterClockwise, {{1, 0}, {-1, 0}, {2, 0}, {-1, -1}, {2, 2}}},
};

/// On a board with room at two places, the piece must take the first shift that leads to a free place.
void ExpectFirstFit(TetrominoLetter letter, const Kicks& kicks, Point2Int room, Point2Int otherRoom) {
    constexpr Point2Int start{4, 20};
    const auto turned = [&](Point2Int shift) {
        return CreatePiece(letter, start + shift, Turn(kicks.from, kicks.direction));
    };
    Motion motion;
    FillExcept(motion.board, Join(CellsOf(turned(room)), CellsOf(turned(otherRoom))));
    const auto expected = std::find_if(kicks.shifts.begin(), kicks.shifts.end(),
                                       [&](Point2Int shift) { return motion.board.IsValidPosition(turned(shift)); });

    Tetromino piece = CreatePiece(letter, start, kicks.from);
    ASSERT_TRUE(motion.Rotate(piece, kicks.direction));
    EXPECT_EQ(ToString(piece.Point() - start), ToString(*expected));
    EXPECT_EQ(CellsOf(piece), CellsOf(turned(*expected)));
}

TEST(Rotation, TakesTheFirstTestThatFits) {
    for (const Kicks& kicks : kickTable) {
        for (const TetrominoLetter letter : kicks.letters) {
            SCOPED_TRACE(NameOf(letter) + " from " + NameOf(kicks.from) + " " + NameOf(kicks.direction));
            for (const Point2Int room : kicks.shifts)
                for (const Point2Int otherRoom : kicks.shifts)
                    ExpectFirstFit(letter, kicks, room, otherRoom);
        }
    }
}

TEST(Rotation, TurnsThePieceOnTheBoard) {
    struct Case {
        TetrominoLetter letter;
        Point2Int point;
        RotationDirection direction;
        Points cells;
    };
    for (const Case& turn : std::vector<Case>{
             {T, {4, 9}, Clockwise, {{4, 9}, {4, 10}, {4, 8}, {5, 9}}},
             {T, {4, 9}, CounterClockwise, {{4, 9}, {4, 8}, {4, 10}, {3, 9}}},
             {T, {4, 0}, Clockwise, {{3, 1}, {3, 2}, {3, 0}, {4, 1}}}, // pushed up from the floor
             {I, {1, 10}, Clockwise, {{2, 10}, {2, 9}, {2, 8}, {2, 11}}},
             {I, {1, 10}, CounterClockwise, {{1, 9}, {1, 10}, {1, 11}, {1, 8}}},
         }) {
        Tetromino piece = CreatePiece(turn.letter, turn.point);
        EXPECT_TRUE(Motion().Rotate(piece, turn.direction));
        EXPECT_EQ(CellsOf(piece), turn.cells) << NameOf(turn.letter) << ' ' << NameOf(turn.direction);
    }
}

TEST(Rotation, KeepsTheCellsOfTheSquare) {
    for (const RotationDirection direction : {Clockwise, CounterClockwise}) {
        Tetromino piece = CreatePiece(O, {0, 0});
        const Points cells = CellsOf(piece);
        for (int turn = 1; turn <= 4; ++turn) {
            const Facing facing = Turn(piece.Facing(), direction);
            ASSERT_TRUE(Motion().Rotate(piece, direction));
            EXPECT_EQ(piece.Facing(), facing);
            const Points turned = CellsOf(piece);
            EXPECT_TRUE(std::is_permutation(turned.begin(), turned.end(), cells.begin())) << NameOf(facing);
        }
        EXPECT_EQ(CellsOf(piece), cells);
    }
}

TEST(Rotation, LeavesThePieceAloneWhenNothingFits) {
    Motion motion;
    FillExcept(motion.board, CellsOf(CreatePiece(T, {4, 9})));
    Tetromino piece = CreatePiece(T, {4, 9});
    piece.SetTSpin(TSpinType::MiniTSpin);
    EXPECT_FALSE(motion.Rotate(piece, Clockwise));
    EXPECT_EQ(CellsOf(piece), CellsOf(CreatePiece(T, {4, 9})));
    EXPECT_EQ(piece.Facing(), North);
    EXPECT_EQ(piece.TSpin(), TSpinType::MiniTSpin);
}

TEST(Rotation, CountsAMiniTSpinInFullWhenOnlyTheLastTestFits) {
    const Points& shifts = kickTable[0].shifts;
    for (const Point2Int shift : shifts) {
        const Tetromino turned = CreatePiece(T, Point2Int{4, 9} + shift, East);
        const Point2Int frontCorner = turned.Point() + Point2Int::one;
        Motion motion;
        FillExcept(motion.board, Join(CellsOf(turned), {frontCorner}));

        Tetromino piece = CreatePiece(T, {4, 9});
        ASSERT_TRUE(motion.Rotate(piece, Clockwise));
        EXPECT_EQ(piece.Point(), turned.Point());
        EXPECT_EQ(NameOf(piece.TSpin()), shift == shifts.back() ? "TSpin" : "MiniTSpin") << ToString(shift);
    }
}

TEST(Rotation, ChangesTheTSpinKindOfATOnly) {
    for (const TetrominoLetter letter : {T, J}) {
        Tetromino piece = CreatePiece(letter, {4, 9});
        piece.SetTSpin(TSpinType::TSpin);
        EXPECT_TRUE(Motion().Rotate(piece, Clockwise));
        EXPECT_EQ(piece.TSpin(), letter == T ? TSpinType::NoTSpin : TSpinType::TSpin);
    }
}

TEST(SidewaysMove, TellsWhatIsInTheWay) {
    using enum HorizontalDirection;
    struct Case {
        TetrominoLetter letter;
        Point2Int point;
        HorizontalDirection direction;
        std::string result;
    };
    Motion motion({"....Z.....", //
                   "Z.........", //
                   ".........."});
    for (const Case& move : std::vector<Case>{
             {O, {1, 0}, Left, "Mino"},
             {O, {1, 5}, Left, "moved"},
             {O, {0, 5}, Left, "Wall"},
             {O, {8, 5}, Right, "Wall"},
             {O, {7, 5}, Right, "moved"},
             {T, {2, 2}, Right, "Mino"},
             {S, {1, 0}, Left, "Wall"}, // the cell in the way doesn't count
         }) {
        Tetromino piece = CreatePiece(move.letter, move.point);
        piece.SetTSpin(TSpinType::TSpin);
        const auto [success, hitType] = motion.Move(piece, move.direction);
        EXPECT_EQ(success ? "moved" : NameOf(hitType), move.result) << ToString(move.point);
        const Point2Int shift = move.direction == Left ? Point2Int::left : Point2Int::right;
        EXPECT_EQ(piece.Point(), success ? move.point + shift : move.point);
        EXPECT_EQ(piece.TSpin(), TSpinType::TSpin);
    }
}

TEST(HardDrop, LandsThePieceAndCountsTheRowsItCompletes) {
    struct Case {
        TetrominoLetter letter;
        Facing facing;
        Point2Int start, landing;
        std::int32_t lines;
        TSpinType tspin;
    };
    using enum TSpinType;
    Motion motion({"LLLL.LLLLL", //
                   "LLLL.LUUUU", //
                   "LLLL.LLLLL", //
                   "LLLL..LLLL"});
    for (const Case& drop : std::vector<Case>{
             {I, East, {4, 18}, {4, 2}, 2, NoTSpin},
             {J, South, {4, 18}, {4, 5}, 0, NoTSpin},
             {L, East, {4, 1}, {4, 1}, 2, TSpin}, // rests already
         }) {
        Tetromino piece = CreatePiece(drop.letter, drop.start, drop.facing);
        piece.SetTSpin(TSpin);
        const auto [start, landing, lines] = motion.HardDrop(piece);
        EXPECT_EQ(start, drop.start);
        EXPECT_EQ(landing, drop.landing) << ToString(landing);
        EXPECT_EQ(lines, drop.lines) << motion.board.ToString(&piece);
        EXPECT_EQ(piece.Point(), drop.landing);
        EXPECT_EQ(piece.TSpin(), drop.tspin);
    }
}

TEST(DownMove, StopsOnTheFloor) {
    Motion motion;
    Tetromino piece = CreatePiece(S, {4, 1});
    EXPECT_TRUE(motion.MoveDown(piece));
    EXPECT_FALSE(motion.MoveDown(piece));
    EXPECT_EQ(piece.Point(), (Point2Int{4, 0}));
}

TEST(Piece, TakesItsPoseFromOthers) {
    Tetromino piece = CreatePiece(T, {4, 9}, West);
    EXPECT_EQ(piece.CalculateLowestPointOnGrid(), 8);

    Tetromino ghost = CreatePiece(T, {4, 2});
    ghost.SetRotationFromTetromino(piece);
    EXPECT_EQ(ghost.Facing(), West);
    EXPECT_EQ(ghost.MonominosPoints(), piece.MonominosPoints());
    EXPECT_EQ(ghost.Point(), (Point2Int{4, 2}));

    piece.SetTSpin(TSpinType::TSpin);
    piece.ResetRotation();
    EXPECT_EQ(CellsOf(piece), CellsOf(CreatePiece(T, {4, 9})));
    EXPECT_EQ(piece.TSpinPoints(), CreatePiece(T).TSpinPoints());
    EXPECT_EQ(piece.Facing(), North);
    EXPECT_EQ(piece.TSpin(), TSpinType::TSpin);
}

TEST(Piece, RefusesPosesThatCantBeItsOwn) {
    Tetromino piece = CreatePiece(I);
    EXPECT_THROW(piece.ApplyTetrominoState(CreatePiece(T).State()), DravixEngineException);
    EXPECT_THROW(piece.GetSuperRotationPoint(static_cast<Facing>(4), 0), DravixEngineException);
}

} // namespace
} // namespace Quarrow::Vexa::Engine
