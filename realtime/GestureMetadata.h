// Fills the record that describes the touch behind an input.
#pragma once

#include "protocol/dravixgesture.h"

#include <array>

namespace VEXA::DravixGesture {

GestureMetadataPoint2 TransformPoint(const std::array<float, 2>& point);
GestureMetadataPoint3 TransformPoint(const std::array<float, 3>& point);

/// Adds a sample of this frame: the device's acceleration, the finger's position in pixels, the unscaled game time in
/// seconds, and the radius of the touch.
void AddSample(GestureMetadata& metadata, const std::array<float, 3>& accelerometer,
               const std::array<float, 2>& position, float time, float radius);

} // namespace VEXA::DravixGesture
