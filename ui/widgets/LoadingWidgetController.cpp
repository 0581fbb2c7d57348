/*
 * Fades a widget by routines that the application's manager runs, and keeps their handles so that
 * HideWidget can stop them. A fade in starts from 0, a fade out from the alpha of the moment.
 */
#include "ui/widgets/LoadingWidgetController.h"

#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<LoadingWidgetController> registeredLoadingWidgetController;

void LoadingWidgetController::Fields(FieldList& f) {
    f("fadeInTime", &LoadingWidgetController::fadeInTime)("fadeOutTime", &LoadingWidgetController::fadeOutTime);
}

void LoadingWidgetController::ShowWidget(float delay) {
    Play(Fade(0, 1, fadeInTime, delay));
}

void LoadingWidgetController::HideWidget(float delay) {
    // A fade in that still runs or waits would otherwise work against this one.
    for (const RoutineHandle& fade : fades)
        fade.Stop();
    Play(Fade(std::nullopt, 0, fadeOutTime, delay));
}

void LoadingWidgetController::Play(Routine fade) {
    // Drops the handles of finished fades, so the list doesn't grow with each call.
    std::erase_if(fades, [](const RoutineHandle& earlier) { return !earlier.IsRunning(); });
    fades.push_back(App().CoroutineManager()->Play(std::move(fade)));
}

Routine LoadingWidgetController::Fade(std::optional<float> from, float to, float duration, float delay) {
    const Ref<CanvasGroup> group = Object().GetComponent<CanvasGroup>();
    // Comes before the delay, so a widget that is to fade in stays transparent while it waits. One
    // stopped at 0.4 fades out from 0.4.
    const float start = group->alpha = from.value_or(group->alpha);
    if (delay > 0)
        co_await Seconds(delay);
    // A duration of 0 skips the loop, so nothing is divided by it.
    for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) {
        group->alpha = Lerp(start, to, elapsed / duration);
        co_await NextFrame();
    }
    // The loop ends before the full share is written.
    group->alpha = to;
}

} // namespace Quarrow::Vexa
