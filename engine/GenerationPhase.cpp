/*
 * Brings a piece into play: StartPhase swaps with the hold box if asked to, keeps a piece that is
 * already current, or else dequeues the next one. PlaceTetrominoAtStart then looks for room, and
 * the result decides the next phase: Lock if the piece already rests, Falling if it doesn't, Empty
 * after a game over.
 */
#include "engine/GenerationPhase.h"

namespace Quarrow::Vexa::Engine {

// The queue's pieces are made in a deque, whose emplace_back leaves the existing ones in place, so
// pointers to them stay valid.
GenerationPhase::GenerationPhase(DravixEngineState& engineState, std::int32_t seed,
                                 const TetrominoSetData& tetrominoSet, const ILevelController& leveler)
    : DravixPhase(engineState),
      spawner(seed, tetrominoSet),
      nextQueue(0, [this]() -> Tetromino& { return created.emplace_back(spawner.GetNextTetromino()); }),
      leveler(leveler) {}

void GenerationPhase::StartPhase() {
    Tetromino*& current = State().currentTetromino;
    if (State().generateSwapWithHolder) {
        current = holder.Swap(*current);
        State().generateSwapWithHolder = false;
    }
    // Also reached after a swap with an empty hold box, which returns null.
    if (!current)
        current = &nextQueue.Dequeue();

    Tetromino& tetromino = *current;
    tetromino.ResetRotation();
    State().fallController.SetFallStepSize(leveler.GetFallStepsForCurrentLevel());
    if (!PlaceTetrominoAtStart(tetromino)) {
        CallGameOver(GameOverReason::BlockOut);
        return;
    }
    OnTetrominoSpawn(tetromino);
    CallChangePhase(Board().IsAboveMinos(tetromino) ? DravixPhaseLabel::Lock : DravixPhaseLabel::Falling);
}

bool GenerationPhase::PlaceTetrominoAtStart(Tetromino& tetromino) {
    constexpr int rowsToTry = 3;
    tetromino.SetPoint(State().dravixData.startPosition);
    for (int row = 0; row < rowsToTry; ++row) {
        if (Board().IsValidPosition(tetromino)) {
            State().lockLowestPoint = tetromino.Point().y;
            return true;
        }
        tetromino.SetPoint(tetromino.Point() + Point2Int::up);
    }
    return false;
}

bool GenerationPhase::CanPlaceNextTetromino() {
    Tetromino& tetromino = State().currentTetromino ? *State().currentTetromino : nextQueue.PeekNextTetromino();
    const Point2Int point = tetromino.Point();
    const bool canPlace = PlaceTetrominoAtStart(tetromino);
    // The search leaves the piece at the last place it tried, whether or not it fits there.
    tetromino.SetPoint(point);
    return canPlace;
}

} // namespace Quarrow::Vexa::Engine
