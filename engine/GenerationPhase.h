// Takes the next piece from the hold box or the queue and places it at the start, or ends the game.
#pragma once

#include "engine/DravixPhase.h"
#include "engine/HolderController.h"
#include "engine/LevelController.h"
#include "engine/NextQueueController.h"
#include "engine/TetrominoBag.h"

#include <deque>

namespace Quarrow::Vexa::Engine {

class GenerationPhase : public DravixPhase {
public:
    Event<Tetromino&> OnTetrominoSpawn;

    GenerationPhase(DravixEngineState& engineState, std::int32_t seed, const TetrominoSetData& tetrominoSet,
                    const ILevelController& leveler);

    DravixPhaseLabel Label() const override { return DravixPhaseLabel::Generation; }
    void StartPhase() override;

    NextQueueController& NextQueue() { return nextQueue; }
    HolderController& Holder() { return holder; }

    /// Tries the start position and the two rows above it.
    bool PlaceTetrominoAtStart(Tetromino& tetromino);
    /// Whether the falling piece or, without one, the next piece would find a place. Moves neither.
    bool CanPlaceNextTetromino();
    void PushTetrominoToNextQueue(Tetromino& tetromino) { nextQueue.PushTetrominoToNextQueue(tetromino); }

private:
    SpawnController spawner;
    std::deque<Tetromino> created; // owns every piece that there ever was: views keep pieces that have left the game
    NextQueueController nextQueue;
    HolderController holder;
    const ILevelController& leveler;
};

} // namespace Quarrow::Vexa::Engine
