// The board's frame: the cell of column x and row y stands at its local point (x, y, 0).
#pragma once

#include "app/Names.h"
#include "engine/Point.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class TetrominoObject;

class MatrixView : public Component {
public:
    /// The rows from this one up are hidden.
    static constexpr int HighestVisualRow = 20;

    Vector3 MapGridToWorld(Engine::Point2Int point) const { return MapGridToWorld(point.x, point.y); }
    Vector3 MapGridToWorld(int x, int y) const { return Object().ToWorld(Vector3(float(x), float(y), 0)); }
    Vector3 GetCellWorldSize() const { return MapGridToWorld(1, 1) - MapGridToWorld(0, 0); }

    /// Puts the view and its cells where its piece is.
    void UpdateTetrominoObject(const Ref<TetrominoObject>& view) const;
    void UpdateTetrominoObjectSilent(const Ref<TetrominoObject>& view) const { UpdateTetrominoObject(view); }
    /// Takes the view's cells below itself, where they stand.
    void ApplyTetromino(const Ref<TetrominoObject>& view) const;
};

} // namespace Quarrow::Vexa
