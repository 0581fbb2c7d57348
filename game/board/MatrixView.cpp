/*
 * Places a piece's view at its grid point and then lays out the cells relative to it.
 */
#include "game/board/MatrixView.h"

#include "app/log/L.h"
#include "engine/Tetromino.h"
#include "game/board/TetrominoObject.h"

namespace Quarrow::Vexa {

const Registered<MatrixView> registeredMatrixView;

void MatrixView::UpdateTetrominoObject(const Ref<TetrominoObject>& view) const {
    if (!view)
        return L::Error("Error: Tetromino Object Null");
    if (!view->Tetromino())
        return L::Error("Error: Tetromino Null");
    view->Object().SetPosition(MapGridToWorld(view->Tetromino()->Point()));
    view->UpdateMonominosPositions();
}

void MatrixView::ApplyTetromino(const Ref<TetrominoObject>& view) const {
    // The view's own list of cells is left as it is. Keeping the world placement holds each cell
    // on its grid point under the new parent.
    for (const Ref<MonominoObject>& cell : view->MonominoObjects())
        cell->Object().SetParent(Object(), Keep::World);
}

} // namespace Quarrow::Vexa
