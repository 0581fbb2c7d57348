// The real runtime on a scripted machine, for tests and benchmarks.
#pragma once

#include "runtime/Loop.h"
#include "runtime/core/Log.h"
#include "runtime/device/WebRequest.h"
#include "runtime/drawing/Renderer.h"
#include "runtime/scene/Scene.h"
#include "runtime/window/Window.h"
#include "tests/support/ScriptedClock.h"
#include "tests/support/ScriptedHost.h"
#include "tests/support/TemporaryFolder.h"

namespace Quarrow::Testing {

class Stage {
public:
    static constexpr double frameTime = 1.0 / 60;

    /// A stage on the `home` folder of an earlier one is the next start on the same device.
    explicit Stage(Runtime::Vector2 screenSize = {480, 1038}, std::filesystem::path home = {});

    /// The given ones, then those of the game and of the gallery.
    static std::vector<std::filesystem::path> ResourceFolders(std::vector<std::filesystem::path> own = {});

    /// Frames that nobody looks at: they aren't drawn.
    void Frame(double seconds = frameTime);
    void Frames(int count);
    /// As many frames as fit into that time.
    void Play(double seconds);

    /// Draws the scene as it is now; no time passes and no frame runs, so run one first for layout. Opens the window.
    Runtime::Bitmap Screenshot();
    /// A frame that is drawn, and what that took. Until the window is open, it does only the work outside the graphics
    /// driver.
    Runtime::DrawCounters DrawnFrame(double seconds = frameTime);
    /// One that nobody sees.
    void OpenWindow();
    void Resize(Runtime::Vector2 screenSize, Runtime::Insets covered = {});

    /// A running copy of the template that this XML describes.
    Ref<Runtime::SceneObject> Make(std::string_view xml, Ref<Runtime::SceneObject> parent = nullptr);
    /// The errors and exceptions that were logged since the last call.
    std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }
    /// The names of the clips that began to play since the last call.
    std::vector<std::string> TakeSounds() { return std::exchange(sounds, {}); }

    /// Waits for all jobs and web requests while the clock stands still, so that they take one frame on any machine.
    void Settle() const;
    /// Switched off, the test can look at work that is half done.
    bool settlesBeforeFrames = true;
    /// Tells the requests whose reply the test's server holds back: nobody waits for those.
    std::function<bool(const Runtime::WebCall&)> isStalled;

    ScriptedClock clock;
    ScriptedHost host;
    /// Resources of the test's own, which come before the game's and the gallery's.
    TemporaryFolder resources;

private:
    void PassTime(double seconds);

    std::vector<std::string> errors, sounds;
    Runtime::Loop loop;
    std::optional<Runtime::Window> window;
};

} // namespace Quarrow::Testing
