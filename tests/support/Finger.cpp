/*
 * Turns gestures and typing into input reports, and plays stage frames so that they take effect
 * one after another. A finger's calls build on its stored position: Down sets it, moves start from
 * it, and Up and Cancel report it as it is.
 */
#include "tests/support/Finger.h"

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/input/Input.h"

#include <cmath>

namespace Quarrow::Testing {

using namespace Runtime;

Spot::Spot(const Ref<SceneObject>& object) : pixel(ScreenRect(*object).Center()) {}

void Finger::Report(PointerInput::Kind kind) {
    Input::Current().Report(PointerInput{kind, position, number});
    stage.Frame(frameTime);
}

void Finger::Down(Spot spot) {
    position = spot.pixel;
    Report(PointerInput::Kind::Down);
}

void Finger::MoveTo(Spot spot, double seconds) {
    const Vector2 start = position;
    // With frames of a sixtieth of a second, 0.3 seconds give 18 steps, and 0 seconds give a
    // single jump.
    const int frames = std::max(1, int(std::lround(seconds / frameTime)));
    for (int frame = 1; frame <= frames; ++frame) {
        // Counting from the fixed start keeps the steps even, and the last fraction is exactly 1.
        position = Lerp(start, spot.pixel, float(frame) / float(frames));
        Report(PointerInput::Kind::Move);
    }
}

void Finger::Up() {
    Report(PointerInput::Kind::Up);
}

void Finger::Cancel() {
    Report(PointerInput::Kind::Cancel);
}

void Finger::Tap(Spot spot) {
    Down(spot);
    Up();
}

void Finger::Drag(Spot from, Vector2 pixels, double seconds) {
    Down(from);
    MoveBy(pixels, seconds);
    MoveBy({}, 0.15);
    Up();
}

void Finger::Flick(Spot from, Vector2 pixels, double seconds) {
    Down(from);
    MoveBy(pixels, seconds);
    Up();
}

void Finger::Wheel(Spot spot, Vector2 notches) {
    Input::Current().Report(WheelInput{spot.pixel, notches});
    stage.Frame(frameTime);
}

void Keyboard::Type(std::string_view text) {
    while (!text.empty()) {
        std::size_t length = 1;
        // Bytes of the form 10xxxxxx continue a UTF-8 code point, so the two bytes C3 A9 go out as
        // one text.
        while (length < text.size() && (text[length] & 0xC0) == 0x80)
            ++length;
        if (Input::Current().TypingPlace())
            Input::Current().Report(TextInput{std::string(text.substr(0, length))});
        text.remove_prefix(length);
        stage.Frame();
    }
}

void Keyboard::Press(const std::vector<Key>& keys) {
    // A chord takes two frames however many keys it has.
    for (const bool down : {true, false}) {
        for (const Key key : keys)
            Input::Current().Report(KeyInput{key, down});
        stage.Frame();
    }
}

} // namespace Quarrow::Testing
