#include "game/input/KeyboardControl.h"

#include "engine/DravixEngine.h"
#include "game/input/BaseGestureControl.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"

namespace Quarrow::Vexa {
namespace {

constexpr float repeatDelay = 0.16f, repeatInterval = 0.04f;

/// How often these keys were pressed in this frame, which may have been a long one.
int Presses(std::initializer_list<Key> keys) {
    int presses = 0;
    for (const Key key : keys)
        presses += Input::Presses(key);
    return presses;
}

} // namespace

void KeyboardControl::Update(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine) {
    FollowDownKey(control, *engine);
    if (!engine || !engine->TakesInputs())
        waiting.clear();
    // In the first frame after a pause, a key that goes down may be the one that has pressed the popup's button.
    if (std::exchange(lastFrameRead, Time::FrameCount()) != Time::FrameCount() - 1)
        return waiting.clear();
    const bool hasPressedSide = FollowSideKeys();
    if (Presses({Key('c'), Key::LeftShift, Key::RightShift}) > 0)
        waiting.push_back(&BaseGestureControl::CallHold);
    waiting.insert(waiting.end(), Presses({Key::Up, Key('x')}), &BaseGestureControl::CallRotateRight);
    waiting.insert(waiting.end(), Presses({Key('z')}), &BaseGestureControl::CallRotateLeft);
    ActOnPresses(control, engine);
    if (!hasPressedSide)
        RepeatMove(control, engine);
    if (Presses({Key::Space}) > 0)
        control.CallHardDrop();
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

bool KeyboardControl::FollowSideKeys() {
    const int lefts = Presses({Key::Left}), rights = Presses({Key::Right});
    if (lefts + rights == 0)
        return false;
    side = rights > 0 ? 1 : -1;
    untilRepeat = repeatDelay;
    waiting.insert(waiting.end(), lefts, &BaseGestureControl::CallMoveLeft);
    waiting.insert(waiting.end(), rights, &BaseGestureControl::CallMoveRight);
    return true;
}

void KeyboardControl::ActOnPresses(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine) {
    while (!waiting.empty() && engine && engine->HasFallingPiece()) {
        const Call call = waiting.front();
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
