/*
 * Moves an offset by closed formulas. Inside the range, content glides with friction; if it
 * reaches an end within a step, Glide returns the remaining time, which goes to the spring, or the
 * content just stops there if it isn't elastic. Pull is the finger's counterpart and leaves the
 * velocity alone.
 */
#include "runtime/controls/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

/// The share of a finger's way that content follows just beyond an end.
constexpr double give = 0.55;
// Canvas units, and per second: too little to be seen.
constexpr double restDistance = 0.05, restSpeed = 4;

// Follows at the share `give` at first, and nears `size` without reaching it: for a size of 400, a
// pull of 100 gives about 48.
double Stretched(double pull, double size) {
    return size * pull / (size / give + std::abs(pull));
}

double Unstretched(double overshoot, double size) {
    // The division below needs an overshoot smaller than the size.
    const double limited = std::clamp(overshoot, -0.95 * size, 0.95 * size);
    return size / give * limited / (size - std::abs(limited));
}

} // namespace

double ScrollMotion::Overshoot() const {
    return offset - std::clamp(offset, 0.0, range);
}

void ScrollMotion::Pull(double distance, double viewSize) {
    if (!elastic || viewSize <= 0) {
        offset = std::clamp(offset + distance, 0.0, range);
        return;
    }
    const double pull = Unstretched(Overshoot(), viewSize);
    const double excess = Overshoot() - Stretched(pull, viewSize); // where code put it farther out than a finger could
    // Turns the overshoot back into the finger's way, adds the distance, and then stretches what
    // is still beyond an end. In the example of 48, a finger that goes back by 100 brings the
    // content to its end.
    offset += pull - Overshoot() + distance;
    offset += Stretched(Overshoot(), viewSize) - Overshoot() + excess;
}

void ScrollMotion::Advance(double seconds, double glide) {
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

double ScrollMotion::Glide(double seconds, double glide) {
    if (std::abs(velocity) < restSpeed) {
        velocity = 0;
        return 0;
    }
    const double friction = -std::log(std::clamp(glide, 1e-6, 0.99));
    const double end = velocity > 0 ? range : 0;
    // The speed falls in step with the way.
    const double leftAtEnd = 1 - friction * (end - offset) / velocity, left = std::exp(-friction * seconds);
    // At a friction of 2, a speed of 1000 and 100 to go, 0.8 of the speed is left at the end,
    // after 0.11 seconds. For an end out of reach the share is negative, and no logarithm is
    // taken.
    if (leftAtEnd > left) {
        offset = end;
        velocity *= leftAtEnd;
        return seconds + std::log(leftAtEnd) / friction;
    }
    offset += velocity * (1 - left) / friction;
    velocity *= left;
    return 0;
}

void ScrollMotion::Spring(double seconds) {
    const double end = std::clamp(offset, 0.0, range), start = offset - end;
    const double push = velocity + springRate * start, left = std::exp(-springRate * seconds);
    const double overshoot = (start + push * seconds) * left;
    velocity = (velocity - springRate * push * seconds) * left;
    offset = end + overshoot;
    // Both have to be small, since content turns round at speed 0 while it is still far out.
    if (std::abs(overshoot) < restDistance && std::abs(velocity) < restSpeed) {
        offset = end;
        velocity = 0;
    }
}

} // namespace Quarrow::Runtime
