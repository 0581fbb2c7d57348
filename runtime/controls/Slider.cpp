/*
 * Turns presses, drags and keys into a number between min and max, and shows it through the
 * anchors of the knob and the fill. Except for silent setting, changes go through Change, which
 * raises the events only if the fitted value differs. OnPotentialDrag has to come first in a
 * press: it finds out whether a view that scrolls up and down competes for the drag, and the other
 * pointer methods go by its answer.
 */
#include "runtime/controls/Slider.h"

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/core/Log.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

const Registered<Slider> registeredSlider;

/// How many presses of an arrow key cross a range that isn't one of whole numbers.
constexpr float keySteps = 20;

std::string Written(float number) {
    char digits[32];
    return {digits, std::to_chars(digits, std::end(digits), number).ptr};
}

} // namespace

void Slider::Fields(FieldList& f) {
    Control::Fields(f);
    f("min", &Slider::min)("max", &Slider::max)("value", &Slider::value)("wholeNumbers", &Slider::wholeNumbers);
    f("knob", &Slider::knob)("fill", &Slider::fill)("onValueChanged", &Slider::onValueChanged);
    f.Operation("SetValue", &Slider::SetValue);
}

// Rounds first and clamps last, so that a fractional limit holds: with a max of 4.5, 4.6 rounds to
// 5 and ends at 4.5.
float Slider::Fitted(float wanted) const {
    return std::max(min, std::min(wholeNumbers ? std::round(wanted) : wanted, max));
}

float Slider::Share() const {
    return max > min ? (Value() - min) / (max - min) : 0;
}

void Slider::SetValue(float wanted) {
    Change(Value(), wanted);
}

void Slider::SetValueSilently(float wanted) {
    value = Fitted(wanted);
    Place();
}

void Slider::SetRange(float least, float greatest) {
    // Read before the limits move, or the change would go unnoticed: when 0 to 10 becomes 0 to 5,
    // 8 turns into 5 and the events are raised.
    const float before = Value();
    min = least;
    max = greatest;
    Change(before, before);
}

void Slider::SetWholeNumbers(bool whole) {
    const float before = Value();
    wholeNumbers = whole;
    Change(before, before);
}

void Slider::Change(float before, float wanted) {
    SetValueSilently(wanted);
    if (value != before)
        Guarded("Slider.OnValueChanged", [this] {
            onValueChanged(Written(value));
            OnValueChanged(value);
        });
}

void Slider::Place() {
    const float share = Share();
    if (knob)
        knob->SetAnchors({share, knob->AnchorMin().y}, {share, knob->AnchorMax().y});
    if (fill)
        fill->SetAnchors({0, fill->AnchorMin().y}, {share, fill->AnchorMax().y});
}

void Slider::OnEnable() {
    Control::OnEnable();
    Place();
}

void Slider::OnAnimated() {
    Control::OnAnimated();
    Place();
}

float Slider::ShareAt(Vector2 screenPoint) const {
    const SceneObject& way = knob ? *knob->Parent() : Object();
    const Rect rect = way.LocalRect();
    const std::optional<Vector2> point = ScreenToLocal(way, screenPoint);
    return point && rect.size.x > 0 ? (point->x - rect.min.x) / rect.size.x : Share();
}

void Slider::OnPotentialDrag(PointerEvent& event) {
    scrolled = Object().GetComponentInParents<ScrollView>();
    if (scrolled && !scrolled->vertical)
        scrolled = nullptr;
    event.dragsAtOnce = !scrolled;
    if (scrolled)
        scrolled->OnPotentialDrag(event);
}

void Slider::OnPointerDown(PointerEvent& event) {
    // Only the pointer's x counts, so a press straight above or below the knob takes it too.
    const bool onKnob = knob && RectContains(*knob, {event.position.x, ScreenRect(*knob).Center().y});
    // Keeps the knob from jumping: taken at 0.53 while the share is 0.5, the grip is 0.03, and a
    // drag to 0.63 gives 0.6.
    grip = onKnob ? ShareAt(event.position) - Share() : 0;
    if (!onKnob && !scrolled)
        Follow(event);
}

void Slider::OnPointerClick(PointerEvent& event) {
    Control::OnPointerClick(event);
    Follow(event);
}

void Slider::OnBeginDrag(PointerEvent& event) {
    // A drag at least as wide as high is the slider's. Without the view, OnDrag moves the knob
    // until the next press.
    if (std::abs(event.delta.x) >= std::abs(event.delta.y))
        scrolled = nullptr;
    if (scrolled)
        scrolled->OnBeginDrag(event);
}

void Slider::OnDrag(PointerEvent& event) {
    scrolled ? scrolled->OnDrag(event) : Follow(event);
}

void Slider::OnEndDrag(PointerEvent& event) {
    if (scrolled)
        scrolled->OnEndDrag(event);
}

void Slider::Follow(const PointerEvent& event) {
    if (IsUsable())
        SetValue(Lerp(min, max, ShareAt(event.position) - grip));
}

bool Slider::OnKey(const KeyEvent& event) {
    // Selection also offers keys to what is in the middle of the screen, where an unselected
    // slider must not take them.
    if (EventSystem::Selected().Get() != this)
        return false;
    const float step = wholeNumbers ? 1 : (max - min) / keySteps;
    switch (event.key) {
    case Key::Left:
    case Key::Right:
        SetValue(Value() + (event.key == Key::Left ? -step : step));
        // Taken even at the end of the range, so that the arrow doesn't lead on to another
        // control.
        return true;
    case Key::Home:
    case Key::End:
        SetValue(event.key == Key::Home ? min : max);
        return true;
    default:
        return false;
    }
}

} // namespace Quarrow::Runtime
