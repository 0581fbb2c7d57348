// The track of the current touch, and the tests that tell what it means. Positions are in screen pixels from the lower
// left corner, times in unscaled seconds.
#pragma once

#include "app/Names.h"
#include "runtime/core/Math.h"

namespace Quarrow::Vexa {

class GestureArea;

/// No track is long enough for a distance of 0. A negative factor or tolerance accepts every direction.
struct GestureState {
    /// A stroke of at least minDistance, in less than maxTime, and in the direction: the cosine of the angle between
    /// them exceeds the tolerance.
    struct Swipe {
        Vector2 direction;
        float minDistance, tolerance, maxTime;
    };

    /// Whether a finger is down.
    bool dragging = false;
    /// Whether the track may still end as a tap.
    bool clickEnabled = true;
    bool softDropEnabled = false;
    /// Whether the piece is dropped when the finger lifts.
    bool hardDropEnabled = false;
    /// Where and when the track began.
    Vector2 originalPositionDown;
    double originalTimeDown = 0;
    /// Where a drag is measured from. This point moves on with each move of the piece.
    Vector2 positionDown;
    double timeDown = 0;
    /// Where and when a swipe began in the middle of a drag.
    Vector2 originalSwipePosition;
    double originalSwipeTime = 0;
    Vector2 positionLast;
    double timeLast = 0;
    /// How many columns the piece has moved during this track, in either direction.
    int movesAccumulative = 0;
    /// How fast the finger is in this frame, from 0 to 1.
    float acceleration = 0;
    int lastTouchCount = 0;
    Vector2 touch0Position;

    // How many times `distance` the finger has been dragged, positive to the right or up. 0 if no finger is down, if it
    // hasn't been dragged farther than `distance`, or if its way times `factor` is no longer than its way across.
    int HorizontalMoves(float distance, float factor) const { return Moves(Horizontal, distance, factor); }
    int VerticalMoves(float distance, float factor) const { return Moves(Vertical, distance, factor); }
    /// Whether the whole track was a swipe. False until the finger has lifted.
    bool IsSwipe(const Swipe& swipe) const;
    /// Whether a finger that is still down makes a swipe. Until it has moved vertically, the swipe's start follows it.
    /// A start that an earlier track has left doesn't count.
    bool FollowDragSwipe(const Swipe& swipe, float verticalDistance, float factor);
    bool IsWithinSwipeTime(float maxTime) const { return timeLast - originalTimeDown < maxTime; }
    bool IsTap(float maxDistance, float maxTime) const;
    /// Whether the track began and ended in the area.
    bool IsInside(const GestureArea& area) const;

private:
    int Moves(Axis axis, float distance, float factor) const;
    bool IsSwipeSince(Vector2 position, double time, const Swipe& swipe) const;
};

} // namespace Quarrow::Vexa
