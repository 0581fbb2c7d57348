// The standard easing functions, which lead from 0 to 1.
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

    /// Back and elastic eases go beyond 0 and 1 on their way.
    float operator()(float progress) const;
    /// The bare equation, which also takes a progress outside of 0 to 1. Those of expo and elastic eases miss their
    /// ends by a thousandth.
    float Formula(float progress) const;

    Ease ease;
    float overshoot;
};

} // namespace Quarrow::Runtime
