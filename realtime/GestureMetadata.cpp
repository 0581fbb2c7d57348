/*
 * Turns plain arrays of coordinates into the protocol's points, and appends samples made of them
 * to a gesture's metadata.
 */
#include "realtime/GestureMetadata.h"

namespace VEXA::DravixGesture {

GestureMetadataPoint2 TransformPoint(const std::array<float, 2>& point) {
    return {point[0], point[1]};
}

GestureMetadataPoint3 TransformPoint(const std::array<float, 3>& point) {
    return {point[0], point[1], point[2]};
}

void AddSample(GestureMetadata& metadata, const std::array<float, 3>& accelerometer,
               const std::array<float, 2>& position, float time, float radius) {
    // The radius isn't among the constructor's arguments, so it must be set before the sample is
    // moved into the list.
    GestureMetadataSample sample(TransformPoint(accelerometer), TransformPoint(position), time);
    sample.touchRadius = radius;
    metadata.samples.push_back(std::move(sample));
}

} // namespace VEXA::DravixGesture
