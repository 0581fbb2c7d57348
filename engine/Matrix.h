// The board: which cells are taken, where a piece fits, full rows and penalty rows.
#pragma once

#include "base/Event.h"
#include "engine/Grid.h"
#include "engine/Monomino.h"
#include "engine/Tetromino.h"

#include <deque>
#include <functional>
#include <span>
#include <string>
#include <vector>

namespace Quarrow::Vexa::Engine {

class Matrix {
public:
    /// Raised when a piece has been written into the board, with the piece, its new cells, and the number of full rows.
    Event<Tetromino&, Monominos, std::int32_t> OnLockTetromino;
    /// Raised by CheckBoardChanged, with the reason of the last change and every cell that wasn't removed.
    Event<ChangeBoardReason, Monominos> OnChangeBoard;

    /// Every cell in order of creation. Removed cells stay until they are extracted, and so do cells that a penalty
    /// pushed above the top row. A cell's memory stays valid as long as the board, even when the cell has left it.
    Monominos GetAllMonominos() const { return monominos; }
    std::int32_t TotalMinos() const { return static_cast<std::int32_t>(monominos.size()); }
    bool HasMinosMoved() const;
    bool HasMinosConstructed() const;
    bool HasMinosDestructed() const { return destructedCount > 0; }

    bool IsValidPosition(const TetrominoState& state) const;
    bool IsValidPosition(const Tetromino& tetromino) const { return IsValidPosition(tetromino.State()); }
    /// Whether every cell lies on the grid, taken or not.
    bool IsInsideMatrix(const TetrominoState& state) const;
    bool IsAboveFloor(const Tetromino& tetromino) const;
    bool IsAboveMinos(const Tetromino& tetromino) const;
    /// Whether the piece rests on the floor or on cells.
    bool IsAboveSurface(const Tetromino& tetromino) const;
    /// Where the piece's pivot would land.
    Point2Int CalculateDropPoint(const Tetromino& tetromino) const;
    /// The kind of T-spin, by the four corners of a T where it is now.
    TSpinType CalculateTSpin(const Tetromino& tetromino) const;
    bool HasTSpinMonominoAtPosition(Point2Int point) const;

    bool CanRemoveRow(std::int32_t y) const;
    /// The full rows, highest first.
    std::vector<std::int32_t> CalculateFullLines() const;
    /// How many of the full rows hold garbage.
    std::int32_t CalculateFullGarbageLinesCount() const;
    /// How many rows would be full with the piece written into the board where it is.
    std::int32_t CalculateFullLinesCount(const Tetromino& tetromino) const;

    void ApplyTetromino(Tetromino& tetromino);
    /// Removes rows, which must be given highest first, and moves the rows above them down.
    void RemoveLines(std::span<const std::int32_t> lines);
    void RemoveLine(std::int32_t line);
    void MoveMonominosUp(std::int32_t line, std::int32_t amount);
    void MoveMonominosDown(std::int32_t line, std::int32_t amount);
    /// Pushes garbage rows in from below. `nextHole` is called for each row as it is written, bottom row first.
    void AddGarbageLines(std::int32_t garbageAmount, const std::function<std::int32_t()>& nextHole);
    void AddUnremovableLine(std::int32_t penaltyAmount);
    void AddMonomino(Point2Int point, TetrominoLetter letter);
    void DoVantorClear();

    /// Returns the removed cells, and takes them off the board's list.
    std::vector<Monomino*> ExtractDestructedMinos();
    std::vector<Monomino*> GetAndUnmarkMovedMinos();
    std::vector<Monomino*> GetAndUnmarkConstructedMinos();
    /// Raises OnChangeBoard for the last change, once.
    void CheckBoardChanged();

    /// The visible rows as text, the piece's cells shown as the first letter of the phase.
    std::string ToString(const Tetromino* tetromino = nullptr, DravixPhaseLabel phase = DravixPhaseLabel::None) const;

private:
    template <class SurfaceCheck>
    bool IsOverSurfaceAtDirection(const Tetromino& tetromino, Point2Int direction, SurfaceCheck surfaceCheck) const;
    bool IsOccupied(Point2Int point) const { return grid.Get(point) != nullptr; }
    bool HasInRow(std::int32_t y, bool (*isLetter)(TetrominoLetter)) const;
    Monomino* CreateMonomino(Point2Int point, TetrominoLetter letter);
    void MoveRow(std::int32_t from, std::int32_t amount);
    void NoteChange(ChangeBoardReason reason);

    Grid<Monomino> grid;
    std::deque<Monomino> created; // owns every cell that there ever was: views keep cells that have left the board
    std::vector<Monomino*> monominos;
    std::int32_t destructedCount = 0; // how many of the cells in the list are removed
    bool hasBoardChanged = false;
    ChangeBoardReason changeBoardReason{};
};

/// Owns the board of one engine.
class MatrixController {
public:
    Engine::Matrix& Matrix() { return matrix; }
    const Engine::Matrix& Matrix() const { return matrix; }

private:
    Engine::Matrix matrix;
};

} // namespace Quarrow::Vexa::Engine
