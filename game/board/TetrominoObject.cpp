/*
 * Ties a piece to the views of its four cells. As children they follow when the view moves, so
 * only a change of the piece's shape needs a new layout. Detaching or pooling ends the tie.
 */
#include "game/board/TetrominoObject.h"

#include "engine/Tetromino.h"

namespace Quarrow::Vexa {

const Registered<TetrominoObject> registeredTetrominoObject;

void TetrominoObject::Setup(const Engine::Tetromino& owner, std::span<const Engine::Point2Int>,
                            Ref<MonominoObject> mino1, Ref<MonominoObject> mino2, Ref<MonominoObject> mino3,
                            Ref<MonominoObject> mino4) {
    tetromino = &owner;
    monominoObjects = {mino1, mino2, mino3, mino4};
    for (const Ref<MonominoObject>& cell : monominoObjects)
        cell->Object().SetParent(Object());
    UpdateMonominosPositions();
}

// Needs the owner from Setup while there are cells; once they are detached, the loop has nothing
// to do.
void TetrominoObject::UpdateMonominosPositions() {
    for (std::size_t i = 0; i < monominoObjects.size(); ++i) {
        const Engine::Point2Int offset = tetromino->MonominosPoints()[i];
        monominoObjects[i]->Object().SetLocalPosition(Vector3(offset.x, offset.y, 0));
    }
}

void TetrominoObject::DetachMonominoObjects() {
    for (const Ref<MonominoObject>& cell : monominoObjects)
        cell->Object().SetParent(Object().Parent(), Keep::World);
    // The cells stand on their own from here, so later layouts of this view can't move them.
    monominoObjects.clear();
}

std::string TetrominoObject::ToString() const {
    return tetromino ? NameOf(tetromino->Letter()) : "";
}

void TetrominoObject::PoolActivate() {
    Object().SetActive(true);
}

void TetrominoObject::PoolDeactivate() {
    Object().SetActive(false);
    tetromino = nullptr;
    // Only forgets the cells; returning them to their own pool is up to the caller.
    monominoObjects.clear();
}

} // namespace Quarrow::Vexa
