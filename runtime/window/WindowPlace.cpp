#include "runtime/window/WindowPlace.h"

#include "runtime/core/Time.h"
#include "runtime/device/Preferences.h"

#include <SDL_video.h>

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

constexpr float firstAspect = 320.0f / 692; // width by height
constexpr float shareOfDesktop = 0.92f;     // leaves room for the title bar
constexpr Ticks settlingTime = std::chrono::milliseconds(300);

constexpr std::string_view left = "WINDOW_LEFT", top = "WINDOW_TOP", width = "WINDOW_WIDTH", height = "WINDOW_HEIGHT",
                           maximised = "WINDOW_MAXIMISED";

bool HasRoom(const Rect& desktop, Vector2 size) {
    return size.x <= desktop.size.x && size.y <= desktop.size.y;
}

Vector2 FirstSize(const Rect& desktop) {
    // A multiple of 40 across gives the cells of the board whole pixels.
    const float width = std::max(200.0f, std::floor(desktop.size.y * shareOfDesktop * firstAspect / 40) * 40);
    return {width, std::round(width / firstAspect)};
}

void Store(const WindowPlace& place) {
    Preferences::SetInt(left, int(place.area.min.x));
    Preferences::SetInt(top, int(place.area.min.y));
    Preferences::SetInt(width, int(place.area.size.x));
    Preferences::SetInt(height, int(place.area.size.y));
    Preferences::SetInt(maximised, place.isMaximised);
}

} // namespace

WindowPlace WindowPlace::Next(std::span<const Rect> desktops) {
    const Rect last{{Preferences::GetInt(left), Preferences::GetInt(top)},
                    {Preferences::GetInt(width), Preferences::GetInt(height)}};
    const bool isMaximised = Preferences::GetInt(maximised) > 0;
    const bool isUsable = last.size.x >= smallestSize.x && last.size.y >= smallestSize.y;
    const auto holdsLast = [&](const Rect& desktop) { return desktop.Intersection(last) == last; };
    if (isUsable && std::ranges::any_of(desktops, holdsLast))
        return {last, isMaximised};
    const Rect& desktop = desktops.front();
    const Vector2 size = isUsable && HasRoom(desktop, last.size) ? last.size : FirstSize(desktop);
    return {{glm::floor(desktop.min + (desktop.size - size) / 2.0f), size}, isMaximised};
}

void WindowPlaceKeeper::Follow(SDL_Window& window) {
    const std::uint32_t flags = SDL_GetWindowFlags(&window);
    if (flags & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN | SDL_WINDOW_FULLSCREEN))
        return;
    glm::ivec2 corner{}, border{}, size{};
    SDL_GetWindowPosition(&window, &corner.x, &corner.y);
    SDL_GetWindowBordersSize(&window, &border.y, &border.x, nullptr, nullptr);
    SDL_GetWindowSize(&window, &size.x, &size.y);
    const WindowPlace now{{corner - border, size}, (flags & SDL_WINDOW_MAXIMIZED) != 0};
    if (std::exchange(seen, now) != now)
        seenSince = Time::Monotonic();
    if (Time::Monotonic() - seenSince < settlingTime)
        return;
    const WindowPlace next{now.isMaximised ? kept.area : now.area, now.isMaximised};
    if (std::exchange(kept, next) != next)
        Store(next);
}

} // namespace Quarrow::Runtime
