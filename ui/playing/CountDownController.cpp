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

void CountDownController::ShowCountDown(double startTime, Action onFinish) {
    StartRoutine(CountDown(startTime, std::move(onFinish)));
}

Routine CountDownController::CountDown(double startTime, Action onFinish) {
    while (Time::UnscaledNow() < startTime) {
        const double left = std::min<double>(startTime - Time::UnscaledNow(), std::numeric_limits<int>::max());
        coolDownText->SetContent(Format(cooldownLabelFormat, int(left)));
        co_await NextFrame();
    }
    if (onFinish)
        onFinish();
}

} // namespace Quarrow::Vexa
