// Where the window is on the desktop, which the game remembers from one start to the next.
#pragma once

#include "base/Instant.h"
#include "runtime/core/Math.h"

#include <span>

struct SDL_Window;

namespace Quarrow::Runtime {

/// In the window system's points, which count from the upper left corner.
struct WindowPlace {
    static constexpr Vector2 smallestSize{180, 320};

    /// The corner is that of the title bar, which a new window is given, but the size leaves the bar out. While the
    /// window is maximised, this is its area before that.
    Rect area;
    bool isMaximised = false;

    /// Where to open the next window. It is the place of the last one, unless that has never been stored, is damaged or
    /// doesn't fit on a desktop any more. Each desktop is the part of a monitor that is free for windows.
    static WindowPlace Next(std::span<const Rect> desktops);

    bool operator==(const WindowPlace&) const = default;
};

/// Stores the place of a window once that has stood still for a moment: while it is being maximised, its old state and
/// its new size may be reported together.
class WindowPlaceKeeper {
public:
    explicit WindowPlaceKeeper(const WindowPlace& start) : kept(start), seen(start) {}

    /// Call this once a frame.
    void Follow(SDL_Window& window);

private:
    WindowPlace kept, seen;
    Ticks seenSince{};
};

} // namespace Quarrow::Runtime
