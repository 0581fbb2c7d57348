// The window of the game, and the real-time loop of a program:
//
//     Loop loop(machine);
//     Window window("Vexa");
//     Scene::Load("scenes/Start");
//     window.Run();
#pragma once

#include "runtime/core/Color.h"
#include "runtime/core/Math.h"
#include "runtime/core/Service.h"

#include <memory>
#include <string>

namespace Quarrow::Runtime {

/// Make the window at any time after the Loop, and destroy it before the Loop. Without a window the game runs unseen.
class Window : public Service<Window> {
public:
    struct Offscreen {};

    /// Opens the window where the last one was. The first one is upright, and as high as the desktop allows. The Screen
    /// follows its size. The icon is the name of a sprite. Throws if there is no display, unless the environment
    /// variable SDL_VIDEODRIVER asks for the driver "offscreen", which needs none.
    explicit Window(const std::string& title, const std::string& icon = {}, Color bars = Color::Black());
    /// Makes an invisible window, which needs no display. Its size follows the Screen.
    explicit Window(Offscreen);
    ~Window();

    /// Runs frames in real time until the game has quit. While the window is minimised, they aren't drawn.
    void Run();
    /// Runs one frame, without the wait after it: passes events to the game, and shows what the game draws.
    void Frame();

    /// In frames per second. The default is 60.
    void SetTargetFrameRate(int rate);
    /// Asks for a Screen of this size in pixels. The desktop may give it another size.
    void SetResolution(Vector2 size);
    std::string GraphicsName() const;
    std::string GraphicsVersion() const;

    /// The part that the Screen takes of a window of this size, in pixels. If the window is too wide or too high for a
    /// phone, bars fill the rest.
    static Rect PictureIn(Vector2 windowSize);

private:
    struct Parts;

    void FitScreen();

    std::unique_ptr<Parts> parts;
    int targetFrameRate = 60;
};

} // namespace Quarrow::Runtime
