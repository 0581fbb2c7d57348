#include "runtime/window/XDesktop.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/extensions/scrnsaver.h>

namespace Quarrow::Runtime {

void XDesktop::EnableScreenSaver() {
    SDL_EnableScreenSaver();
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(SDL_GL_GetCurrentWindow(), &system) || system.subsystem != SDL_SYSWM_X11)
        return;
    Display* display = system.info.x11.display;
    int major = 0, minor = 0;
    // An older server would end the game over this request.
    if (XScreenSaverQueryVersion(display, &major, &minor) && std::pair(major, minor) >= std::pair(1, 1))
        XScreenSaverSuspend(display, False);
}

} // namespace Quarrow::Runtime
