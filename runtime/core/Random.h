// Random numbers for what is only seen and heard. The rules of the game have their own seeded generator.
#pragma once

#include "runtime/core/Service.h"

#include <cstdint>

namespace Quarrow::Runtime {

class Random : public Service<Random> {
public:
    explicit Random(std::uint64_t seed) : state(seed) {}

    /// At least 0, and less than 1.
    static float Value() { return float(Current().Next() >> 40) * 0x1p-24f; }
    static float Range(float from, float to) { return from + (to - from) * Value(); }
    /// Excludes `to`, unless both ends are the same.
    static int Range(int from, int to);

private:
    std::uint64_t Next();

    std::uint64_t state;
};

} // namespace Quarrow::Runtime
