#include "game/input/KeyboardControl.h"

#include "game/input/BaseGestureControl.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"

namespace Quarrow::Vexa {
namespace {

constexpr float repeatDelay = 0.16f, repeatInterval = 0.04f;

/// Keys that go down in one frame act in this order: the drop comes last.
constexpr std::pair<Key, void (BaseGestureControl::*)()> singleStrokes[] = {
    {Key('c'), &BaseGestureControl::CallHold},        {Key::LeftShift, &BaseGestureControl::CallHold},
    {Key::RightShift, &BaseGestureControl::CallHold}, {Key::Up, &BaseGestureControl::CallRotateRight},
    {Key('x'), &BaseGestureControl::CallRotateRight}, {Key('z'), &BaseGestureControl::CallRotateLeft},
    {Key::Space, &BaseGestureControl::CallHardDrop}};

Key KeyToSide(int side) {
    return side < 0 ? Key::Left : Key::Right;
}

} // namespace

void KeyboardControl::Update(BaseGestureControl& control) {
    if (const bool down = Input::IsHeld(Key::Down); down != std::exchange(isSoftDropping, down))
        down ? control.CallSoftDropStart() : control.CallSoftDropEnd();
    // In the first frame after a pause, a key that goes down may be the one that has pressed the popup's button.
    if (std::exchange(lastFrameRead, Time::FrameCount()) != Time::FrameCount() - 1)
        return;
    if (FollowSideKeys())
        side < 0 ? control.CallMoveLeft() : control.CallMoveRight();
    for (const auto& [key, call] : singleStrokes)
        if (Input::WentDown(key))
            (control.*call)();
}

bool KeyboardControl::FollowSideKeys() {
    for (const int pressed : {-1, 1})
        if (Input::WentDown(KeyToSide(pressed))) {
            side = pressed;
            untilRepeat = repeatDelay;
            return true;
        }
    if (side == 0 || !Input::IsHeld(KeyToSide(side))) {
        side = int(Input::IsHeld(Key::Right)) - int(Input::IsHeld(Key::Left));
        untilRepeat = repeatDelay;
        return false;
    }
    untilRepeat -= Time::UnscaledDelta();
    if (untilRepeat > 0)
        return false;
    untilRepeat = std::max(untilRepeat + repeatInterval, 0.0f); // a stall is not made up for
    return true;
}

} // namespace Quarrow::Vexa
