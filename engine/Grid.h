// The rectangle of cells that a board is made of.
#pragma once

#include "engine/Point.h"

#include <array>
#include <cstring>

namespace Quarrow::Vexa::Engine {

inline constexpr std::int32_t GridWidth = 10;
inline constexpr std::int32_t GridHeight = 40;
inline constexpr std::int32_t BufferHeight = 20; // the hidden rows at the top

constexpr bool IsInsideGrid(Point2Int point) {
    return point.x >= 0 && point.x < GridWidth && point.y >= 0 && point.y < GridHeight;
}

/// Reading outside the grid gives null, and writing outside it does nothing.
template <class Item>
class Grid {
public:
    Item* Get(Point2Int point) const { return IsInsideGrid(point) ? cells[Index(point)] : nullptr; }

    void Set(Point2Int point, Item* item) {
        if (!IsInsideGrid(point))
            return;
        Item*& cell = cells[Index(point)];
        std::uint8_t& count = counts[static_cast<std::size_t>(point.y)];
        count = static_cast<std::uint8_t>(count + (item != nullptr) - (cell != nullptr));
        cell = item;
    }

    bool HasFullRow() const { return std::memchr(counts.data(), GridWidth, counts.size()) != nullptr; }
    /// How many cells of the row are taken.
    std::int32_t CountInRow(std::int32_t y) const {
        return IsInsideGrid({0, y}) ? counts[static_cast<std::size_t>(y)] : 0;
    }

    void Clear() { *this = {}; }

private:
    static constexpr std::size_t Index(Point2Int point) {
        return static_cast<std::size_t>(point.y * GridWidth + point.x);
    }

    std::array<Item*, GridWidth * GridHeight> cells{};
    std::array<std::uint8_t, GridHeight> counts{}; // taken cells by row
};

} // namespace Quarrow::Vexa::Engine
