// Turns the bytes that a terminal sends into keys.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Vexa::Engine {

/// A key that types a character has that character's value, letters that of the small one.
enum class Key : char32_t {
    None = 0,
    Interrupt = 3, // Ctrl-C
    Tab = 9,
    Enter = 13,
    Escape = 27,
    Space = ' ',
    A = 'a',
    C = 'c',
    D = 'd',
    P = 'p',
    R = 'r',
    RightShift = 57447,
    Up = 0x110000, // beyond all characters
    Down,
    Right,
    Left,
    Click, // the left mouse button
};

enum class KeyAction {
    Press,
    Repeat,
    Release,
    Typed, // a press or a repeat, on a terminal that can't tell them apart and doesn't report releases
};

struct KeyEvent {
    Key key = Key::None;
    KeyAction action = KeyAction::Press;
    int column = 0; // where the mouse was clicked, from 0
    int row = 0;

    bool IsPress() const { return action == KeyAction::Press || action == KeyAction::Typed; }

    friend bool operator==(const KeyEvent&, const KeyEvent&) = default;
};

/// Reads plain keys as well as those of the progressive keyboard protocol, whichever the terminal sends.
class KeyDecoder {
public:
    /// The bytes may end in the middle of a key; the rest is then expected in the next call.
    std::vector<KeyEvent> Decode(std::string_view bytes);

    /// Whether the terminal has said that it reports the release of keys.
    bool ReportsReleases() const { return reportsReleases; }

private:
    KeyEvent DecodeCharacter(char byte) const;
    KeyEvent DecodeSequence(std::string_view parameters, char kind);
    KeyEvent DecodeMouse(std::string_view parameters, char kind) const;
    KeyAction DecodeAction(int number) const;

    std::string unread;
    bool reportsReleases = false;
};

} // namespace Quarrow::Vexa::Engine
