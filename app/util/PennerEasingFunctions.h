// The easing curves of runtime/motion/Ease.h for code that keeps the time itself, with a fourth kind that is slow in
// the middle. A tween takes an Ease instead.
//
//     alpha = PennerEasingFunctions::GetFunction(type)(elapsed, from, to - from, duration);
#pragma once

namespace Quarrow::Vexa {

// clang-format off
enum class PennerEasingFunctionType {
    Linear,
    ExpoEaseIn, ExpoEaseOut, ExpoEaseInOut, ExpoEaseOutIn,
    CircEaseIn, CircEaseOut, CircEaseInOut, CircEaseOutIn,
    QuadEaseIn, QuadEaseOut, QuadEaseInOut, QuadEaseOutIn,
    SineEaseIn, SineEaseOut, SineEaseInOut, SineEaseOutIn,
    CubicEaseIn, CubicEaseOut, CubicEaseInOut, CubicEaseOutIn,
    QuartEaseIn, QuartEaseOut, QuartEaseInOut, QuartEaseOutIn,
    QuintEaseIn, QuintEaseOut, QuintEaseInOut, QuintEaseOutIn,
    ElasticEaseIn, ElasticEaseOut, ElasticEaseInOut, ElasticEaseOutIn,
    BounceEaseIn, BounceEaseOut, BounceEaseInOut, BounceEaseOutIn,
    BackEaseIn, BackEaseOut, BackEaseInOut, BackEaseOutIn,
};
// clang-format on

namespace PennerEasingFunctions {

struct PennerEasingFunction {
    /// The arguments are the time, the start value, the change and the duration. Neither the time nor the result is
    /// clamped.
    float operator()(float t, float b, float c, float d) const;
    bool operator==(const PennerEasingFunction&) const = default;

    int number = 0; // the value of its PennerEasingFunctionType
};

// SineEaseInOut is not the usual one: it is the same as SineEaseOutIn.
// clang-format off
inline constexpr PennerEasingFunction Linear{0},
    ExpoEaseIn{1}, ExpoEaseOut{2}, ExpoEaseInOut{3}, ExpoEaseOutIn{4},
    CircEaseIn{5}, CircEaseOut{6}, CircEaseInOut{7}, CircEaseOutIn{8},
    QuadEaseIn{9}, QuadEaseOut{10}, QuadEaseInOut{11}, QuadEaseOutIn{12},
    SineEaseIn{13}, SineEaseOut{14}, SineEaseInOut{15}, SineEaseOutIn{16},
    CubicEaseIn{17}, CubicEaseOut{18}, CubicEaseInOut{19}, CubicEaseOutIn{20},
    QuartEaseIn{21}, QuartEaseOut{22}, QuartEaseInOut{23}, QuartEaseOutIn{24},
    QuintEaseIn{25}, QuintEaseOut{26}, QuintEaseInOut{27}, QuintEaseOutIn{28},
    ElasticEaseIn{29}, ElasticEaseOut{30}, ElasticEaseInOut{31}, ElasticEaseOutIn{32},
    BounceEaseIn{33}, BounceEaseOut{34}, BounceEaseInOut{35}, BounceEaseOutIn{36},
    BackEaseIn{37}, BackEaseOut{38}, BackEaseInOut{39}, BackEaseOutIn{40};
// clang-format on

/// Returns Linear for an invalid type.
PennerEasingFunction GetFunction(PennerEasingFunctionType type);
/// Finds the time from 0 to 1 at which the curve reaches `f`, in at most `depth` halvings. The curve must never fall.
float ApproximateFunction(PennerEasingFunctionType type, float f, int depth, float epsilon);

} // namespace PennerEasingFunctions

} // namespace Quarrow::Vexa
