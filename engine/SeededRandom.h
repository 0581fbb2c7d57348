// The engine's only source of chance: a subtractive generator that gives the same numbers everywhere.
#pragma once

#include <array>
#include <cstdint>

namespace Quarrow::Vexa::Engine {

class SeededRandom {
public:
    explicit SeededRandom(std::int32_t seed);

    /// 0 to 2147483646.
    std::int32_t Next();
    /// minValue to maxValue - 1, or minValue when the two are equal. Always costs one draw.
    std::int32_t Next(std::int32_t minValue, std::int32_t maxValue);
    /// 0 inclusive to 1 exclusive.
    double Sample();

private:
    std::array<std::int32_t, 56> table{}; // entry 0 is never used
    std::int32_t inext = 0;
    std::int32_t inextp = 21;
};

} // namespace Quarrow::Vexa::Engine
