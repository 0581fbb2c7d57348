/*
 * Splits a terminal's byte stream into keys and turns each into an event. Decode adds new bytes to
 * what the last call left over, MeasureKey finds where the front key ends, and its size decides
 * whether DecodeCharacter or DecodeSequence reads it. A reply that starts with '?' and ends in 'u'
 * yields no event but sets reportsReleases, which decides from then on whether a plain press is
 * told as Press or Typed.
 */
#include "engine/driver/KeyDecoder.h"

#include <algorithm>
#include <charconv>

namespace Quarrow::Vexa::Engine {

namespace {

constexpr char escape = '\033';

std::string_view Field(std::string_view list, char separator, int index) {
    for (; index > 0; --index) {
        const std::size_t end = list.find(separator);
        if (end == std::string_view::npos)
            return {};
        list.remove_prefix(end + 1);
    }
    return list.substr(0, list.find(separator));
}

/// A number out of "a;b:c;d". Where none is given it is 1, which stands for no modifiers and for a press.
int Number(std::string_view parameters, int index, int part = 0) {
    // From "97;5:3", index 1 and part 1 give 3, and part 0 gives 5. An empty or unreadable field
    // leaves the 1 below untouched.
    const std::string_view digits = Field(Field(parameters, ';', index), ':', part);
    int number = 1;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

/// How many bytes the key at the front takes, or 0 when its end is missing.
std::size_t MeasureKey(std::string_view bytes) {
    // A lone escape counts as a whole key instead of an unfinished one, or the Escape key would
    // wait for the next key to be typed.
    if (bytes[0] != escape || bytes.size() == 1 || bytes[1] == escape)
        return 1;
    if (bytes[1] == 'O')
        return bytes.size() > 2 ? 3 : 0;
    if (bytes[1] != '[')
        return 2;
    const auto isFinal = [](char byte) { return byte >= '@' && byte <= '~'; };
    // The search skips the '[' because that byte itself lies within the range of final bytes.
    const auto end = std::find_if(bytes.begin() + 2, bytes.end(), isFinal);
    return end == bytes.end() ? 0 : static_cast<std::size_t>(end - bytes.begin()) + 1;
}

} // namespace

std::vector<KeyEvent> KeyDecoder::Decode(std::string_view bytes) {
    unread += bytes;
    std::vector<KeyEvent> events;
    std::string_view rest = unread;
    while (!rest.empty()) {
        const std::size_t size = MeasureKey(rest);
        if (size == 0)
            break;
        KeyEvent event;
        if (size == 1)
            event = DecodeCharacter(rest[0]);
        else if (size > 2) // an escape and one character come from Alt and a key, which means nothing here
            event = DecodeSequence(rest.substr(2, size - 3), rest[size - 1]);
        if (event.key != Key::None)
            events.push_back(event);
        rest.remove_prefix(size);
    }
    // What is left of rest is the tail of unread, so the difference in size is what has been read.
    // The view must not be used after this, as the bytes move.
    unread.erase(0, unread.size() - rest.size());
    return events;
}

KeyEvent KeyDecoder::DecodeCharacter(char byte) const {
    if (byte < 0)
        return {}; // part of a character beyond ASCII
    if (byte == '\n')
        byte = '\r';
    if (byte >= 'A' && byte <= 'Z')
        byte += 'a' - 'A';
    return {Key(byte), DecodeAction(1)};
}

KeyEvent KeyDecoder::DecodeSequence(std::string_view parameters, char kind) {
    constexpr int shiftAndLocks = 1 | 64 | 128;
    constexpr int control = 4;
    constexpr int releases = 2;
    if (parameters.starts_with('<'))
        return DecodeMouse(parameters.substr(1), kind);
    if (parameters.starts_with('?')) {
        if (kind == 'u')
            reportsReleases = (Number(parameters.substr(1), 0) & releases) != 0;
        return {};
    }
    const KeyAction action = DecodeAction(Number(parameters, 1, 1));
    // Relies on Up, Down, Right and Left standing in the order of A to D: 'C' gives Up + 2, which
    // is Right.
    if (kind >= 'A' && kind <= 'D')
        return {Key(static_cast<int>(Key::Up) + kind - 'A'), action};
    if (kind != 'u')
        return {};
    const Key key{static_cast<char32_t>(Number(parameters, 0))};
    // Modifiers are sent with 1 added: 5 leaves 4, which is Ctrl, and 66 leaves 65, Shift and Caps
    // Lock, which are masked away to 0.
    const int modifiers = (Number(parameters, 1) - 1) & ~shiftAndLocks;
    if (modifiers == control && key == Key::C)
        return {Key::Interrupt, action};
    return modifiers == 0 ? KeyEvent{key, action} : KeyEvent{};
}

KeyEvent KeyDecoder::DecodeMouse(std::string_view parameters, char kind) const {
    if (kind != 'M' || Number(parameters, 0) != 0)
        return {};
    return {Key::Click, KeyAction::Press, Number(parameters, 1) - 1, Number(parameters, 2) - 1};
}

KeyAction KeyDecoder::DecodeAction(int number) const {
    switch (number) {
    case 2:
        return KeyAction::Repeat;
    case 3:
        return KeyAction::Release;
    default:
        return reportsReleases ? KeyAction::Press : KeyAction::Typed;
    }
}

} // namespace Quarrow::Vexa::Engine
