#include "engine/driver/EditorInput.h"

#include <limits>

namespace Quarrow::Vexa::Engine {

namespace {

using enum DravixEventType;

/// Where the release of a key isn't told, Down counts as held for so long after each time that it is typed: longer than
/// the pause between two repeats, and short enough for a tap to drop two or three rows at first.
constexpr double typedKeyDuration = 0.1;

DravixEventType FindInput(Key key) {
    switch (key) {
    case Key::Left:
        return MoveLeft;
    case Key::Right:
        return MoveRight;
    case Key::A:
        return RotateCounterClockwise;
    case Key::D:
    case Key::Up:
        return RotateClockwise;
    case Key::Space:
        return HardDrop;
    case Key::RightShift:
    case Key::C:
    case Key::Tab:
        return Hold;
    default:
        return {};
    }
}

double FindSoftDropEnd(KeyAction action, double time) {
    switch (action) {
    case KeyAction::Release:
        return time;
    case KeyAction::Typed:
        return time + typedKeyDuration;
    default:
        return std::numeric_limits<double>::infinity();
    }
}

} // namespace

void EditorInput::HandleKey(const KeyEvent& event, double time) {
    if (event.key == Key::Down)
        softDropEnd = FindSoftDropEnd(event.action, time);
    const DravixEventType input = FindInput(event.key);
    const bool isSideways = HasAny(input, MoveLeft | MoveRight);
    if (event.IsPress() || (event.action == KeyAction::Repeat && isSideways))
        asked = asked | input;
}

void EditorInput::ParseEditorInput(BattleEngine& battleEngine, double time) {
    const auto apply = [&](DravixEventType input) {
        battleEngine.ApplyEventToPlayer(battleEngine.CurrentPlayer().ArrayPosition(), input);
    };
    for (const DravixEventType input : {MoveLeft, MoveRight, RotateCounterClockwise, RotateClockwise, HardDrop})
        if (HasAny(asked, input))
            apply(input);
    if (const bool holdsDown = time < softDropEnd; holdsDown != isSoftDropping) {
        isSoftDropping = holdsDown;
        apply(holdsDown ? SoftDropStart : SoftDropEnd);
    }
    if (HasAny(asked, Hold))
        apply(Hold);
    asked = {};
}

} // namespace Quarrow::Vexa::Engine
