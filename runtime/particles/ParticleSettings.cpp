/*
 * Reads ranges and bursts from text, draws random values, and finds the largest scale of a sprite.
 */
#include "runtime/particles/ParticleSettings.h"

#include "runtime/core/Random.h"
#include "runtime/core/Words.h"

namespace Quarrow::Runtime {

Range Range::Parse(std::string_view text) {
    const std::vector<float> ends = ParseNumbers(text, 1, 2);
    return {ends.front(), ends.back()};
}

float Range::Draw() const {
    return from == to ? from : Random::Range(from, to);
}

Burst Burst::Parse(std::string_view text) {
    const std::vector<float> numbers = ParseNumbers(text, 2, 2);
    return {numbers[0], int(numbers[1])};
}

float ParticleSettings::LargestScaleOf(const Sprite& sprite) const {
    // Stretched, the size is a thickness and goes with the sprite's height. A size of 6 over 24
    // gives 0.25.
    const float scale = size.Max() / (stretched ? sprite.Size().y : sprite.Size().x);
    return height ? std::min(scale, height->Max() / sprite.Size().y) : scale;
}

} // namespace Quarrow::Runtime
