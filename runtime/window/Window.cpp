#include "runtime/window/Window.h"

#include "runtime/Loop.h"
#include "runtime/core/Screen.h"
#include "runtime/core/Time.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/drawing/Artwork.h"
#include "runtime/drawing/Gpu.h"
#include "runtime/drawing/Surface.h"
#include "runtime/window/FramePacer.h"
#include "runtime/window/WindowEvents.h"
#include "runtime/window/WindowPlace.h"

#include <SDL.h>
#include <dlfcn.h>
#include <link.h>

#include <thread>

namespace Quarrow::Runtime {
namespace {

// Width by height.
constexpr float narrowestAspect = 320.0f / 760, widestAspect = 9.0f / 16;
constexpr float iconSize = 96; // a multiple of the usual sizes, to which the desktop shrinks it

template <class T>
T Checked(T result, const std::string& what) {
    // SDL keeps the reason of its latest failure, so it has to be fetched before any other call to
    // SDL.
    if (!result)
        throw Exception("Can't " + what + ": " + SDL_GetError());
    return result;
}

// Keeps SDL's video part running for as long as it lives. The hints are set first, because the
// driver is chosen when that part starts.
struct Video {
    explicit Video(bool visible) {
        // Hints outlast a window. Resetting this one lets a visible window have the usual driver,
        // even after an offscreen one.
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        if (visible)
            SDL_ResetHint(SDL_HINT_VIDEODRIVER);
        // With its handlers, SDL turns an interrupt into a quit event. Offscreen, the signal keeps
        // its usual effect on the process.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, visible ? "0" : "1");
        // Neither kind of input is also reported as the other, or one press would arrive twice.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        // The click that brings the window to the front counts as a click in the game, too.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
        Checked(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "reach the display");
        // Without a display SDL takes this driver by itself.
        if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {
            // The destructor doesn't run when the constructor throws, so this has to be undone
            // here.
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw Exception("There is no display to open a window on");
        }
    }
    Video(const Video&) = delete;
    ~Video() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }
};

WindowPlace PlaceOnDesktop() {
    std::vector<Rect> desktops;
    // There is at least one round, and a display that can't tell its bounds keeps the assumed 1024
    // x 760. So the list is never empty.
    for (int display = 0; display < std::max(1, SDL_GetNumVideoDisplays()); ++display) {
        SDL_Rect free{0, 0, 1024, 760};
        SDL_GetDisplayUsableBounds(display, &free);
        desktops.push_back({{free.x, free.y}, {free.w, free.h}});
    }
    return WindowPlace::Next(desktops);
}

SDL_Window* Open(const std::string& title, const WindowPlace& place) {
    // SDL applies these attributes when it creates the window and its context, so they must come
    // before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(channel, 8);
    const glm::ivec2 corner = place.area.min, size = place.area.size, smallest = WindowPlace::smallestSize;
    SDL_Window* window = Checked(SDL_CreateWindow(title.c_str(), corner.x, corner.y, size.x, size.y,
                                                  SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI),
                                 "open a window");
    SDL_SetWindowMinimumSize(window, smallest.x, smallest.y);
    // A window that is created maximised fails on some desktops, and drifts with each start on others.
    if (place.isMaximised)
        SDL_MaximizeWindow(window);
    return window;
}

void ShowIcon(SDL_Window& window, const std::string& sprite) {
    const std::shared_ptr<const Artwork> icon = Artwork::Load(sprite);
    if (!icon)
        throw Exception("There is no icon " + sprite);
    SDL_SetWindowIcon(&window, ToSurface(icon->Render(icon->Possible(iconSize / icon->size.x))).get());
}

/// A graphics driver that is unloaded loses the memory that its globals hold, so it stays for the next window.
void KeepLibrariesLoaded() {
    std::vector<std::string> names;
    const auto note = [](dl_phdr_info* library, std::size_t, void* list) {
        static_cast<std::vector<std::string>*>(list)->emplace_back(library->dlpi_name);
        return 0;
    };
    // The names are gathered first, so that no library is opened while the loader is still walking
    // through its list.
    dl_iterate_phdr(note, &names);
    // RTLD_NOLOAD loads nothing new. It only finds what is already there, and RTLD_NODELETE then
    // marks it to stay.
    for (const std::string& name : names)
        dlopen(name.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
}

Vector2 Measure(void (*measure)(SDL_Window*, int*, int*), SDL_Window* window) {
    glm::ivec2 size;
    measure(window, &size.x, &size.y);
    // A window may report a size of 0. At least 1 keeps the divisions by these sizes valid.
    return glm::max(size, 1);
}

} // namespace

// The order of the members matters: the window needs the video part, and the context needs the
// window. They are destroyed the other way round, so the Gpu goes while its context still exists.
struct Window::Parts {
    Parts(const std::string& title, bool visible)
        : visible(visible),
          video(visible),
          place(visible ? PlaceOnDesktop() : WindowPlace{{{}, WindowPlace::smallestSize}}),
          window(Open(title, place), SDL_DestroyWindow),
          context(Checked(SDL_GL_CreateContext(window.get()), "start OpenGL ES 3"), SDL_GL_DeleteContext),
          gpu(visible) {
        // By now the context has been created, and the graphics driver is among the loaded
        // libraries.
        KeepLibrariesLoaded();
    }

    // The size of the window in points and in pixels, which differ on a display with high density,
    // and the part that the picture takes up. Offscreen, the Screen itself sets the size, so all
    // three agree.
    WindowSpace Space() const {
        if (!visible)
            return {Screen::Size(), Screen::Size(), {{}, Screen::Size()}};
        const Vector2 pixels = Measure(SDL_GL_GetDrawableSize, window.get());
        return {Measure(SDL_GetWindowSize, window.get()), pixels, PictureIn(pixels)};
    }

    const bool visible;
    Video video;
    const WindowPlace place; // at the start
    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> window;
    std::unique_ptr<void, void (*)(void*)> context;
    Gpu gpu;
    WindowEvents events;
    WindowPlaceKeeper placeKeeper{place};
};

Window::Window(const std::string& title, const std::string& icon, Color bars)
    : parts(std::make_unique<Parts>(title, true)) {
    if (!icon.empty())
        ShowIcon(*parts->window, icon);
    parts->gpu.background = bars;
    // Where it can, a late frame is shown at once, and doesn't cost a whole second one.
    if (SDL_GL_SetSwapInterval(-1) != 0)
        SDL_GL_SetSwapInterval(1);
    // Gives the Screen its size before the first frame.
    FitScreen();
}

Window::Window(Offscreen) : parts(std::make_unique<Parts>("", false)) {}

Window::~Window() = default;

void Window::Run() {
    FramePacer pacer;
    while (!Lifecycle::HasQuit()) {
        Frame();
        std::this_thread::sleep_for(pacer.Wait(Time::Monotonic(), targetFrameRate));
    }
}

void Window::Frame() {
    // The events may change the window's size, so the screen is fitted after them and before
    // anything is drawn.
    parts->events.Pump(parts->Space());
    FitScreen();
    if (parts->visible)
        parts->placeKeeper.Follow(*parts->window);
    // Nobody sees the picture now. The game still gets its frame, but nothing is drawn or swapped.
    if (SDL_GetWindowFlags(parts->window.get()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN))
        return Loop::Current().Frame(Loop::Picture::Skip);
    Loop::Current().Frame(Loop::Picture::Draw);
    if (!parts->visible)
        parts->gpu.Finish();
    else if (!Lifecycle::HasQuit())
        SDL_GL_SwapWindow(parts->window.get());
}

void Window::FitScreen() {
    const Rect picture = parts->Space().picture;
    // The corner can move while the size stays. If a window 800 high grows from 1000 to 1200 in
    // width, the picture remains 450 wide, but its corner moves from 275 to 375.
    parts->gpu.screenCorner = picture.min;
    if (picture.size != Screen::Size())
        Screen::Current().Resize(picture.size);
}

void Window::SetTargetFrameRate(int rate) {
    // The pacer divides by this rate, so it can't be 0.
    targetFrameRate = std::max(1, rate);
}

void Window::SetResolution(Vector2 size) {
    if (!parts->visible)
        return Screen::Current().Resize(size);
    const WindowSpace space = parts->Space();
    // The size is given in pixels, but SDL wants points. With two pixels to a point, 1080 x 1920
    // becomes a window of 540 x 960. The Screen follows in the next FitScreen.
    const glm::ivec2 points = glm::round(size * space.points / space.pixels);
    SDL_SetWindowSize(parts->window.get(), points.x, points.y);
}

std::string Window::GraphicsName() const {
    return parts->gpu.Name();
}

std::string Window::GraphicsVersion() const {
    return parts->gpu.Version();
}

Rect Window::PictureIn(Vector2 windowSize) {
    // The widest shape limits the width, and the narrowest one the height. A window of 1600 x 900
    // gets a picture of 507 x 900 with its corner at 546, and one of 450 x 1200 gets 450 x 1069
    // with its corner at 65. Rounding keeps both size and corner on whole pixels.
    const Vector2 most(windowSize.y * widestAspect, windowSize.x / narrowestAspect);
    const Vector2 size = glm::min(windowSize, glm::ceil(most));
    return {glm::floor((windowSize - size) / 2.0f), size};
}

} // namespace Quarrow::Runtime
