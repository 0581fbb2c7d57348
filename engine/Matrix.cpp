/*
 * Answers where a piece fits, writes it into the grid as cells, finds and removes full rows, and
 * pushes penalty rows in from below. The grid finds a cell by its position, the list keeps cells
 * in order of creation, and the deque owns their memory. Moved, penalty and removed cells carry
 * marks until the collecting methods fetch them. A removed cell leaves the grid at once but stays
 * in the list until ExtractDestructedMinos takes it off. Every change also notes a reason, which
 * CheckBoardChanged later reports as one event.
 */
#include "engine/Matrix.h"

#include <algorithm>
#include <array>

namespace Quarrow::Vexa::Engine {

namespace {

bool HasMark(Monominos monominos, bool Monomino::* mark) {
    return std::any_of(monominos.begin(), monominos.end(), [=](const Monomino* mino) { return mino->*mark; });
}

// Clears the mark while collecting, so a second call returns nothing until a cell is marked again.
// Removed cells still in the list are returned too if they carry the mark.
std::vector<Monomino*> CollectAndUnmark(Monominos monominos, bool Monomino::* mark) {
    std::vector<Monomino*> marked;
    for (Monomino* mino : monominos) {
        if (mino->*mark) {
            mino->*mark = false;
            marked.push_back(mino);
        }
    }
    return marked;
}

template <class Check>
bool AllCells(const TetrominoState& state, Check check) {
    for (const Point2Int offset : state.monominosPoints)
        if (!check(state.tetrominoPoint + offset))
            return false;
    return true;
}

} // namespace

bool Matrix::HasMinosMoved() const {
    return HasMark(monominos, &Monomino::movedMark);
}
bool Matrix::HasMinosConstructed() const {
    return HasMark(monominos, &Monomino::constructedMark);
}

bool Matrix::IsValidPosition(const TetrominoState& state) const {
    // The grid test comes first, so IsOccupied is asked only about cells on the grid.
    return AllCells(state, [this](Point2Int point) { return IsInsideGrid(point) && !IsOccupied(point); });
}

bool Matrix::IsInsideMatrix(const TetrominoState& state) const {
    return AllCells(state, [](Point2Int point) { return IsInsideGrid(point); });
}

// Tests the cells as if the piece had moved one step, without moving it: going down, a cell at y 0
// is tested at y -1, which is below the floor. One hit is enough.
template <class SurfaceCheck>
bool Matrix::IsOverSurfaceAtDirection(const Tetromino& tetromino, Point2Int direction,
                                      SurfaceCheck surfaceCheck) const {
    const Point2Int shifted = tetromino.Point() + direction;
    for (const Point2Int offset : tetromino.MonominosPoints())
        if (surfaceCheck(shifted + offset))
            return true;
    return false;
}

bool Matrix::IsAboveFloor(const Tetromino& tetromino) const {
    return IsOverSurfaceAtDirection(tetromino, Point2Int::down, [](Point2Int point) { return point.y < 0; });
}

bool Matrix::IsAboveMinos(const Tetromino& tetromino) const {
    return IsOverSurfaceAtDirection(tetromino, Point2Int::down, [this](Point2Int point) { return IsOccupied(point); });
}

bool Matrix::IsAboveSurface(const Tetromino& tetromino) const {
    return IsOverSurfaceAtDirection(tetromino, Point2Int::down,
                                    [this](Point2Int point) { return point.y < 0 || IsOccupied(point); });
}

// Steps down until the piece no longer fits, then goes back up one. From y 5, if 4 and 3 fit and 2
// does not, the result is y 3. The first step is taken before any test, so a piece that can't fall
// gets its own point back.
Point2Int Matrix::CalculateDropPoint(const Tetromino& tetromino) const {
    TetrominoState trial = tetromino.State();
    do
        trial.tetrominoPoint = trial.tetrominoPoint + Point2Int::down;
    while (IsValidPosition(trial));
    return trial.tetrominoPoint + Point2Int::up;
}

// Cells outside the grid count as taken, so walls and the floor can fill corners of a T.
bool Matrix::HasTSpinMonominoAtPosition(Point2Int point) const {
    return !IsInsideGrid(point) || IsOccupied(point);
}

TSpinType Matrix::CalculateTSpin(const Tetromino& tetromino) const {
    if (tetromino.Letter() != TetrominoLetter::T || tetromino.TSpinPoints().size() != 4)
        return TSpinType::NoTSpin;
    std::array<bool, 4> filled;
    for (std::size_t i = 0; i < filled.size(); ++i)
        filled[i] = HasTSpinMonominoAtPosition(tetromino.Point() + tetromino.TSpinPoints()[i]);
    // The order of TSpinPoints matters here, since each corner gets its role from its index. Both
    // front corners and at least one back corner make a full T-spin; both back corners and one
    // front corner make a mini. Four filled corners give the full one, because that case is tested
    // first.
    const auto [frontLeft, frontRight, backLeft, backRight] = filled;
    if (frontLeft && frontRight && (backLeft || backRight))
        return TSpinType::TSpin;
    if (backLeft && backRight && (frontLeft || frontRight))
        return TSpinType::MiniTSpin;
    return TSpinType::NoTSpin;
}

bool Matrix::HasInRow(std::int32_t y, bool (*isLetter)(TetrominoLetter)) const {
    for (std::int32_t x = 0; x < GridWidth; ++x)
        if (const Monomino* mino = grid.Get({x, y}); mino && isLetter(mino->Letter()))
            return true;
    return false;
}

bool Matrix::CanRemoveRow(std::int32_t y) const {
    // One unremovable cell is enough to keep a full row on the board.
    return grid.CountInRow(y) == GridWidth && !HasInRow(y, IsUnremovable);
}

std::vector<std::int32_t> Matrix::CalculateFullLines() const {
    std::vector<std::int32_t> lines;
    if (!grid.HasFullRow())
        return lines;
    for (std::int32_t y = GridHeight - 1; y >= 0; --y)
        if (CanRemoveRow(y))
            lines.push_back(y);
    return lines;
}

// Counts rows, not cells: a full row counts once however many garbage cells it holds. It reads the
// grid, so it has to be asked before the rows are removed.
std::int32_t Matrix::CalculateFullGarbageLinesCount() const {
    const std::vector<std::int32_t> lines = CalculateFullLines();
    return static_cast<std::int32_t>(
        std::count_if(lines.begin(), lines.end(), [this](std::int32_t y) { return HasInRow(y, IsGarbage); }));
}

std::int32_t Matrix::CalculateFullLinesCount(const Tetromino& tetromino) const {
    const PointList cells = tetromino.GetMatrixPoints();
    std::int32_t count = 0;
    for (std::int32_t y = 0; y < GridHeight; ++y) {
        const std::int32_t missing = GridWidth - grid.CountInRow(y);
        // The piece has too few cells to fill this row, so its cells need no counting.
        if (missing > static_cast<std::int32_t>(cells.size()))
            continue;
        const auto added =
            std::count_if(cells.begin(), cells.end(), [&](Point2Int cell) { return cell.y == y && !IsOccupied(cell); });
        // The row counts if the piece covers exactly the free cells: with 2 missing, 2 piece cells
        // on free places complete it. A row that is already full also counts, as 0 equals 0, so
        // the result includes full rows not yet removed.
        count += added == missing && !HasInRow(y, IsUnremovable);
    }
    return count;
}

void Matrix::ApplyTetromino(Tetromino& tetromino) {
    std::vector<Monomino*> locked;
    locked.reserve(tetromino.MonominosPoints().size());
    for (const Point2Int point : tetromino.GetMatrixPoints())
        locked.push_back(CreateMonomino(point, tetromino.Letter()));
    // The cells are already in the grid, so the number of full rows includes this piece. The rows
    // are counted only if someone listens.
    if (!OnLockTetromino.IsEmpty())
        OnLockTetromino(tetromino, locked, static_cast<std::int32_t>(CalculateFullLines().size()));
    NoteChange(ChangeBoardReason::LockTetromino);
}

// The order matters because each removal shifts everything above it. For rows 5 and 2, removing 5
// first leaves row 2 in place; removing 2 first would turn row 5 into row 4.
void Matrix::RemoveLines(std::span<const std::int32_t> lines) {
    for (const std::int32_t line : lines)
        RemoveLine(line);
}

void Matrix::RemoveLine(std::int32_t line) {
    for (std::int32_t x = 0; x < GridWidth; ++x) {
        if (Monomino* mino = grid.Get({x, line})) {
            mino->destructedMark = true;
            ++destructedCount;
            grid.Set({x, line}, nullptr);
        }
    }
    // The row must be empty by now, since the move down writes over it only where the row above
    // has cells.
    MoveMonominosDown(line, 1);
    // Noted after the move, so that ClearLines replaces the MoveMonominos reason.
    NoteChange(ChangeBoardReason::ClearLines);
}

// Moves only the taken cells and doesn't clear the target row, so callers must have emptied that
// row first. MoveToPoint sets the moved mark.
void Matrix::MoveRow(std::int32_t from, std::int32_t amount) {
    if (grid.CountInRow(from) == 0)
        return;
    for (std::int32_t x = 0; x < GridWidth; ++x) {
        const Point2Int source{x, from};
        if (Monomino* mino = grid.Get(source)) {
            const Point2Int target{x, from + amount};
            grid.Set(source, nullptr);
            mino->MoveToPoint(target);
            grid.Set(target, mino);
        }
    }
}

void Matrix::MoveMonominosDown(std::int32_t line, std::int32_t amount) {
    for (std::int32_t y = line; y < GridHeight - 1; ++y)
        MoveRow(y + amount, -amount);
    NoteChange(ChangeBoardReason::MoveMonominos);
}

void Matrix::MoveMonominosUp(std::int32_t line, std::int32_t amount) {
    // Goes from the top down, the reverse of the move down, so that no row lands on one that has
    // yet to move.
    for (std::int32_t y = GridHeight - 1; y >= line; --y)
        MoveRow(y, amount);
    NoteChange(ChangeBoardReason::MoveMonominos);
}

void Matrix::AddGarbageLines(std::int32_t garbageAmount, const std::function<std::int32_t()>& nextHole) {
    // The stack has to move first to free the bottom rows, or the new cells would replace old ones
    // in the grid.
    MoveMonominosUp(0, garbageAmount);
    for (std::int32_t y = 0; y < garbageAmount; ++y) {
        const std::int32_t hole = nextHole();
        // Exactly one column stays free if the hole lies within the grid's width; a value outside
        // it gives a row without a hole.
        for (std::int32_t x = 0; x < GridWidth; ++x)
            if (x != hole)
                AddMonomino({x, y}, TetrominoLetter::G);
    }
    NoteChange(ChangeBoardReason::AddGarbage);
}

void Matrix::AddUnremovableLine(std::int32_t penaltyAmount) {
    MoveMonominosUp(0, penaltyAmount);
    for (std::int32_t y = 0; y < penaltyAmount; ++y)
        for (std::int32_t x = 0; x < GridWidth; ++x)
            AddMonomino({x, y}, TetrominoLetter::U);
    NoteChange(ChangeBoardReason::AddUnremovable);
}

void Matrix::AddMonomino(Point2Int point, TetrominoLetter letter) {
    CreateMonomino(point, letter)->constructedMark = true;
    NoteChange(ChangeBoardReason::AddMonomino);
}

// The cells get no destructed mark, so ExtractDestructedMinos won't return them. The deque isn't
// cleared, which keeps pointers held elsewhere valid.
void Matrix::DoVantorClear() {
    grid.Clear();
    monominos.clear();
    destructedCount = 0;
    NoteChange(ChangeBoardReason::VantorClear);
}

std::vector<Monomino*> Matrix::ExtractDestructedMinos() {
    std::vector<Monomino*> destructed;
    std::erase_if(monominos, [&](Monomino* mino) {
        if (mino->destructedMark)
            destructed.push_back(mino);
        return mino->destructedMark;
    });
    // No marked cell is left in the list, so the counter must go back to 0. The returned cells
    // keep their mark.
    destructedCount = 0;
    return destructed;
}

std::vector<Monomino*> Matrix::GetAndUnmarkMovedMinos() {
    return CollectAndUnmark(monominos, &Monomino::movedMark);
}

std::vector<Monomino*> Matrix::GetAndUnmarkConstructedMinos() {
    return CollectAndUnmark(monominos, &Monomino::constructedMark);
}

// Several changes between two calls become one event with the last reason. Without a listener the
// change is still dropped, so a later listener isn't told of it.
void Matrix::CheckBoardChanged() {
    if (hasBoardChanged && !OnChangeBoard.IsEmpty()) {
        // Works on a copy, because removed cells must stay in the board's own list until they are
        // extracted.
        std::vector<Monomino*> board = monominos;
        if (HasMinosDestructed())
            std::erase_if(board, [](const Monomino* mino) { return mino->destructedMark; });
        OnChangeBoard(changeBoardReason, board);
    }
    hasBoardChanged = false;
}

std::string Matrix::ToString(const Tetromino* tetromino, DravixPhaseLabel phase) const {
    const PointList cells = tetromino ? tetromino->GetMatrixPoints() : PointList();
    std::string picture;
    // Starts below the buffer rows and goes down, as the text's first line is the highest visible
    // row.
    for (std::int32_t y = GridHeight - BufferHeight - 1; y >= 0; --y) {
        picture += '[';
        for (std::int32_t x = 0; x < GridWidth; ++x) {
            const Point2Int point{x, y};
            const bool isPiece = std::find(cells.begin(), cells.end(), point) != cells.end();
            picture += {' ', isPiece ? NameOf(phase).front() : IsOccupied(point) ? 'X' : ' ', ' '};
        }
        picture += "]\n";
    }
    return picture;
}

Monomino* Matrix::CreateMonomino(Point2Int point, TetrominoLetter letter) {
    // A deque keeps its elements in place when it grows at the end, so pointers in the grid and
    // the list stay valid; a vector could move them.
    Monomino* mino = &created.emplace_back(point, letter);
    grid.Set(point, mino);
    monominos.push_back(mino);
    return mino;
}

void Matrix::NoteChange(ChangeBoardReason reason) {
    hasBoardChanged = true;
    changeBoardReason = reason;
}

} // namespace Quarrow::Vexa::Engine
