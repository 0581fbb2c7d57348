#include "runtime/window/XDesktop.h"

#include "runtime/core/Time.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/extensions/scrnsaver.h>

namespace Quarrow::Runtime {

XDesktop::XDesktop() {
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    SDL_AddEventWatch(Follow, this);
}

XDesktop::~XDesktop() {
    SDL_DelEventWatch(Follow, this);
}

bool XDesktop::HasTakenKeyboard() const {
    return takenSince && Time::Monotonic() - *takenSince > std::chrono::seconds(1);
}

/// The message lasts only as long as this call, so it can't be read from the queue.
int XDesktop::Follow(void* desktop, SDL_Event* event) {
    if (event->type != SDL_SYSWMEVENT || event->syswm.msg->subsystem != SDL_SYSWM_X11)
        return 0;
    const XFocusChangeEvent& change = event->syswm.msg->msg.x11.event.xfocus;
    const bool isFocus = change.type == FocusIn || change.type == FocusOut;
    if (isFocus && change.detail != NotifyPointer) { // which only tells where the mouse is
        const bool isTaken = change.mode == (change.type == FocusOut ? NotifyGrab : NotifyWhileGrabbed);
        static_cast<XDesktop*>(desktop)->takenSince = isTaken ? std::optional(Time::Monotonic()) : std::nullopt;
    }
    return 0;
}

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
