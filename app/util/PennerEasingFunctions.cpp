#include "app/util/PennerEasingFunctions.h"

#include "app/Names.h"
#include "runtime/motion/Ease.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Vexa::PennerEasingFunctions {

namespace {

// The types count through these, with the four members inside each family. An Ease has the first three in a row too.
constexpr Ease families[] = {Ease::ExpoIn,  Ease::CircIn,  Ease::QuadIn,    Ease::SineIn,   Ease::CubicIn,
                             Ease::QuartIn, Ease::QuintIn, Ease::ElasticIn, Ease::BounceIn, Ease::BackIn};
enum Member { In, Out, InOut, OutIn };

float Share(Ease family, Member member, float t) {
    if (member == OutIn || (member == InOut && family == Ease::SineIn))
        return t < 0.5f ? Share(family, Out, 2 * t) / 2 : 0.5f + Share(family, In, 2 * t - 1) / 2;
    const bool isExactEnd = t == 1 || (t == 0 && family == Ease::ExpoIn);
    return isExactEnd ? t : Easing(Ease(int(family) + member)).Formula(t);
}

} // namespace

float PennerEasingFunction::operator()(float t, float b, float c, float d) const {
    return b + c * (*this == Linear ? t / d : Share(families[(number - 1) / 4], Member((number - 1) % 4), t / d));
}

PennerEasingFunction GetFunction(PennerEasingFunctionType type) {
    const bool exists = type >= PennerEasingFunctionType::Linear && type <= PennerEasingFunctionType::BackEaseOutIn;
    return exists ? PennerEasingFunction{int(type)} : Linear;
}

float ApproximateFunction(PennerEasingFunctionType type, float f, int depth, float epsilon) {
    if (type == PennerEasingFunctionType::Linear || f >= 1 || f <= 0)
        return std::clamp(f, 0.0f, 1.0f);
    float x = f, low = 0, high = 1;
    do {
        const float missing = f - GetFunction(type)(x, 0, 1, 1);
        if (std::abs(missing) < epsilon)
            break;
        if (missing != 0)
            (missing < 0 ? high : low) = x;
        x = (high + low) / 2;
    } while (high >= low && high - low >= epsilon && depth-- > 1);
    return x;
}

} // namespace Quarrow::Vexa::PennerEasingFunctions
