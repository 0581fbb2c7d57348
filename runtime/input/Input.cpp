/*
 * Turns queued reports into the state that code polls during a frame. BeginFrame takes reports
 * from the front of the queue, updates the presses and held keys with them, and passes on those
 * that made sense. A report that has to wait stops the queue, so the order is kept. Touches and
 * mouse buttons share one list of presses, from which the touches are listed anew when a frame
 * begins or a control claims a press.
 */
#include "runtime/input/Input.h"

#include <utility>

namespace Quarrow::Runtime {

namespace {

using Kind = PointerInput::Kind;

bool IsMouse(const PointerInput& input) {
    return input.pointer == PointerInput::mouse;
}

} // namespace

bool Input::IsHeld(MouseButton button) {
    const Input& input = Current();
    if (button == MouseButton::Left && input.mouseFollowsTouches && !input.touches.empty())
        return true;
    return std::ranges::any_of(input.presses, [&](const Press& press) {
        return IsMouse(press.last) && press.last.button == button && !press.claimed;
    });
}

void Input::Report(InputReport report) {
    waiting.emplace_back(std::move(report));
}

void Input::Claim(int pointer) {
    // The lookup leaves the button at its default, so for the mouse it finds the press of the left
    // button.
    if (const auto press = Find({Kind::Down, {}, pointer}); press != presses.end())
        press->claimed = true;
    ListTouches();
}

void Input::BeginFrame() {
    reports.clear();
    pressedKeys.clear();
    pressEnded = false;
    // This has to come before the queue: an Up waits until its press is Stationary, so without the
    // reset it would wait forever.
    for (Press& press : presses)
        press.phase = Touch::Phase::Stationary;

    // If a finger's Down and Up are queued together, the Down applies now and the Up in the next
    // frame. After an Up, it is the next Down that waits.
    for (; !waiting.empty() && !MustWait(waiting.front()); waiting.pop_front()) {
        std::optional<InputReport>& report = waiting.front();
        if (!report)
            LetGo();
        else if (std::visit([this](const auto& input) { return Apply(input); }, *report))
            reports.push_back(std::move(*report));
    }

    ListTouches();
    if (mouseFollowsTouches && !touches.empty())
        mousePosition = touches.front().position;
}

std::vector<Input::Press>::iterator Input::Find(const PointerInput& input) {
    return std::ranges::find_if(presses, [&](const Press& press) {
        return press.last.pointer == input.pointer && press.last.button == input.button;
    });
}

bool Input::MustWait(const std::optional<InputReport>& report) {
    const PointerInput* input = report ? std::get_if<PointerInput>(&*report) : nullptr;
    if (!input)
        return false;
    if (input->kind == Kind::Down)
        return pressEnded;
    const auto press = Find(*input);
    return input->kind == Kind::Up && press != presses.end() && press->phase != Touch::Phase::Stationary;
}

bool Input::Apply(const PointerInput& input) {
    // A mouse that moves with no button down has no press, so Move drops its report, but its
    // position still counts.
    if (IsMouse(input) && input.kind != Kind::Cancel)
        mousePosition = input.position;
    switch (input.kind) {
    case Kind::Down:
        return Begin(input);
    case Kind::Move:
        return Move(input);
    default:
        return End(input);
    }
}

bool Input::Begin(const PointerInput& input) {
    const bool anotherFinger =
        !IsMouse(input) && std::ranges::any_of(presses, [](const Press& press) { return !IsMouse(press.last); });
    if (Find(input) != presses.end() || (anotherFinger && !multiTouch))
        return false;
    presses.push_back({input});
    touchSupported = !IsMouse(input);
    return true;
}

bool Input::Move(const PointerInput& input) {
    const auto press = Find(input);
    if (press == presses.end())
        return false;
    // A press that began in this frame stays Began even if it also moves.
    if (press->phase == Touch::Phase::Stationary && press->last.position != input.position)
        press->phase = Touch::Phase::Moved;
    press->last.position = input.position;
    press->last.radius = input.radius;
    return true;
}

bool Input::End(const PointerInput& input) {
    const auto press = Find(input);
    if (press == presses.end())
        return false;
    presses.erase(press);
    pressEnded = true;
    return true;
}

bool Input::Apply(const KeyInput& input) {
    if (!input.down)
        return heldKeys.erase(input.key) > 0;
    // A repeat isn't inserted again, so it stays out of pressedKeys, but its report is still
    // passed on.
    if (heldKeys.insert(input.key).second)
        pressedKeys.push_back(input.key);
    return true;
}

void Input::LetGo() {
    // Controls get a Cancel for each open press, and pressEnded makes a Down queued behind this
    // wait a frame.
    for (Press& press : std::exchange(presses, {})) {
        press.last.kind = Kind::Cancel;
        reports.emplace_back(press.last);
        pressEnded = true;
    }
    for (const Key key : std::exchange(heldKeys, {}))
        reports.emplace_back(KeyInput{key, false});
}

void Input::ListTouches() {
    touches.clear();
    for (const auto& [last, phase, claimed] : presses)
        if (!IsMouse(last) && !claimed)
            touches.push_back({last.pointer, last.position, phase, last.touchKind, last.radius});
}

} // namespace Quarrow::Runtime
