// The view of one piece: falling, as a ghost, or as a preview. Its four cells are its children until it locks.
#pragma once

#include "engine/Point.h"
#include "game/board/MonominoObject.h"

#include <span>

namespace Quarrow::Vexa {

namespace Engine {
class Tetromino;
}

class TetrominoObject : public Component, public IPoolableObject {
public:
    /// The owner must last until the view is back in its pool. It tells where the cells go: `points` isn't used.
    void Setup(const Engine::Tetromino& owner, std::span<const Engine::Point2Int> points, Ref<MonominoObject> mino1,
               Ref<MonominoObject> mino2, Ref<MonominoObject> mino3, Ref<MonominoObject> mino4);

    /// Null while the view is in its pool.
    const Engine::Tetromino* Tetromino() const { return tetromino; }
    /// In the order of the piece's cells.
    const std::vector<Ref<MonominoObject>>& MonominoObjects() const { return monominoObjects; }

    void UpdateMonominosPositions();
    /// Makes the cells children of the view's own parent, without moving them.
    void DetachMonominoObjects();

    /// The piece's letter.
    std::string ToString() const;

    void PoolActivate() override;
    void PoolDeactivate() override;

private:
    const Engine::Tetromino* tetromino = nullptr;
    std::vector<Ref<MonominoObject>> monominoObjects;
};

} // namespace Quarrow::Vexa
