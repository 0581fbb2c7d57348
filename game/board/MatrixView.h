// The board's coordinates: the cell in column x and row y is at the local point (x, y, 0).
#pragma once

#include "app/Names.h"
#include "engine/Point.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class TetrominoObject;

class MatrixView : public Component {
public:
    /// This row and all above it are hidden.
    static constexpr int HighestVisualRow = 20;

    Vector3 MapGridToWorld(Engine::Point2Int point) const { return MapGridToWorld(point.x, point.y); }
    Vector3 MapGridToWorld(int x, int y) const { return Object().ToWorld(Vector3(float(x), float(y), 0)); }
    Vector3 GetCellWorldSize() const { return MapGridToWorld(1, 1) - MapGridToWorld(0, 0); }

    /// Moves a piece's view and its cells to where the piece is.
    void UpdateTetrominoObject(const Ref<TetrominoObject>& view) const;
    void UpdateTetrominoObjectSilent(const Ref<TetrominoObject>& view) const { UpdateTetrominoObject(view); }
    /// Makes the cells of a piece's view children of the board, without moving them.
    void ApplyTetromino(const Ref<TetrominoObject>& view) const;
};

} // namespace Quarrow::Vexa
