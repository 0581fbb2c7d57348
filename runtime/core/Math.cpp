#include "runtime/core/Math.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {

Quaternion FromDegrees(Vector3 angles) {
    const Vector3 radians = glm::radians(angles);
    return glm::angleAxis(radians.y, Vector3(0, 1, 0)) * glm::angleAxis(radians.x, Vector3(1, 0, 0))
           * glm::angleAxis(radians.z, Vector3(0, 0, 1));
}

Vector3 ToDegrees(Quaternion rotation) {
    const glm::mat3 m = glm::mat3_cast(rotation);
    const float cosX = std::hypot(m[2][0], m[2][2]);
    const float x = std::atan2(-m[2][1], cosX);
    if (cosX < 1e-5f) // looking straight up or down, the turns about y and z are one
        return glm::degrees(Vector3(x, std::atan2(-m[0][2], m[0][0]), 0));
    return glm::degrees(Vector3(x, std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])));
}

Quaternion LookRotation(Vector3 forward, Vector3 up) {
    constexpr float nothing = 1e-6f;
    const float distance = glm::length(forward);
    if (distance < nothing)
        return {};
    forward /= distance;
    // If both directions are the same line, `up` leaves open how the view is turned about it. The view is then that of
    // somebody who stands upright and has raised or lowered the head.
    if (glm::length(glm::cross(up, forward)) < nothing * std::max(glm::length(up), 1.0f))
        up = std::abs(forward.y) > 0.5f ? Vector3(0, 0, -forward.y) : Vector3(0, 1, 0);
    return glm::quatLookAtLH(forward, glm::normalize(up));
}

} // namespace Quarrow::Runtime
