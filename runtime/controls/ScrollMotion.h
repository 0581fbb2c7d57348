// How scrolled content moves along one axis. Every step is solved exactly, so that the frame rate doesn't matter.
#pragma once

namespace Quarrow::Runtime {

/// The offset rests between 0 and the range.
struct ScrollMotion {
    float offset, velocity, range;
    bool elastic;

    /// How far it is beyond an end, with the sign of that end.
    float Overshoot() const;
    /// Follows a finger; beyond an elastic end ever less, and never by more than the size of the view.
    void Pull(float distance, float viewSize);
    /// Glides, with this share of its speed left after a second, and springs back or stops at an end.
    void Advance(float seconds, float glide);

private:
    /// Gives the time that is left when it reaches an end.
    float Glide(float seconds, float glide);
    void Spring(float seconds);
};

} // namespace Quarrow::Runtime
