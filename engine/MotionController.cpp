/*
 * Tries moves on a copy of the piece's state, asks the board whether it fits, and writes it back
 * only on success. The board is only read here; locking a piece is left to others. The piece is
 * already in its final place when the callback runs, so the callback can read the result from it.
 */
#include "engine/MotionController.h"

namespace Quarrow::Vexa::Engine {

bool MotionController::TryShift(Tetromino& tetromino, Point2Int shift) const {
    TetrominoState trial = tetromino.State();
    trial.tetrominoPoint = trial.tetrominoPoint + shift;
    const bool fits = Board().IsValidPosition(trial);
    if (fits)
        tetromino.ApplyTetrominoState(trial);
    return fits;
}

void MotionController::TryDoHorizontalMovement(Tetromino& tetromino, HorizontalDirection direction,
                                               const OnHorizontalMove& onFinish) const {
    const Point2Int shift = direction == HorizontalDirection::Left ? Point2Int::left : Point2Int::right;
    if (TryShift(tetromino, shift)) {
        onFinish(true, tetromino, direction, HitType::Mino);
        return;
    }
    // The blocked position is built again only to find the cause. If all its cells are on the
    // grid, a taken cell stopped the piece; if any cell lies outside, the answer is Wall, even
    // when another cell hits a taken one.
    TetrominoState blocked = tetromino.State();
    blocked.tetrominoPoint = blocked.tetrominoPoint + shift;
    onFinish(false, tetromino, direction, Board().IsInsideMatrix(blocked) ? HitType::Mino : HitType::Wall);
}

void MotionController::TryDoSuperRotationSystem(Tetromino& tetromino, RotationDirection direction,
                                                const OnSuperRotationMove& onFinish) const {
    const Facing before = tetromino.Facing();
    TetrominoState trial = tetromino.State();
    if (direction == RotationDirection::Clockwise)
        trial.RotateClockwise();
    else
        trial.RotateCounterClockwise();

    for (std::size_t test = 0; test < tetromino.SuperRotationPointsCount(); ++test) {
        // The shift is the old facing's offset minus the new one's: (0, 0) minus (1, 0) moves the
        // piece one column left. Each test starts from the piece's own point, so shifts don't add
        // up.
        trial.tetrominoPoint = tetromino.Point() + tetromino.GetSuperRotationPoint(before, test)
                               - tetromino.GetSuperRotationPoint(trial.facing, test);
        if (!Board().IsValidPosition(trial))
            continue;
        tetromino.ApplyTetrominoState(trial);
        if (tetromino.Letter() == TetrominoLetter::T) {
            constexpr std::size_t fifthTest = 4; // a mini T-spin that only the last test reaches counts in full
            // The corners are read from the piece itself, so the new state must be applied before
            // this.
            const TSpinType kind = Board().CalculateTSpin(tetromino);
            tetromino.SetTSpin(kind == TSpinType::MiniTSpin && test == fifthTest ? TSpinType::TSpin : kind);
        }
        onFinish(true, tetromino, direction);
        return;
    }
    onFinish(false, tetromino, direction);
}

void MotionController::TryDoHardDrop(Tetromino& tetromino, const OnHardDropMove& onFinish) const {
    const Point2Int start = tetromino.Point();
    const Point2Int drop = Board().CalculateDropPoint(tetromino);
    // A fall of at least one row cancels a T-spin; a piece that already rests keeps it.
    if (drop.y != start.y)
        tetromino.SetTSpin(TSpinType::NoTSpin);
    // Set before the rows are counted, because the count uses the piece's current cells.
    tetromino.SetPoint(drop);
    onFinish(tetromino, start, drop, Board().CalculateFullLinesCount(tetromino));
}

void MotionController::TryDoDownMovement(Tetromino& tetromino, const OnMoveDown& onFinish) const {
    onFinish(TryShift(tetromino, Point2Int::down), tetromino);
}

} // namespace Quarrow::Vexa::Engine
