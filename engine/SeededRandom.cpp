/*
 * Makes a repeatable number sequence from a seed by subtracting entries of a table that it keeps
 * rewriting. The constructor fills and mixes the table, the plain Next draws from it, and Sample
 * and the ranged Next scale such a draw, so any call moves the one shared sequence on.
 */
#include "engine/SeededRandom.h"

#include "engine/Arithmetic.h"
#include "engine/DravixEngineException.h"

#include <cstdlib>
#include <limits>

namespace Quarrow::Vexa::Engine {

namespace {
constexpr std::int32_t MBIG = std::numeric_limits<std::int32_t>::max();
constexpr std::int32_t MSEED = 161803398;
} // namespace

SeededRandom::SeededRandom(std::int32_t seed) {
    // The lowest 32-bit value has no positive counterpart, so abs would overflow.
    const std::int32_t distance = seed == std::numeric_limits<std::int32_t>::min() ? MBIG : std::abs(seed);
    std::int32_t mj = MSEED - distance;
    std::int32_t mk = 1;
    table[55] = mj;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so the steps 21, 42, 8 and so on reach each of the entries 1
        // to 54 once.
        std::int32_t& entry = table[21 * i % 55];
        entry = mk;
        mk = WrapSubtract(mj, mk);
        if (mk < 0)
            mk = WrapAdd(mk, MBIG);
        mj = entry;
    }
    for (int round = 0; round < 4; ++round) {
        for (int i = 1; i < 56; ++i) {
            table[i] = WrapSubtract(table[i], table[1 + (i + 30) % 55]);
            if (table[i] < 0)
                table[i] = WrapAdd(table[i], MBIG);
        }
    }
}

std::int32_t SeededRandom::Next() {
    if (++inext == 56)
        inext = 1;
    if (++inextp == 56)
        inextp = 1;
    std::int32_t result = WrapSubtract(table[inext], table[inextp]);
    // Keeps the result below MBIG, without which Sample could return 1 and the ranged Next
    // maxValue.
    if (result == MBIG)
        --result;
    else if (result < 0)
        result = WrapAdd(result, MBIG);
    table[inext] = result;
    return result;
}

std::int32_t SeededRandom::Next(std::int32_t minValue, std::int32_t maxValue) {
    const std::int64_t range = std::int64_t{maxValue} - minValue;
    if (range < 0 || range > MBIG)
        throw DravixEngineException("The range of a random number must be between 0 and 2147483647.");
    return static_cast<std::int32_t>(static_cast<std::int64_t>(Sample() * static_cast<double>(range)) + minValue);
}

double SeededRandom::Sample() {
    return Next() * (1.0 / MBIG);
}

} // namespace Quarrow::Vexa::Engine
