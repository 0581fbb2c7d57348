// The place where the game is seen and touched, and the real-time loop of a program:
//
//     Loop loop(machine);
//     Window window("Vexa");
//     Scene::Load("scenes/Start");
//     window.Run();
#pragma once

#include "runtime/core/Math.h"
#include "runtime/core/Service.h"

#include <memory>
#include <string>

namespace Quarrow::Runtime {

/// Made after the Loop, at any time, and ended before it. Without a window the game runs, and nothing is seen.
class Window : public Service<Window> {
public:
    struct Offscreen {};

    /// Upright, and as high as the desktop allows. From then on the Screen follows it. Throws without a display,
    /// unless the variable SDL_VIDEODRIVER asks for the driver "offscreen", which needs none.
    explicit Window(const std::string& title);
    /// Needs no display, and follows the Screen.
    explicit Window(Offscreen);
    ~Window();

    /// Frame after frame in real time, until the game has quit. While minimised, frames go on without being drawn.
    void Run();
    /// One frame of Run, without its wait: hands events to the game, and shows what it draws.
    void Frame();

    /// Frames a second; 60 at first.
    int TargetFrameRate() const { return targetFrameRate; }
    void SetTargetFrameRate(int rate);
    /// Asks for a Screen of so many pixels. The desktop has the last word.
    void SetResolution(Vector2 size);
    std::string GraphicsName() const;
    std::string GraphicsVersion() const;

    /// The part of a window of so many pixels that the Screen takes: bars fill what is too wide or too high for a
    /// phone.
    static Rect PictureIn(Vector2 windowSize);

private:
    struct Parts;

    void FitScreen();

    std::unique_ptr<Parts> parts;
    int targetFrameRate = 60;
};

} // namespace Quarrow::Runtime
