/*
 * Copies the object's size into the cell size of its grid, one axis per Arrange call, and skips an
 * axis whose flag is off.
 */
#include "ui/widgets/lists/GridFitter.h"

#include "runtime/canvas/GridLayoutGroup.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<GridFitter> registeredGridFitter;

void GridFitter::Fields(FieldList& f) {
    f("fitWidth", &GridFitter::fitWidth)("fitHeight", &GridFitter::fitHeight);
}

void GridFitter::Arrange(Axis axis) {
    if (!(axis == Horizontal ? fitWidth : fitHeight))
        return;
    const Ref<GridLayoutGroup> grid = Object().GetComponent<GridLayoutGroup>();
    // The other axis keeps its value: cells of 100 by 40 become 300 by 40 if the object is 300
    // wide.
    Vector2 size = grid->CellSize();
    size[axis] = Object().Size()[axis];
    grid->SetCellSize(size);
}

} // namespace Quarrow::Vexa
