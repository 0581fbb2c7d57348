// Integer arithmetic whose every result is defined: it wraps around in 32 bits, and floats are cut toward zero.
#pragma once

#include <cstdint>
#include <limits>

namespace Quarrow::Vexa::Engine {

constexpr std::int32_t WrapAdd(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) + static_cast<std::uint32_t>(b));
}

constexpr std::int32_t WrapSubtract(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}

constexpr std::int32_t WrapMultiply(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) * static_cast<std::uint32_t>(b));
}

/// The integer part of the value. A value beyond the range of an integer gives the nearest limit, not a number gives 0.
constexpr std::int32_t Truncate(float value) {
    constexpr float end = 2147483648.0f;
    if (value >= end)
        return std::numeric_limits<std::int32_t>::max();
    if (value <= -end)
        return std::numeric_limits<std::int32_t>::min();
    return value == value ? static_cast<std::int32_t>(value) : 0;
}

} // namespace Quarrow::Vexa::Engine
