// Measures the length of every frame, and keeps the frame rates of the last 60.
#pragma once

#include "app/core/BaseManager.h"
#include "runtime/core/Time.h"

#include <array>
#include <optional>
#include <span>

namespace Quarrow::Vexa {

class Framerate : public BaseManager<> {
public:
    /// Starts the measurement.
    void Setup();

    // These are in frames per second, and 0 without samples.
    float Average() const;
    float StdDev() const;

protected:
    void LateUpdate() override;

private:
    std::span<const float> Filled() const { return std::span(samples).first(max); }

    Stopwatch timer;
    Ticks timerLast{};
    std::array<float, 60> samples{};
    std::size_t index = 0, max = 0;
    mutable std::optional<float> average, stddev; // cached until the next frame
};

} // namespace Quarrow::Vexa
