/*
 * Measures and places children in equal cells, filling each row before the next. Measure and
 * Arrange both get the number of columns and rows from Shape, and Span turns that into a length. A
 * free grid's height depends on its settled width.
 */
#include "runtime/canvas/GridLayoutGroup.h"

#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

const Registered<GridLayoutGroup> registeredGridLayoutGroup;

int LinesFor(int count, int perLine) {
    // Rounds up: 7 children at 3 per line give 6 / 3 + 1 = 3 lines. perLine must be at least 1.
    return count > 0 ? (count - 1) / perLine + 1 : 0;
}

} // namespace

void GridLayoutGroup::Fields(FieldList& f) {
    LayoutGroup::Fields(f);
    f("cellSize", &GridLayoutGroup::cellSize)("spacing", &GridLayoutGroup::spacing);
    f("columns", &GridLayoutGroup::columns)("rows", &GridLayoutGroup::rows);
}

LayoutSizes GridLayoutGroup::Measure(Axis axis) {
    const int count = int(Members().size());
    const auto sizeFor = [&](int cells) { return Span(axis, cells) + Padding().Total()[axis]; };
    // What a free grid wants mustn't depend on the width that it has.
    if (axis == Horizontal && columns <= 0 && rows <= 0)
        return {sizeFor(std::min(count, 1)), sizeFor(count)};
    const float size = sizeFor(Shape(count)[axis]);
    return {size, size};
}

void GridLayoutGroup::Arrange(Axis axis) {
    const std::vector<SceneObject*> members = Members();
    const glm::ivec2 shape = Shape(int(members.size()));
    const float start = Lead(axis, Room(axis) - Span(axis, shape[axis]));
    for (int index = 0; SceneObject * child : members) {
        const int cell = axis == Horizontal ? index % shape.x : index / shape.x;
        const float size = Layout::DrivenSize(*child, axis).value_or(cellSize[axis]);
        // The first Lead aligns the grid in its room, this one a child in its cell.
        Place(*child, axis, start + float(cell) * (cellSize + spacing)[axis] + Lead(axis, cellSize[axis] - size), size);
        ++index;
    }
}

glm::ivec2 GridLayoutGroup::Shape(int count) const {
    if (columns <= 0 && rows > 0)
        return {LinesFor(count, rows), std::min(rows, count)};
    const int perRow = columns > 0 ? columns : ColumnsThatFit(count);
    return {std::min(perRow, count), LinesFor(count, perRow)};
}

int GridLayoutGroup::ColumnsThatFit(int count) const {
    const float slack = 0.01f; // so that rounding doesn't cost a column that fits exactly
    // Starts at 1, so that Shape never divides by 0. Cells of 40 with spacing 10 in a room of 140
    // give 3, as 4 would need 190.
    int fitting = 1;
    while (fitting < count && Span(Horizontal, fitting + 1) <= Room(Horizontal) + slack)
        ++fitting;
    return fitting;
}

float GridLayoutGroup::Span(Axis axis, int cells) const {
    return cells > 0 ? float(cells) * cellSize[axis] + float(cells - 1) * spacing[axis] : 0;
}

} // namespace Quarrow::Runtime
