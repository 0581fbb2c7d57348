#include "runtime/controls/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

/// The share of a finger's way that content follows just beyond an end.
constexpr float give = 0.55f;
/// Per second, of a critically damped spring.
constexpr float springRate = 14;
// Canvas units, and per second: too little to be seen.
constexpr float restDistance = 0.05f, restSpeed = 4;

float Stretched(float pull, float size) {
    return size * pull / (size / give + std::abs(pull));
}

float Unstretched(float overshoot, float size) {
    const float limited = std::clamp(overshoot, -0.95f * size, 0.95f * size);
    return size / give * limited / (size - std::abs(limited));
}

} // namespace

float ScrollMotion::Overshoot() const {
    return offset - std::clamp(offset, 0.0f, range);
}

void ScrollMotion::Pull(float distance, float viewSize) {
    if (!elastic || viewSize <= 0) {
        offset = std::clamp(offset + distance, 0.0f, range);
        return;
    }
    const float pull = Unstretched(Overshoot(), viewSize);
    const float excess = Overshoot() - Stretched(pull, viewSize); // where code put it farther out than a finger could
    offset += pull - Overshoot() + distance;
    offset += Stretched(Overshoot(), viewSize) - Overshoot() + excess;
}

void ScrollMotion::Advance(float seconds, float glide) {
    if (Overshoot() == 0)
        seconds = Glide(seconds, glide);
    if (seconds <= 0)
        return;
    if (elastic)
        Spring(seconds);
    else {
        offset -= Overshoot();
        velocity = 0;
    }
}

float ScrollMotion::Glide(float seconds, float glide) {
    if (std::abs(velocity) < restSpeed) {
        velocity = 0;
        return 0;
    }
    const float friction = -std::log(std::clamp(glide, 1e-6f, 0.99f));
    const float end = velocity > 0 ? range : 0;
    // The speed falls in step with the way.
    const float leftAtEnd = 1 - friction * (end - offset) / velocity, left = std::exp(-friction * seconds);
    if (leftAtEnd > left) {
        offset = end;
        velocity *= leftAtEnd;
        return seconds + std::log(leftAtEnd) / friction;
    }
    offset += velocity * (1 - left) / friction;
    velocity *= left;
    return 0;
}

void ScrollMotion::Spring(float seconds) {
    const float end = std::clamp(offset, 0.0f, range), start = offset - end;
    const float push = velocity + springRate * start, left = std::exp(-springRate * seconds);
    const float overshoot = (start + push * seconds) * left;
    velocity = (velocity - springRate * push * seconds) * left;
    offset = end + overshoot;
    if (std::abs(overshoot) < restDistance && std::abs(velocity) < restSpeed) {
        offset = end;
        velocity = 0;
    }
}

} // namespace Quarrow::Runtime
