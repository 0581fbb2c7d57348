// Boards and pieces for the tests, boards written down as text.
#pragma once

#include "engine/Matrix.h"

#include <algorithm>
#include <string>
#include <vector>

namespace Quarrow::Vexa::Engine {

inline const TetrominoSetData defaultPieces = CreateDefaultTetrominoSet();

inline const TetrominoData& DefinitionOf(TetrominoLetter letter) {
    const auto isLetter = [=](const TetrominoData& piece) { return piece.letter == letter; };
    return *std::find_if(defaultPieces.tetrominoDatas.begin(), defaultPieces.tetrominoDatas.end(), isLetter);
}

inline Tetromino CreatePiece(TetrominoLetter letter, Point2Int point = {}, Facing facing = Facing::North) {
    Tetromino piece(DefinitionOf(letter));
    TetrominoState state = piece.State();
    state.tetrominoPoint = point;
    while (state.facing != facing)
        state.RotateClockwise();
    piece.ApplyTetrominoState(state);
    return piece;
}

/// Ten characters a row, the last one the bottom row: a letter is a cell of that kind, a dot an empty one.
using Rows = std::vector<std::string>;

/// Adds cells in the order of the text, without marks and without a change to report.
inline void Fill(Matrix& board, const Rows& rows) {
    for (std::size_t row = 0; row < rows.size(); ++row)
        for (std::size_t x = 0; x < rows[row].size(); ++x)
            if (const auto letter = ValueOf<TetrominoLetter>(rows[row].substr(x, 1)))
                board.AddMonomino({static_cast<int>(x), static_cast<int>(rows.size() - row) - 1}, *letter);
    board.GetAndUnmarkConstructedMinos();
    board.CheckBoardChanged();
}

/// The rows up to the highest cell. An exclamation mark is a cell that the board holds twice, or holds in its list but
/// not in its place, or the other way around.
inline Rows Read(const Matrix& board) {
    Rows rows(GridHeight, std::string(GridWidth, '.'));
    const auto at = [&](Point2Int point) -> char& { return rows[GridHeight - 1 - point.y][point.x]; };
    for (const Monomino* mino : board.GetAllMonominos())
        if (!mino->destructedMark && IsInsideGrid(mino->Point()))
            at(mino->Point()) = at(mino->Point()) == '.' ? NameOf(mino->Letter()).front() : '!';
    for (int y = 0; y < GridHeight; ++y)
        for (int x = 0; x < GridWidth; ++x)
            if (board.HasTSpinMonominoAtPosition({x, y}) != (at({x, y}) != '.'))
                at({x, y}) = '!';
    const auto isEmpty = [](const std::string& row) { return row == std::string(GridWidth, '.'); };
    rows.erase(rows.begin(), std::find_if_not(rows.begin(), rows.end(), isEmpty));
    return rows;
}

} // namespace Quarrow::Vexa::Engine
