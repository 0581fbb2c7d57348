// How scrolled content moves along one axis. Every step is solved exactly, so that the frame rate doesn't matter.
#pragma once

namespace Quarrow::Runtime {

/// At rest, the offset is between 0 and the range. In a list of 100,000 rows, single precision would move in visible
/// steps.
struct ScrollMotion {
    /// Per second, of the critically damped spring at an elastic end. Content at a distance d from its end doesn't
    /// swing beyond it if it returns at no more than d times this rate.
    static constexpr double springRate = 14;

    double offset, velocity, range;
    bool elastic;

    /// How far the offset is beyond an end: negative before the start, positive after the range.
    double Overshoot() const;
    /// Follows a finger. Beyond an elastic end the content follows ever less, and at most by the size of the view.
    void Pull(double distance, double viewSize);
    /// Glides on, and springs back or stops at an end. `glide` is the share of the speed that is left after a second.
    void Advance(double seconds, double glide);

private:
    /// Returns the time that is left when the content reaches an end.
    double Glide(double seconds, double glide);
    void Spring(double seconds);
};

} // namespace Quarrow::Runtime
