// The real runtime on a scripted machine, for films, tests and benchmarks.
#pragma once

#include "runtime/Loop.h"
#include "runtime/core/Log.h"
#include "runtime/device/WebRequest.h"
#include "runtime/drawing/Renderer.h"
#include "runtime/scene/Scene.h"
#include "runtime/stage/ScriptedClock.h"
#include "runtime/stage/ScriptedHost.h"
#include "runtime/stage/TemporaryFolder.h"
#include "runtime/window/Window.h"

namespace Quarrow::Testing {

class Stage {
public:
    static constexpr double frameTime = 1.0 / 60;

    /// To start again on the same device, pass the `home` folder of an earlier stage.
    explicit Stage(Runtime::Vector2 screenSize = {480, 1038}, std::filesystem::path home = {},
                   std::vector<std::filesystem::path> resourceFolders = ResourceFolders());

    /// The folders of the game's assets.
    static std::vector<std::filesystem::path> ResourceFolders();

    /// Plays a frame without drawing it.
    void Frame(double seconds = frameTime);
    void Frames(int count);
    /// Plays as many frames as fit into this time.
    void Play(double seconds);

    /// Draws the scene as it is now; no time passes and no frame runs, so run one first for layout. Opens the window.
    Runtime::Bitmap Screenshot();
    /// Plays and draws a frame, and returns what the drawing took. Until the window is open, this does only the work
    /// outside the graphics driver.
    Runtime::DrawCounters DrawnFrame(double seconds = frameTime);
    /// Opens a window that nobody sees.
    void OpenWindow();
    void Resize(Runtime::Vector2 screenSize, Runtime::Insets covered = {});

    /// Makes a template from XML, and returns a running copy of it.
    Ref<Runtime::SceneObject> Make(std::string_view xml, Ref<Runtime::SceneObject> parent = nullptr);
    /// The errors and exceptions that were logged since the last call.
    std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }
    /// The names of the clips that began to play since the last call.
    std::vector<std::string> TakeSounds() { return std::exchange(sounds, {}); }

    /// Waits for all jobs, web requests and sockets while the clock stands still, so that they take one frame on any
    /// machine.
    void Settle() const;
    /// Whether every frame begins with Settle. A test that looks at half-done work switches it off.
    bool settlesBeforeFrames = true;
    /// Whether the test's server holds back the reply to a request. Settle doesn't wait for such a request.
    std::function<bool(const Runtime::WebCall&)> isStalled;
    /// Whether nothing is on its way between the game's sockets and the test's server. Settle asks it again and again:
    ///
    ///     isWireQuiet = [&] { return !TcpSocket::IsAnyConnecting() &&
    ///     server.IsQuietWith(TcpSocket::OpenConnections()); };
    std::function<bool()> isWireQuiet;

    ScriptedClock clock;
    ScriptedHost host;
    /// Resources of the stage's own, which come before those of all other folders.
    TemporaryFolder resources;

private:
    void PassTime(double seconds);

    std::vector<std::string> errors, sounds;
    Runtime::Loop loop;
    std::optional<Runtime::Window> window;
};

} // namespace Quarrow::Testing
