// The track of the current touch, and the tests that tell what it means. Places are screen pixels from the lower left
// corner, times unscaled seconds.
#pragma once

#include "app/Names.h"
#include "runtime/core/Math.h"

namespace Quarrow::Vexa {

class GestureArea;

/// No way of a finger is long enough for a distance of 0. A negative factor or tolerance lets every direction pass.
struct GestureState {
    /// A stroke of at least that distance in less than that time. The cosine of its angle to the direction exceeds the
    /// tolerance.
    struct Swipe {
        Vector2 direction;
        float minDistance, tolerance, maxTime;
    };

    /// A finger is down.
    bool dragging = false;
    /// The track may still end as a tap.
    bool clickEnabled = true;
    bool softDropEnabled = false;
    /// The piece is dropped when the finger lifts.
    bool hardDropEnabled = false;
    /// Where and when the track began.
    Vector2 originalPositionDown;
    double originalTimeDown = 0;
    /// From where a drag is measured: it moves on with each move.
    Vector2 positionDown;
    double timeDown = 0;
    /// Where and when a swipe began in the middle of a drag.
    Vector2 originalSwipePosition;
    double originalSwipeTime = 0;
    Vector2 positionLast;
    double timeLast = 0;
    /// The columns moved in this track, either way.
    int movesAccumulative = 0;
    /// How fast the finger is in this frame, from 0 to 1.
    float acceleration = 0;
    int lastTouchCount = 0;
    Vector2 touch0Position;

    // How many times the distance a finger that is down has been dragged, to the right or up; 0 while it is no further
    // than that, or while its way times the factor is no longer than its way across.
    int HorizontalMoves(float distance, float factor) const { return Moves(Horizontal, distance, factor); }
    int VerticalMoves(float distance, float factor) const { return Moves(Vertical, distance, factor); }
    /// Whether the whole track was one, now that the finger has lifted.
    bool IsSwipe(const Swipe& swipe) const;
    /// Whether a finger that is down makes one. Until it has made a vertical move, the swipe's start follows it. One
    /// that an earlier track has left counts for nothing.
    bool FollowDragSwipe(const Swipe& swipe, float verticalDistance, float factor);
    bool IsWithinSwipeTime(float maxTime) const { return timeLast - originalTimeDown < maxTime; }
    bool IsTap(float maxDistance, float maxTime) const;
    /// Whether the track began and ended there.
    bool IsInside(const GestureArea& area) const;

private:
    int Moves(Axis axis, float distance, float factor) const;
    bool IsSwipeSince(Vector2 position, double time, const Swipe& swipe) const;
};

} // namespace Quarrow::Vexa
