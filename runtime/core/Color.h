// Colours as the screen shows them, with straight alpha.
#pragma once

#include <cstdint>

namespace Quarrow::Runtime {

/// A template writes a colour as "#FFF8EA" or as a name from the resource "palette", either with an opacity
/// ("milk@.4"), or as three or four numbers.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
    static constexpr Color FromHex(std::uint32_t rgb) {
        return {float(rgb >> 16 & 0xFF) / 255, float(rgb >> 8 & 0xFF) / 255, float(rgb & 0xFF) / 255, 1};
    }

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
    bool operator==(const Color&) const = default;
};

} // namespace Quarrow::Runtime
