// Tells whether the game is in the foreground, in the background, or at its end.
#pragma once

#include "base/Event.h"
#include "runtime/core/Service.h"

#include <vector>

namespace Quarrow::Runtime {

/// A reported change takes effect at the start of the next frame, in the order of the reports. A report that changes
/// nothing is ignored. Components are notified first, through their hooks, and then the subscribers of these events.
/// When the game leaves the foreground, it loses the focus and is then paused. When it returns, it is resumed and then
/// gets the focus, unless that was reported lost. Frames go on during a pause.
class Lifecycle : public Service<Lifecycle> {
public:
    enum class Change { Pause, Resume, FocusLost, FocusGained, LowMemory, Quit };

    Event<bool> OnPause, OnFocus;
    Event<> OnLowMemory, OnQuit;

    /// The window reports what the system tells it. Tests report changes of their own.
    static void Report(Change change) { Current().reported.push_back(change); }
    static void RequestQuit() { Report(Change::Quit); }

    static bool IsPaused() { return Current().paused; }
    static bool IsFocused() { return Current().focused; }
    /// Whether the game has ended. Everybody has been notified then, and nothing is updated or drawn any more.
    static bool HasQuit() { return Current().quit; }

    void Deliver();

private:
    void Apply(Change change);
    void SetPaused(bool value);
    void SetFocused(bool value);

    std::vector<Change> reported;
    bool hasFocus = true; // as reported, also during a pause
    bool paused = false, focused = true, quit = false;
};

} // namespace Quarrow::Runtime
