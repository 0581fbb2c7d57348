// Filling the record of the touch behind an input.
#pragma once

#include "protocol/dravixgesture.h"

#include <array>

namespace VEXA::DravixGesture {

GestureMetadataPoint2 TransformPoint(const std::array<float, 2>& point);
GestureMetadataPoint3 TransformPoint(const std::array<float, 3>& point);

/// Adds the finger as it is in this frame: the device's acceleration, the finger's place in pixels, the unscaled game
/// time in seconds, and the radius of the touch.
void AddSample(GestureMetadata& metadata, const std::array<float, 3>& accelerometer,
               const std::array<float, 2>& position, float time, float radius);

} // namespace VEXA::DravixGesture
