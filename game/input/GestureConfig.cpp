/*
 * Builds the swipe thresholds in two steps: configured values replace the defaults where they are
 * set, then the distances are turned from shares of the screen's width into pixels.
 */
#include "game/input/GestureConfig.h"

#include "protocol/config.h"

namespace Quarrow::Vexa {

GestureConfig GestureConfig::From(const Config::GestureControlTemplate& variant) {
    const auto take = [](float& value, std::optional<double> configured) { value = float(configured.value_or(value)); };
    GestureConfig config;
    take(config.clickMaxDistance, variant.clickMaxDistance);
    take(config.clickMaxTime, variant.clickMaxTime);
    take(config.swipeMinDistance, variant.swipeMinDistance);
    take(config.swipeMaxTime, variant.swipeMaxTime);
    take(config.swipeMaxTimeSides, variant.swipeMaxTimeSides);
    take(config.sideMoveDistance, variant.sideMoveDistance);
    take(config.sideMoveMaxYFactor, variant.sideMoveMaxYFactor);
    take(config.downMoveDistance, variant.downMoveDistance);
    return config;
}

// Call it on unscaled thresholds, since a second scaling would multiply again. On a screen 1000
// pixels wide, a share of 0.05 becomes 50; times and sideMoveMaxYFactor stay as they are.
GestureConfig GestureConfig::ScaledTo(float screenWidth) const {
    GestureConfig scaled = *this;
    for (float* distance :
         {&scaled.clickMaxDistance, &scaled.swipeMinDistance, &scaled.sideMoveDistance, &scaled.downMoveDistance})
        *distance *= screenWidth;
    return scaled;
}

} // namespace Quarrow::Vexa
