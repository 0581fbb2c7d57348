// The rectangle of cells that a board is made of.
#pragma once

#include "engine/Point.h"

#include <array>

namespace Quarrow::Vexa::Engine {

inline constexpr std::int32_t GridWidth = 10;
inline constexpr std::int32_t GridHeight = 40;
inline constexpr std::int32_t BufferHeight = 20; // the hidden rows at the top

/// Reads outside the rectangle give an empty value, writes outside it are ignored.
template <class Cell>
class Grid {
public:
    static constexpr bool ContainsPoint(Point2Int point) {
        return point.x >= 0 && point.x < GridWidth && point.y >= 0 && point.y < GridHeight;
    }

    Cell Get(Point2Int point) const { return ContainsPoint(point) ? cells[Index(point)] : Cell{}; }

    void Set(Point2Int point, Cell cell) {
        if (ContainsPoint(point))
            cells[Index(point)] = cell;
    }

    void Clear() { cells.fill(Cell{}); }

private:
    static constexpr std::size_t Index(Point2Int point) {
        return static_cast<std::size_t>(point.y * GridWidth + point.x);
    }

    std::array<Cell, GridWidth * GridHeight> cells{};
};

} // namespace Quarrow::Vexa::Engine
