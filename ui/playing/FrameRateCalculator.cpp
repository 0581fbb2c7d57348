/*
 * Counts the frames that pass in each interval, divides by its length and writes the rate into a
 * label, in an endless routine that OnEnable starts and OnDisable stops.
 */
#include "ui/playing/FrameRateCalculator.h"

#include "app/core/VexaException.h"
#include "runtime/core/Time.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

const Registered<FrameRateCalculator> registeredFrameRateCalculator;

void FrameRateCalculator::Fields(FieldList& f) {
    using Self = FrameRateCalculator;
    f("updateInterval", &Self::updateInterval)("displayFormat", &Self::displayFormat)("label", &Self::label);
}

void FrameRateCalculator::OnEnable() {
    // Measure divides by the interval, so 0 must not get past here.
    if (updateInterval <= 0)
        throw VexaException("The interval of the frame rate on \"" + Object().Path() + "\" must be above 0");
    frameRate = 0;
    lastFrameCount = Time::FrameCount();
    UpdateLabel();
    measuring = StartRoutine(Measure());
}

Routine FrameRateCalculator::Measure() {
    while (true) {
        co_await Seconds(updateInterval);
        // With an interval of 0.5, 30 new frames give a rate of 60.
        frameRate = float(Time::FrameCount() - lastFrameCount) / updateInterval;
        lastFrameCount = Time::FrameCount();
        UpdateLabel();
    }
}

void FrameRateCalculator::UpdateLabel() {
    label->SetContent(FormatValue(frameRate).ToString(displayFormat));
}

} // namespace Quarrow::Vexa
