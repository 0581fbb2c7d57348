// The rectangle of cells that a board is made of.
#pragma once

#include "engine/Point.h"

#include <array>

namespace Quarrow::Vexa::Engine {

inline constexpr std::int32_t GridWidth = 10;
inline constexpr std::int32_t GridHeight = 40;
inline constexpr std::int32_t BufferHeight = 20; // the hidden rows at the top

/// Reads outside the rectangle give none, writes outside it are ignored.
template <class Item>
class Grid {
public:
    static constexpr bool ContainsPoint(Point2Int point) {
        return point.x >= 0 && point.x < GridWidth && ContainsRow(point.y);
    }

    Item* Get(Point2Int point) const { return ContainsPoint(point) ? cells[Index(point)] : nullptr; }

    void Set(Point2Int point, Item* item) {
        if (!ContainsPoint(point))
            return;
        Item*& cell = cells[Index(point)];
        counts[static_cast<std::size_t>(point.y)] += (item != nullptr) - (cell != nullptr);
        cell = item;
    }

    /// How many cells of the row are taken.
    std::int32_t CountInRow(std::int32_t y) const { return ContainsRow(y) ? counts[static_cast<std::size_t>(y)] : 0; }

    void Clear() { *this = {}; }

private:
    static constexpr bool ContainsRow(std::int32_t y) { return y >= 0 && y < GridHeight; }
    static constexpr std::size_t Index(Point2Int point) {
        return static_cast<std::size_t>(point.y * GridWidth + point.x);
    }

    std::array<Item*, GridWidth * GridHeight> cells{};
    std::array<std::int32_t, GridHeight> counts{};
};

} // namespace Quarrow::Vexa::Engine
