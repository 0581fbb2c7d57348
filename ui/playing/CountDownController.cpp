/*
 * Updates a label each frame until a start time on the unscaled clock, then runs a callback. A new
 * ShowCountDown replaces the one before, and OnEnable starts the routine if the object was
 * inactive.
 */
#include "ui/playing/CountDownController.h"

#include "runtime/core/Time.h"
#include "runtime/format/Format.h"

#include <limits>

namespace Quarrow::Vexa {

const Registered<CountDownController> registeredCountDownController;

void CountDownController::Fields(FieldList& f) {
    f("coolDownText", &CountDownController::coolDownText);
    f("cooldownLabelFormat", &CountDownController::cooldownLabelFormat);
}

void CountDownController::ShowCountDown(double start, Action finish) {
    counting.Stop();
    startTime = start;
    onFinish = std::move(finish);
    if (Object().IsActive())
        counting = StartRoutine(CountDown());
}

void CountDownController::OnEnable() {
    if (startTime && !counting.IsRunning())
        counting = StartRoutine(CountDown());
}

Routine CountDownController::CountDown() {
    while (Time::UnscaledNow() < *startTime) {
        // The limit keeps the cast within int. The cast rounds down, so 2.7 seconds show as 2.
        const double left = std::min<double>(*startTime - Time::UnscaledNow(), std::numeric_limits<int>::max());
        coolDownText->SetContent(Format(cooldownLabelFormat, int(left)));
        co_await NextFrame();
    }
    // Both are cleared before the call, so a later activation doesn't run the callback again.
    startTime.reset();
    if (const Action finish = std::exchange(onFinish, {}))
        finish();
}

} // namespace Quarrow::Vexa
