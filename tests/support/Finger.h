// Scripted fingers, mouse and keys. Every call plays the frames in which it takes effect.
#pragma once

#include "runtime/input/Reports.h"
#include "runtime/stage/Stage.h"

namespace Quarrow::Testing {

/// A point on the screen: a pixel, from the lower left corner, or the middle of an object as it stands now.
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
    /// Moves at an even speed, and takes at least one frame.
    void MoveTo(Spot spot, double seconds = 0);
    void MoveBy(Runtime::Vector2 pixels, double seconds = 0) { MoveTo(position + pixels, seconds); }
    void Up();
    void Cancel();

    void Tap(Spot spot);
    /// The finger comes to rest before it lifts.
    void Drag(Spot from, Runtime::Vector2 pixels, double seconds = 0.3);
    /// The finger lifts while it moves.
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

    /// Types one code point in each frame. As on a real machine, the text is lost while no text field asks for it.
    void Type(std::string_view text);
    /// Presses all keys in this order, and then releases them: Press({Key::LeftControl, Key('a')}).
    void Press(const std::vector<Runtime::Key>& keys);
    void Press(Runtime::Key key) { Press(std::vector{key}); }

private:
    Stage& stage;
};

} // namespace Quarrow::Testing
