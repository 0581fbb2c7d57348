// What SDL leaves to the game on a desktop that an X server shows. Elsewhere, all of this does nothing.
#pragma once

namespace Quarrow::Runtime {

class XDesktop {
public:
    /// Lets the screen blank again after SDL_DisableScreenSaver. Where no service of the desktop has kept it on, the X
    /// server has, and SDL alone wouldn't tell it.
    static void EnableScreenSaver();
};

} // namespace Quarrow::Runtime
