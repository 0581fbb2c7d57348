// The engine's only random numbers: a subtractive generator that gives the same ones everywhere.
#pragma once

#include <array>
#include <cstdint>

namespace Quarrow::Vexa::Engine {

class SeededRandom {
public:
    explicit SeededRandom(std::int32_t seed);

    /// From 0 to 2147483646.
    std::int32_t Next();
    /// From minValue to maxValue - 1, or minValue if the two are equal. Always costs one draw.
    std::int32_t Next(std::int32_t minValue, std::int32_t maxValue);
    /// At least 0, and less than 1.
    double Sample();

private:
    std::array<std::int32_t, 56> table{}; // entry 0 is never used
    std::int32_t inext = 0;
    std::int32_t inextp = 21;
};

} // namespace Quarrow::Vexa::Engine
