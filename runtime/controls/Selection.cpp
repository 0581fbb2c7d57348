#include "runtime/controls/Selection.h"

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/controls/Targets.h"
#include "runtime/core/Screen.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/Scene.h"
#include "runtime/text/Text.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>

namespace Quarrow::Runtime {

namespace {

/// How much wider and higher the focus ring is where the control is a text, so that it touches no letter.
const Vector2 roomAroundText(9, 5);

const std::map<Key, Vector2> directions = {
    {Key::Left, {-1, 0}}, {Key::Right, {1, 0}}, {Key::Up, {0, 1}}, {Key::Down, {0, -1}}};

bool IsTakenBy(const SceneObject& object, const KeyEvent& event) {
    bool taken = false;
    ForEachRunning<IKeyHandler>(object, [&](IKeyHandler& handler) { taken = taken || handler.OnKey(event); });
    return taken;
}

/// Offers the key to this object, and then to those around it.
bool IsTakenFrom(Ref<SceneObject> object, const KeyEvent& event) {
    while (object && !IsTakenBy(*object, event))
        object = object->Parent();
    return bool(object);
}

/// Whether the view that scrolls there has nothing to choose.
bool HoldsOnlyText(const Ref<SceneObject>& object) {
    const Ref<SceneObject> view = TargetFor<ScrollView>(object);
    return view && std::ranges::all_of(view->GetComponentsInChildren<Control>(), [](const Ref<Control>& control) {
               return control->tabStop == TabStop::None;
           });
}

/// Whether a finger could press it, perhaps after scrolling.
bool IsWithinReach(const Control& control) {
    const SceneObject* outermost = &control.Object();
    Vector2 point = ScreenRect(*outermost).Center();
    const Rect screen{{}, Screen::Size()}; // beyond whose edge a view may run on
    for (const Ref<ScrollView>& view : control.Object().GetComponentsInParents<ScrollView>()) {
        const Rect rect = ScreenRect(view->Object()), seen = rect.Intersection(screen);
        if (seen.Contains(point))
            continue;
        const Vector2 beyond = point - glm::clamp(point, rect.min, rect.Max());
        if (beyond * Vector2(!view->horizontal, !view->vertical) != Vector2())
            return false; // an idle row waits beside its list
        outermost = &view->Object();
        point = seen.Center();
    }
    const Ref<SceneObject> hit = screen.Contains(point) ? HitAt(point) : nullptr;
    return hit && hit->IsInside(*outermost);
}

/// The part that can be seen, or the whole if a list would first have to scroll there.
Rect PlaceOf(const Control& control) {
    const Rect all = ScreenRect(control.Object());
    const Ref<ScrollView> list = control.Object().GetComponentInParents<ScrollView>();
    const Rect seen = list ? all.Intersection(ScreenRect(list->Object())) : all;
    return seen.IsEmpty() ? all : seen;
}

/// How far an arrow key has to go, or infinity if the place lies in another direction: to the left and right is only
/// what stands in the same row, and up and down lead to the next one.
float DistanceTowards(Vector2 direction, const Rect& from, const Rect& to) {
    const Vector2 way = to.Center() - from.Center();
    const Vector2 gap = glm::abs(way) - (from.size + to.size) / 2.0f; // negative where they overlap
    const float ahead = glm::dot(way, direction), aside = glm::length(way - ahead * direction);
    const bool isTowards = direction.x != 0 ? gap.y < 0 : gap.y >= 0 || gap.x < 0;
    if (ahead < 1 || !isTowards)
        return std::numeric_limits<float>::infinity();
    return glm::dot(gap, glm::abs(direction)) + aside / 4;
}

} // namespace

void Selection::Select(Ref<Control> control) {
    selectedBy = Way::Other;
    scrolledByArrow = false;
    if (const Ref<SceneObject> ring = std::exchange(focusRing, nullptr))
        ring->Destroy();
    if (selected == control)
        return;

    if (const Ref<Control> before = std::exchange(selected, nullptr))
        Guarded("OnDeselected", [&] { before->OnDeselected(); });
    // The end of an edit may have switched it on or off, or have selected another.
    if (control && control->IsUsable() && !selected) {
        selected = control;
        std::erase(visited, control);
        visited.push_back(control);
        Guarded("OnSelected", [&] { control->OnSelected(); });
    }
}

void Selection::LetGoOf(Control& control) {
    if (selected.Get() == &control)
        Select(nullptr);
    if (!control.IsRunning())
        std::erase(visited, Ref(control));
}

bool Selection::IsPressedBy(const KeyEvent& event, const Control& control) const {
    if (selected.Get() != &control)
        return false;
    return (event.key == Key::Enter && selectedBy != Way::Other)
           || (event.key == Key::Space && (selectedBy == Way::Tab || control.TakesSpace()));
}

void Selection::Handle(const KeyInput& input) {
    if (!input.down) {
        heldKeys.erase(input.key);
        return;
    }
    const bool repeat = !heldKeys.insert(input.key).second;
    const KeyEvent event{input.key, repeat, heldKeys.contains(Key::LeftShift) || heldKeys.contains(Key::RightShift),
                         heldKeys.contains(Key::LeftControl) || heldKeys.contains(Key::RightControl)};
    DeselectIfCovered();
    if (!repeat)
        pressHasBegun = !selected;
    if (event.key != Key::Tab)
        Offer(event);
    else if (LeadsOn(event))
        SelectNext(event.shift);
}

void Selection::Handle(const TextInput& input) {
    DeselectIfCovered();
    if (selected)
        Tell(&selected->Object(), &ITextHandler::OnText, input.text);
}

/// The key goes to the first of these that takes it:
///   - the selected control;
///   - a text in the middle of the screen, if nothing is selected, or if an arrow has just scrolled it;
///   - for an arrow, the next control in its direction, which is then selected;
///   - what is around the selected control;
///   - what lies in the middle of the screen.
void Selection::Offer(const KeyEvent& event) {
    if (selected && IsTakenBy(selected->Object(), event))
        return;
    const auto arrow = directions.find(event.key);
    const Ref<SceneObject> middle = HitAt(Screen::Size() / 2.0f);
    const auto isTakenInTheMiddle = [&] {
        const bool taken = IsTakenFrom(middle, event);
        scrolledByArrow = scrolledByArrow || (taken && arrow != directions.end());
        return taken;
    };
    // After one arrow has scrolled a text, the other scrolls back. A held arrow stops at the end.
    if ((!selected || scrolledByArrow) && HoldsOnlyText(middle)
        && (isTakenInTheMiddle() || (scrolledByArrow && event.repeat)))
        return;
    if (arrow != directions.end() && LeadsOn(event) && SelectTowards(arrow->second))
        return;
    if (!selected || !IsTakenFrom(selected->Object().Parent(), event))
        isTakenInTheMiddle();
}

void Selection::DeselectIfCovered() {
    if (selected && !IsWithinReach(*selected))
        Select(nullptr);
}

Ref<Control> Selection::LastWithinReach() const {
    const auto last = std::ranges::find_if(visited.rbegin(), visited.rend(), [](const Ref<Control>& control) {
        return control && IsWithinReach(*control);
    });
    return last == visited.rend() ? nullptr : *last;
}

void Selection::SelectNext(bool backwards) {
    std::vector<Ref<Control>> controls = Scene::FindComponents<Control>();
    std::erase_if(controls, [](const Ref<Control>& control) { return control->tabStop == TabStop::None; });
    if (backwards)
        std::ranges::reverse(controls);
    const Ref<Control> last = LastWithinReach();
    const auto current = last ? std::ranges::find(controls, last) : controls.end();
    if (current != controls.end())
        std::ranges::rotate(controls, current + 1);
    else
        std::ranges::stable_partition(controls,
                                      [](const Ref<Control>& control) { return control->tabStop == TabStop::First; });
    const auto next = std::ranges::find_if(
        controls, [](const Ref<Control>& control) { return control->IsUsable() && IsWithinReach(*control); });
    SelectByKey(next == controls.end() ? nullptr : *next, Way::Tab);
}

bool Selection::SelectTowards(Vector2 direction) {
    const Ref<Control> last = LastWithinReach();
    const Rect from = last ? PlaceOf(*last) : Rect();
    Ref<ScrollView> list = last ? last->Object().GetComponentInParents<ScrollView>() : nullptr;
    if (list && !list->HasStep(direction))
        list = nullptr; // the way leads out of it
    std::vector<std::pair<float, Ref<Control>>> ahead;
    for (const Ref<Control>& control : Scene::FindComponents<Control>()) {
        if (control == last || control->tabStop == TabStop::None || !control->IsUsable()
            || (list && !control->Object().IsInside(list->Object())))
            continue;
        const float distance =
            last ? DistanceTowards(direction, from, PlaceOf(*control)) : float(control->tabStop != TabStop::First);
        if (std::isfinite(distance))
            ahead.emplace_back(distance, control);
    }
    // To ask whether a control is within reach takes longest, and in most cases the nearest one is.
    std::ranges::stable_sort(ahead, {}, [](const auto& each) { return each.first; });
    const auto nearest = std::ranges::find_if(ahead, [](const auto& each) { return IsWithinReach(*each.second); });
    if (nearest == ahead.end())
        return false;
    SelectByKey(nearest->second, Way::Arrow);
    return true;
}

void Selection::SelectByKey(const Ref<Control>& control, Way way) {
    Select(control);
    if (!selected)
        return;
    selectedBy = way;
    for (const Ref<IRevealHandler>& view : selected->Object().GetComponentsInParents<IRevealHandler>())
        view->Reveal(selected->Object());
    const Ref<SceneObject> ring = Resources::LoadTemplate("kit/FocusRing");
    if (!ring || selected->IsIn(ControlState::Typing))
        return;
    focusRing = ring->Instantiate(selected->Object());
    if (selected->Object().GetComponent<Text>())
        focusRing->SetSizeDelta(focusRing->SizeDelta() + roomAroundText);
}

} // namespace Quarrow::Runtime
