#include "game/input/KeyboardControl.h"

#include "engine/DravixEngine.h"
#include "game/input/BaseGestureControl.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"

namespace Quarrow::Vexa {
namespace {

constexpr float repeatDelay = 0.16f, repeatInterval = 0.04f;

} // namespace

void KeyboardControl::Update(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine) {
    FollowDownKey(control, *engine);
    if (!engine || !engine->TakesInputs())
        waiting.clear();
    // In the first frame after a pause, a key that goes down may be the one that has pressed the popup's button.
    if (std::exchange(lastFrameRead, Time::FrameCount()) != Time::FrameCount() - 1)
        return waiting.clear();
    NotePresses();
    ActOnPresses(control, engine);
    if (!Input::WentDown(Key::Left) && !Input::WentDown(Key::Right))
        RepeatMove(control, engine);
}

void KeyboardControl::FollowDownKey(BaseGestureControl& control, const Engine::DravixEngine& engine) {
    if (!engine.TakesInputs()) // it would miss the start or the end
        return;
    const bool down = Input::IsHeld(Key::Down);
    // The end of a cup's gate also ends the soft drop.
    const bool drops = std::exchange(isSoftDropping, down) && engine.IsSoftDropping();
    if (down != drops)
        down ? control.CallSoftDropStart() : control.CallSoftDropEnd();
}

void KeyboardControl::NotePresses() {
    using Control = BaseGestureControl;
    static constexpr std::pair<Key, Call> calls[] = {
        {Key::Left, &Control::CallMoveLeft},  {Key::Right, &Control::CallMoveRight},
        {Key::Up, &Control::CallRotateRight}, {Key('x'), &Control::CallRotateRight},
        {Key('z'), &Control::CallRotateLeft}, {Key::Space, &Control::CallHardDrop},
        {Key('c'), &Control::CallHold},       {Key::LeftShift, &Control::CallHold},
        {Key::RightShift, &Control::CallHold}};
    for (const Key pressed : Input::PressedKeys()) {
        for (const auto& [key, call] : calls)
            if (key == pressed)
                waiting.push_back(call);
        if (pressed == Key::Left || pressed == Key::Right) {
            side = pressed == Key::Left ? -1 : 1;
            untilRepeat = repeatDelay;
        }
    }
}

void KeyboardControl::ActOnPresses(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine) {
    while (!waiting.empty() && engine) {
        const Call call = waiting.front();
        if (!engine->HasFallingPiece() && call != &BaseGestureControl::CallHardDrop)
            return;
        waiting.pop_front();
        (control.*call)();
        untilRepeat = std::max(untilRepeat, repeatInterval); // the key may be held since
    }
}

void KeyboardControl::RepeatMove(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine) {
    using enum Engine::HorizontalDirection;
    if (side == 0 || !Input::IsHeld(side < 0 ? Key::Left : Key::Right)) {
        side = int(Input::IsHeld(Key::Right)) - int(Input::IsHeld(Key::Left));
        untilRepeat = repeatDelay;
        return;
    }
    untilRepeat -= Time::UnscaledDelta();
    if (untilRepeat <= 0 && engine && engine->CanMove(side < 0 ? Left : Right)) {
        untilRepeat += repeatInterval;
        side < 0 ? control.CallMoveLeft() : control.CallMoveRight();
    }
    untilRepeat = std::max(untilRepeat, 0.0f); // what a stall or a wall has held up is not made up for
}

} // namespace Quarrow::Vexa
