/*
 * Judges the current track by its stored points and times: how many steps a drag makes along an
 * axis, and whether the track is a swipe, is a tap or lies in an area. The tests only read, apart
 * from FollowDragSwipe, which moves the swipe's start along.
 */
#include "game/input/GestureState.h"

#include "game/input/GestureArea.h"

#include <cmath>

namespace Quarrow::Vexa {

int GestureState::Moves(Axis axis, float distance, float factor) const {
    constexpr float most = 100; // far beyond any board: a tiny distance must not make a frame endless
    const Vector2 way = positionLast - positionDown;
    const float along = way[axis], across = way[axis == Horizontal ? Vertical : Horizontal];
    const bool isFar = distance > 0 && std::abs(along) > distance;
    // With a factor of 1.5, 60 pixels along pass with 80 across, as 90 exceeds 80.
    const bool isStraight = factor < 0 || std::abs(along * factor) > std::abs(across);
    // Rounds to the nearest step: 170 pixels at a distance of 67 are about 2.54, so 3.
    return dragging && isFar && isStraight ? int(std::nearbyint(std::clamp(along / distance, -most, most))) : 0;
}

bool GestureState::IsSwipeSince(Vector2 position, double time, const Swipe& swipe) const {
    const Vector2 way = positionLast - position;
    // The check of minDistance comes first: it keeps a way of length 0 from being normalized.
    return timeLast - time < swipe.maxTime && swipe.minDistance > 0 && glm::length(way) >= swipe.minDistance
           && (swipe.tolerance < 0 || glm::dot(swipe.direction, glm::normalize(way)) > swipe.tolerance);
}

bool GestureState::IsSwipe(const Swipe& swipe) const {
    return !dragging && IsSwipeSince(originalPositionDown, originalTimeDown, swipe);
}

bool GestureState::FollowDragSwipe(const Swipe& swipe, float verticalDistance, float factor) {
    if (VerticalMoves(verticalDistance, factor) != 0)
        return originalSwipeTime >= originalTimeDown && IsSwipeSince(originalSwipePosition, originalSwipeTime, swipe);
    originalSwipePosition = positionLast;
    originalSwipeTime = timeLast;
    return false;
}

bool GestureState::IsTap(float maxDistance, float maxTime) const {
    return !dragging && clickEnabled && glm::distance(positionLast, originalPositionDown) < maxDistance
           && timeLast - timeDown < maxTime;
}

bool GestureState::IsInside(const GestureArea& area) const {
    return area.Contains(originalPositionDown) && area.Contains(positionLast);
}

} // namespace Quarrow::Vexa
