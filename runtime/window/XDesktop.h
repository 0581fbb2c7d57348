// What SDL leaves to the game on a desktop that an X server shows. Elsewhere, all of this does nothing.
#pragma once

#include "runtime/core/Clock.h"

#include <optional>

union SDL_Event;

namespace Quarrow::Runtime {

class XDesktop {
public:
    XDesktop();
    XDesktop(const XDesktop&) = delete;
    ~XDesktop();

    /// Whether another program has taken the keyboard, as a screen locker does, for longer than a hotkey takes. The
    /// window keeps the focus meanwhile, and SDL reports nothing.
    bool HasTakenKeyboard() const;

    /// Lets the screen blank again after SDL_DisableScreenSaver. Where no service of the desktop has kept it on, the X
    /// server has, and SDL alone wouldn't tell it.
    static void EnableScreenSaver();

private:
    static int Follow(void* desktop, SDL_Event* event);

    std::optional<Ticks> takenSince;
};

} // namespace Quarrow::Runtime
