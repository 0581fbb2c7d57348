// The two points of the engine: a cell of the board, and an offset in fractions of a cell.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

namespace Quarrow::Vexa::Engine {

/// Column x from the left, row y from the bottom.
struct Point2Int {
    std::int32_t x = 0;
    std::int32_t y = 0;

    // Only declared here, because the type is still incomplete inside its own braces; the values
    // follow below.
    static const Point2Int zero, one, up, down, left, right;

    friend constexpr bool operator==(const Point2Int&, const Point2Int&) = default;
    friend constexpr Point2Int operator+(Point2Int a, Point2Int b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Point2Int operator-(Point2Int a, Point2Int b) { return {a.x - b.x, a.y - b.y}; }
};

// Being inline, these can be defined in a header that many source files include.
inline constexpr Point2Int Point2Int::zero{0, 0};
inline constexpr Point2Int Point2Int::one{1, 1};
inline constexpr Point2Int Point2Int::up{0, 1};
inline constexpr Point2Int Point2Int::down{0, -1};
inline constexpr Point2Int Point2Int::left{-1, 0};
inline constexpr Point2Int Point2Int::right{1, 0};

struct Point2 {
    float x = 0;
    float y = 0;

    // Compares the floats exactly, without a tolerance.
    friend constexpr bool operator==(const Point2&, const Point2&) = default;
    friend constexpr Point2 operator+(Point2 a, Point2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Point2 operator-(Point2 a, Point2 b) { return {a.x - b.x, a.y - b.y}; }
};

std::string ToString(Point2Int point);
std::string ToString(Point2 point);

} // namespace Quarrow::Vexa::Engine

template <>
struct std::hash<Quarrow::Vexa::Engine::Point2Int> {
    std::size_t operator()(Quarrow::Vexa::Engine::Point2Int point) const noexcept {
        // Swapped coordinates collide, as (1, 2) and (2, 1) both give 3, and so do all points with
        // x equal to y, which give 0; equality still tells them apart. The unsigned cast keeps a
        // negative result within 32 bits.
        return static_cast<std::uint32_t>(point.x ^ point.y);
    }
};

template <>
struct std::hash<Quarrow::Vexa::Engine::Point2> {
    std::size_t operator()(Quarrow::Vexa::Engine::Point2 point) const noexcept {
        // Agrees with equality for zero too: 0.0 and -0.0 compare equal, and std::hash gives them
        // the same value.
        return std::hash<float>()(point.x) ^ std::hash<float>()(point.y);
    }
};
