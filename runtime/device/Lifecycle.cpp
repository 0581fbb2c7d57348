/*
 * Turns queued reports into calls on the scene and the events. Deliver empties the queue into
 * Apply, which changes the flags through two setters that return early if the value is the same.
 */
#include "runtime/device/Lifecycle.h"

#include "runtime/core/Log.h"
#include "runtime/scene/Scene.h"

namespace Quarrow::Runtime {

void Lifecycle::Deliver() {
    // The queue is emptied first, so what a handler reports during this loop waits for the next
    // call.
    for (const Change change : std::exchange(reported, {}))
        if (!quit)
            Apply(change);
}

void Lifecycle::Apply(Change change) {
    switch (change) {
    case Change::Pause:
        SetFocused(false);
        SetPaused(true);
        break;
    case Change::Resume:
        SetPaused(false);
        // The focus may have been lost during the pause, and hasFocus still knows that.
        SetFocused(hasFocus);
        break;
    case Change::FocusLost:
    case Change::FocusGained:
        hasFocus = change == Change::FocusGained;
        SetFocused(hasFocus && !paused); // a window may get the focus just before it is restored
        break;
    case Change::LowMemory:
        Guarded("OnLowMemory", OnLowMemory);
        break;
    case Change::Quit:
        quit = true;
        Scene::Current().Quit();
        Guarded("OnQuit", OnQuit);
        break;
    }
}

void Lifecycle::SetPaused(bool value) {
    if (std::exchange(paused, value) == value)
        return;
    Scene::Current().Pause(value);
    Guarded("OnPause", [&] { OnPause(value); });
}

void Lifecycle::SetFocused(bool value) {
    if (std::exchange(focused, value) == value)
        return;
    Scene::Current().Focus(value);
    Guarded("OnFocus", [&] { OnFocus(value); });
}

} // namespace Quarrow::Runtime
