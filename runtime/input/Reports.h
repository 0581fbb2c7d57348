// What the player did, as the window or a script tells it. Positions are screen pixels from the lower left corner.
#pragma once

#include "runtime/core/Math.h"

#include <string>
#include <variant>

namespace Quarrow::Runtime {

enum class TouchKind { Direct, Indirect, Stylus };
enum class MouseButton { Left, Right, Middle };

/// A finger, or the mouse, which also moves while no button is down.
struct PointerInput {
    enum class Kind { Down, Move, Up, Cancel };
    static constexpr int mouse = -1;

    Kind kind;
    Vector2 position;
    int pointer = mouse; // or the number of a finger
    float radius = 0;
    TouchKind touchKind = TouchKind::Direct;
    MouseButton button = MouseButton::Left;
};

struct WheelInput {
    Vector2 position;
    /// May be parts of a notch. Positive asks for what lies to the right and above.
    Vector2 notches;
};

// clang-format off
/// Letters, digits and signs are the small ASCII character on the key: Key('a'), Key('1').
enum class Key {
    Backspace = '\b', Tab = '\t', Enter = '\r', Escape = 27, Space = ' ', Delete = 127,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt
};
// clang-format on

/// A held key that repeats goes down again and again.
struct KeyInput {
    Key key;
    bool down = true;
};

/// What was typed, in UTF-8.
struct TextInput {
    std::string text;
};

using InputReport = std::variant<PointerInput, WheelInput, KeyInput, TextInput>;

} // namespace Quarrow::Runtime
