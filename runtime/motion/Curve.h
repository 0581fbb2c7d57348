// Numbers and colours that change over time, as authored keys.
#pragma once

#include "runtime/core/Color.h"
#include "runtime/motion/Ease.h"

#include <optional>
#include <vector>

namespace Quarrow::Runtime {

/// Written as keys with commas between them. Each is "time value" and the way from the key before: nothing for a
/// straight line, an ease, or the slope at the key (or the slopes into and out of it) for a smooth curve.
///
///     0 0, .3 1 cubic-out, 1 0 sine-in-out          0 0 4, .5 1 0, 1 0 -4
///
/// A single number is a constant.
class Curve {
public:
    struct Key {
        float time = 0, value = 0;
        Easing easing = {};
        std::optional<float> slopeIn = {}, slopeOut = {};
    };

    Curve() = default;
    /// The keys must be in the order of their times.
    explicit Curve(std::vector<Key> keys);
    static Curve Parse(std::string_view text);

    /// The curve keeps the first key's value before it and the last key's value after it. Without keys it is 0.
    float operator()(float time) const;
    const std::vector<Key>& Keys() const { return keys; }
    /// The time of the last key.
    float Length() const { return keys.empty() ? 0 : keys.back().time; }

private:
    std::vector<Key> keys;
};

/// Colours from 0 to 1. Written as "0 sun, .5 coral@.8, 1 coral@0", or as a single colour. White without keys.
struct Gradient {
    struct ColorKey {
        float time;
        Color color; // its alpha doesn't count
    };
    struct AlphaKey {
        float time, alpha;
    };

    static Gradient Between(Color start, Color end);
    static Gradient Parse(std::string_view text);

    Color operator()(float time) const;

    std::vector<ColorKey> colorKeys;
    std::vector<AlphaKey> alphaKeys;
};

} // namespace Quarrow::Runtime
