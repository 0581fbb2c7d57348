/*
 * Computes the eases from one equation for each family, that of its "in" direction. Formula splits
 * the enum's value into family and direction, and gets the other two directions by mirroring and
 * halving In. The call operator uses Formula only strictly between 0 and 1, so that each ease
 * starts and ends exactly there.
 */
#include "runtime/motion/Ease.h"

#include "runtime/core/Words.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Quarrow::Runtime {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Ease counts through these, with the three directions inside each family.
enum class Family { Quad, Cubic, Quart, Quint, Sine, Expo, Circ, Back, Elastic, Bounce };
enum class Direction { In, Out, InOut };

float BounceOut(float t) {
    // 7.5625 is 2.75 squared, so the first arc reaches 1 at t = 1 / 2.75. Each later arc starts
    // and ends at 1 and dips to `low` at `middle` / 2.75: the second has .5² + .75 = 1 at both
    // ends.
    const auto arc = [&](float middle, float low) { return 7.5625f * std::pow(t - middle / 2.75f, 2.0f) + low; };
    if (t < 1 / 2.75f)
        return arc(0, 0);
    if (t < 2 / 2.75f)
        return arc(1.5f, 0.75f);
    return t < 2.5f / 2.75f ? arc(2.25f, 0.9375f) : arc(2.625f, 0.984375f);
}

/// `wide` is for the halves of an in-out ease, which swing as far and as often in half the time.
float In(Family family, float t, float overshoot, bool wide) {
    switch (family) {
    case Family::Quad:
        return t * t;
    case Family::Cubic:
        return t * t * t;
    case Family::Quart:
        return t * t * t * t;
    case Family::Quint:
        return t * t * t * t * t;
    case Family::Sine:
        return 1 - std::cos(t * pi / 2);
    case Family::Expo:
        return std::exp2(10 * (t - 1));
    case Family::Circ:
        return 1 - std::sqrt(1 - t * t);
    case Family::Back:
        // Formula halves the result of a wide ease, and the larger factor makes up for that. The
        // default 1.70158 dips to about -.1; times 1.525 it dips to about -.2, which is halved to
        // -.1 again.
        overshoot *= wide ? 1.525f : 1;
        return t * t * ((overshoot + 1) * t - overshoot);
    case Family::Elastic:
        return std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * pi / (wide ? 0.45f : 0.3f));
    case Family::Bounce:
        return 1 - BounceOut(1 - t);
    }
    return t;
}

} // namespace

Easing Easing::Parse(std::string_view text) {
    Easing easing;
    text = Trim(text);
    if (const std::size_t open = text.find('('); open != text.npos && text.ends_with(')')) {
        // In "back-out(1.5)" the bracket opens at 8 of 13 characters, so the 3 characters from 9
        // on are the number.
        easing.overshoot = ParseNumber<float>(text.substr(open + 1, text.size() - open - 2));
        text = text.substr(0, open);
    }
    easing.ease = ParseEnumeration<Ease>(text);
    return easing;
}

float Easing::operator()(float t) const {
    return t <= 0 || t >= 1 ? std::clamp(t, 0.0f, 1.0f) : Formula(t);
}

float Easing::Formula(float t) const {
    if (ease == Ease::Linear)
        return t;
    // Linear is 0 and stands outside the groups of three, hence the - 1. CubicOut is 5: 4 / 3 = 1
    // is Cubic, and 4 % 3 = 1 is Out.
    const auto family = Family((int(ease) - 1) / 3);
    const auto direction = Direction((int(ease) - 1) % 3);
    if (direction == Direction::In)
        return In(family, t, overshoot, false);
    if (direction == Direction::Out)
        return 1 - In(family, 1 - t, overshoot, false);
    // Each half runs In at double pace and half height, the second one backwards from the end.
    // QuadInOut at .75 is 1 - .5² / 2 = .875.
    return t < 0.5f ? In(family, 2 * t, overshoot, true) / 2 : 1 - In(family, 2 - 2 * t, overshoot, true) / 2;
}

} // namespace Quarrow::Runtime
