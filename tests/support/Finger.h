// The player's hands, scripted. Every step plays the frame in which it takes effect.
#pragma once

#include "runtime/input/Reports.h"
#include "tests/support/Stage.h"

namespace Quarrow::Testing {

/// A pixel of the screen, from its lower left corner, or the middle of an object as it stands now.
struct Spot {
    Spot(float x, float y) : pixel(x, y) {}
    Spot(Runtime::Vector2 pixel) : pixel(pixel) {}
    Spot(const Ref<Runtime::SceneObject>& object);
    template <std::derived_from<Runtime::Component> T>
    Spot(const Ref<T>& component) : Spot(Ref(component->Object())) {}

    Runtime::Vector2 pixel;
};

class Finger {
public:
    static constexpr int mouse = Runtime::PointerInput::mouse;

    /// Fingers that are down together need different numbers.
    explicit Finger(Stage& stage, int number = 0) : stage(stage), number(number) {}

    void Down(Spot spot);
    /// At an even speed, in one frame at the least.
    void MoveTo(Spot spot, double seconds = 0);
    void MoveBy(Runtime::Vector2 pixels, double seconds = 0) { MoveTo(position + pixels, seconds); }
    void Up();
    void Cancel();

    void Tap(Spot spot);
    /// Comes to rest before it lifts.
    void Drag(Spot from, Runtime::Vector2 pixels, double seconds = 0.3);
    /// Lifts while it moves.
    void Flick(Spot from, Runtime::Vector2 pixels, double seconds = 0.1);
    void Wheel(Spot spot, Runtime::Vector2 notches);

    double frameTime = Stage::frameTime;

private:
    void Report(Runtime::PointerInput::Kind kind);

    Stage& stage;
    int number;
    Runtime::Vector2 position;
};

class Keyboard {
public:
    explicit Keyboard(Stage& stage) : stage(stage) {}

    /// A frame for each code point. As on a real machine, nothing arrives while nobody asks for text.
    void Type(std::string_view text);
    /// All go down in their order, and up again: Press({Key::LeftControl, Key('a')}).
    void Press(const std::vector<Runtime::Key>& keys);
    void Press(Runtime::Key key) { Press(std::vector{key}); }

private:
    Stage& stage;
};

} // namespace Quarrow::Testing
