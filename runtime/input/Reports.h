// Reports of what the player did, from the window or a script. Positions are screen pixels from the lower left corner.
#pragma once

#include "runtime/core/Math.h"

#include <string>
#include <variant>

namespace Quarrow::Runtime {

enum class TouchKind { Direct, Indirect, Stylus };
enum class MouseButton { Left, Right, Middle };

/// Something that a finger or the mouse did. The mouse also moves while no button is down.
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
    /// How far the wheel turned, which may be a part of a notch. Positive numbers scroll to the right and up.
    Vector2 notches;
};

// clang-format off
/// The key for a letter, a digit or a sign is its lower-case ASCII character: Key('a'), Key('1').
enum class Key {
    Backspace = '\b', Tab = '\t', Enter = '\r', Escape = 27, Space = ' ', Delete = 127,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt
};
// clang-format on

/// While a key is held, each repeat is reported as another press.
struct KeyInput {
    Key key;
    bool down = true;
};

/// Text that was typed, in UTF-8.
struct TextInput {
    std::string text;
};

using InputReport = std::variant<PointerInput, WheelInput, KeyInput, TextInput>;

} // namespace Quarrow::Runtime
