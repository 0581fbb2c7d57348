// Times the first start on a new device, step by step, on the real clock and in a window that nobody sees.
#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "program/DesktopGame.h"
#include "runtime/stage/TemporaryFolder.h"
#include "runtime/window/FramePacer.h"
#include "runtime/window/Window.h"
#include "tests/support/ScopedVariable.h"

#include <cstdio>
#include <ctime>
#include <thread>

namespace {

using namespace Quarrow;
using namespace Vexa;

/// Before main the process only computes, so its processor time tells when it began.
class Timeline {
public:
    // Times count from mainStart, so the start of the process is a negative one. If 0.2 s of
    // processor time are used up by now, last is -0.2 and the first line shows about 200 ms, both
    // as step and as total.
    Timeline() : last(-double(std::clock()) / CLOCKS_PER_SEC), processStart(last) {
        std::printf("%-46s %8s %8s %14s\n", "ms", "step", "total", "longest frame");
        Note("loading the program");
    }

    // Closes the step that began at the previous call. The longest frame is set back to 0 while it
    // is printed, so a step that draws no frames shows 0.
    void Note(const char* step) {
        const double now = Now();
        std::printf("%-46s %8.0f %8.0f %14.0f\n", step, (now - last) * 1e3, (now - processStart) * 1e3,
                    std::exchange(longestFrame, 0) * 1e3);
        last = now;
    }

    void PlayUntil(const char* step, const std::function<bool()>& isOver) {
        // Asked before each frame, so a step that is already over draws none.
        while (!isOver()) {
            const double begin = Now();
            // These 30 s are for the whole start since mainStart, not for each step.
            if (begin > 30)
                throw Exception(std::string("The start got stuck at: ") + step);
            Window::Current().Frame();
            longestFrame = std::max(longestFrame, Now() - begin);
            // The wait counts for the step but not for the longest frame, which was taken before
            // it.
            std::this_thread::sleep_for(pacer.Wait(clock.Monotonic(), 60));
        }
        Note(step);
    }

private:
    double Now() const { return std::chrono::duration<double>(clock.Monotonic() - mainStart).count(); }

    const Runtime::SystemClock clock{};
    const Ticks mainStart = clock.Monotonic();
    // The constructor needs this order of members: mainStart comes before them, and last comes
    // before processStart, which copies it.
    double last, processStart, longestFrame = 0;
    FramePacer pacer;
};

} // namespace

int main() {
    Timeline timeline;
    // A new folder for data and cache makes this a first start. The variables have to be set
    // before the game is made, and the folder, declared first, is removed last.
    const Testing::TemporaryFolder home;
    const Testing::ScopedVariable data("XDG_DATA_HOME", home.Path() / "data");
    const Testing::ScopedVariable cache("XDG_CACHE_HOME", home.Path() / "cache");
    const DesktopGame game;
    timeline.Note("runtime and local server");
    const Window window{Window::Offscreen()};
    timeline.Note("window");

    // Asks for the manager's instance before it uses App(). The later conditions use App() without
    // asking, and the last one uses the screen view that the step before it waited for, so the
    // order of the steps matters.
    timeline.PlayUntil("scene and loading screen",
                       [] { return AppManager::Instance() && App().UIManager()->CurrentTopView(); });
    timeline.PlayUntil("the rest of the second that the start waits", [] { return bool(App().Analytics()); });
    timeline.PlayUntil("sign-in and configuration", [] { return ConfigManager::Data() != nullptr; });
    timeline.PlayUntil("the other managers", [] { return App().ManagersLoaded(); });
    timeline.PlayUntil("the first screen", [] { return bool(App().UIManager()->CurrentScreenView()); });
    timeline.PlayUntil("its transition",
                       [] { return App().UIManager()->CurrentScreenView()->State() == ViewState::Active; });
}
