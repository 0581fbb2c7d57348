// The standard ways to get from 0 to 1.
#pragma once

#include <string_view>

namespace Quarrow::Runtime {

// clang-format off
enum class Ease {
    Linear,
    QuadIn, QuadOut, QuadInOut,
    CubicIn, CubicOut, CubicInOut,
    QuartIn, QuartOut, QuartInOut,
    QuintIn, QuintOut, QuintInOut,
    SineIn, SineOut, SineInOut,
    ExpoIn, ExpoOut, ExpoInOut,
    CircIn, CircOut, CircInOut,
    BackIn, BackOut, BackInOut,
    ElasticIn, ElasticOut, ElasticInOut,
    BounceIn, BounceOut, BounceInOut
};
// clang-format on

/// Written as "linear", "cubic-out", "sine-in-out", or with the overshoot of a back ease: "back-out(1.5)".
struct Easing {
    Easing(Ease ease = Ease::Linear, float overshoot = 1.70158f) : ease(ease), overshoot(overshoot) {}
    static Easing Parse(std::string_view text);

    /// Back and elastic eases leave 0..1.
    float operator()(float progress) const;
    /// The bare equation, which goes on beyond 0 and 1. The expo and elastic ones miss their ends by a thousandth.
    float Formula(float progress) const;

    Ease ease;
    float overshoot;
};

} // namespace Quarrow::Runtime
