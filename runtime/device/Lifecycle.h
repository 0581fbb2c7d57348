// Whether the game is in front, in the background, or at its end.
#pragma once

#include "base/Event.h"
#include "runtime/core/Service.h"

#include <vector>

namespace Quarrow::Runtime {

/// What is reported takes effect at the start of the next frame, in the order of the reports, and only where it changes
/// something. Components hear of it first, through their hooks, then the subscribers of these events. Leaving is a loss
/// of focus and then a pause; a return is a resume and then focus. Frames go on during a pause.
class Lifecycle : public Service<Lifecycle> {
public:
    enum class Change { Pause, Resume, FocusLost, FocusGained, LowMemory, Quit };

    Event<bool> OnPause, OnFocus;
    Event<> OnLowMemory, OnQuit;

    /// For the window, and for tests.
    static void Report(Change change) { Current().reported.push_back(change); }
    static void RequestQuit() { Report(Change::Quit); }

    static bool IsPaused() { return Current().paused; }
    static bool HasFocus() { return Current().focused; }
    /// Everybody has been told of the end: nothing is updated or drawn any more, and the program stops.
    static bool HasQuit() { return Current().quit; }

    void Deliver();

private:
    void Apply(Change change);
    void SetPaused(bool value);
    void SetFocused(bool value);

    std::vector<Change> reported;
    bool paused = false, focused = true, quit = false;
};

} // namespace Quarrow::Runtime
