/*
 * Draws numbers by advancing one 64-bit state.
 */
#include "runtime/core/Random.h"

namespace Quarrow::Runtime {

int Random::Range(int from, int to) {
    if (to <= from)
        return from;
    // The width is computed in 64 bits because it may not fit an int. Range(2, 5) has width 3 and
    // gives 2 to 4.
    return int(from + std::int64_t(Current().Next() % std::uint64_t(std::int64_t(to) - from)));
}

// SplitMix64.
std::uint64_t Random::Next() {
    std::uint64_t bits = state += 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return bits ^ bits >> 31;
}

} // namespace Quarrow::Runtime
