// Arranges children in a grid of equal cells, in reading order:
//
//     <GridLayoutGroup cellSize="64" spacing="10" columns="4" align="top"/>
#pragma once

#include "runtime/canvas/LayoutGroup.h"

namespace Quarrow::Runtime {

class GridLayoutGroup : public LayoutGroup {
public:
    /// Template fields: cellSize, spacing, columns, rows
    static void Fields(FieldList& f);

    Vector2 CellSize() const { return cellSize; }
    void SetCellSize(Vector2 value) { Change(cellSize, value); }

    LayoutSizes Measure(Axis axis) override;
    void Arrange(Axis axis) override;

private:
    /// The columns and rows that this many children take up.
    glm::ivec2 Shape(int count) const;
    int ColumnsThatFit(int count) const;
    float Span(Axis axis, int cells) const;

    Vector2 cellSize{40}, spacing;
    /// A fixed number of columns, or else of rows. If both are 0, there are as many columns as fit.
    int columns = 0, rows = 0;
};

} // namespace Quarrow::Runtime
