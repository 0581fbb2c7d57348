// The thresholds of the swipe control. protocol/config.thrift tells what each one means.
#pragma once

#include "app/Names.h"

namespace VEXA::Config {
struct GestureControlTemplate;
}

namespace Quarrow::Vexa {

/// Distances are shares of the screen's width until they are scaled; times are in seconds. The values here are the
/// defaults for what the configuration lacks.
struct GestureConfig {
    float clickMaxDistance = 0.05f, clickMaxTime = 0.3f;
    float swipeMinDistance = 0.06f, swipeMaxTime = 0.3f, swipeMaxTimeSides = 0.18f;
    float sideMoveDistance = 0.067f, sideMoveMaxYFactor = 1.5f;
    float downMoveDistance = 0.1f;

    static GestureConfig From(const Config::GestureControlTemplate& variant);
    /// Returns a copy with the distances in pixels.
    GestureConfig ScaledTo(float screenWidth) const;
};

} // namespace Quarrow::Vexa
