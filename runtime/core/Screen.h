// The size of the game's picture, in pixels. Positions on the screen count from its lower left corner.
#pragma once

#include "runtime/core/Math.h"
#include "runtime/core/Service.h"

#include "base/Event.h"

namespace Quarrow::Runtime {

class Screen : public Service<Screen> {
public:
    Event<> OnResized;

    explicit Screen(Vector2 size) : size(size) {}

    static Vector2 Size() { return Current().size; }
    static int Width() { return int(Size().x); }
    static int Height() { return int(Size().y); }
    /// The part that notches and system bars leave free.
    static Rect SafeArea() { return Current().covered.Shrink({{}, Size()}); }

    void Resize(Vector2 newSize, Insets newCovered = {});

private:
    Vector2 size;
    Insets covered;
};

} // namespace Quarrow::Runtime
