#include "runtime/controls/EventSystem.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/canvas/Running.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/Scene.h"
#include "runtime/text/Text.h"

#include <algorithm>
#include <limits>
#include <map>

namespace Quarrow::Runtime {

namespace {

/// How far a press moves before it is a drag, in canvas units.
constexpr float dragThreshold = 7;
constexpr float settlingSeconds = 0.8f;
/// How much wider and higher the focus ring is where the control is a text, so that it touches no letter.
const Vector2 roomAroundText(9, 5);

const std::map<Key, Vector2> directions = {
    {Key::Left, {-1, 0}}, {Key::Right, {1, 0}}, {Key::Up, {0, 1}}, {Key::Down, {0, -1}}};

/// The foremost object at a point of the screen.
Ref<SceneObject> HitAt(Vector2 point) {
    const std::vector<Hit> hits = HitTest::At(point);
    return hits.empty() ? nullptr : hits.front().object;
}

/// The nearest object, from this one upwards, on which such a handler runs.
template <class Handler>
Ref<SceneObject> TargetFor(const Ref<SceneObject>& from) {
    SceneObject* object = from.Get();
    while (object && !FirstRunning<Handler>(*object))
        object = object->PeekParent();
    return object;
}

Ref<Control> ControlOf(const Ref<SceneObject>& object) {
    const Ref<SceneObject> target = TargetFor<Control>(object);
    return target ? FirstRunning<Control>(*target) : nullptr;
}

template <class Handler, class Argument>
void Tell(const Ref<SceneObject>& target, void (Handler::*method)(Argument&),
          std::type_identity_t<Argument>& argument) {
    if (target)
        ForEachRunning<Handler>(
            *target, [&](Handler& handler) { Guarded("an interface event", [&] { (handler.*method)(argument); }); });
}

float PixelsPerUnit(const SceneObject& object) {
    const Ref<Canvas> canvas = Canvas::Of(object);
    return canvas ? canvas->ScaleFactor() : 1;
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

void EventSystem::Step() {
    for (const InputReport& report : Input::Current().Reports())
        Guarded("an interface event", [&] { std::visit([this](const auto& input) { Handle(input); }, report); });
    for (PointerTrack& track : tracks)
        track.trail.Note(Time::UnscaledNow(), track.event.position);
}

void EventSystem::Select(Ref<Control> control) {
    EventSystem& system = Current();
    system.selectedByKey = system.selectedByTab = system.scrolledByArrow = false;
    if (const Ref<SceneObject> ring = std::exchange(system.focusRing, nullptr))
        ring->Destroy();
    if (system.selected == control)
        return;

    if (const Ref<Control> before = std::exchange(system.selected, nullptr))
        Guarded("OnDeselected", [&] { before->OnDeselected(); });
    // The end of an edit may have switched it on or off, or have selected another.
    if (control && control->IsUsable() && !system.selected) {
        system.selected = control;
        std::erase(system.visited, control);
        system.visited.push_back(control);
        Guarded("OnSelected", [&] { control->OnSelected(); });
    }
}

bool EventSystem::IsPressing(const Control& control) const {
    return std::ranges::any_of(
        tracks, [&](const PointerTrack& track) { return track.control.Get() == &control && track.overControl; });
}

void EventSystem::LetGoOf(Control& control) {
    for (PointerTrack& track : tracks)
        if (track.control.Get() == &control) {
            track.control = nullptr;
            track.clickTarget = nullptr;
        }
    if (selected.Get() == &control)
        Select(nullptr);
    if (!control.IsRunning())
        std::erase(visited, Ref(control));
}

void EventSystem::Handle(const PointerInput& input) {
    if (input.button != MouseButton::Left)
        return;
    if (input.kind == PointerInput::Kind::Down)
        return Press(input);

    const auto track = std::ranges::find(tracks, input.pointer, [](const PointerTrack& t) { return t.event.pointer; });
    if (track == tracks.end())
        return;
    if (input.kind == PointerInput::Kind::Move)
        return Move(*track, input.position);
    PointerTrack ended = std::move(*track);
    tracks.erase(track);
    if (input.kind == PointerInput::Kind::Up)
        Lift(ended, input.position);
    else
        Release(ended);
}

void EventSystem::Press(const PointerInput& input) {
    const Ref<SceneObject> hit = HitAt(input.position);
    Ref<SceneObject> dragTarget = TargetFor<IDragHandler>(hit);
    if (std::ranges::count(tracks, dragTarget, &PointerTrack::dragTarget) > 0)
        dragTarget = nullptr;
    if (ControlOf(hit) || TargetFor<ScrollView>(hit))
        Input::Current().Claim(input.pointer);

    PointerTrack& track = tracks.emplace_back();
    track.event.pointer = input.pointer;
    track.event.position = track.event.pressPosition = input.position;
    track.dragTarget = dragTarget;
    Tell(dragTarget, &IPotentialDragHandler::OnPotentialDrag, track.event);
    if (dragTarget && !track.event.dragsAtOnce)
        track.dragThreshold = dragThreshold * PixelsPerUnit(*dragTarget);
    PressDown(track, track.event.catches ? dragTarget : hit);
}

void EventSystem::PressDown(PointerTrack& track, const Ref<SceneObject>& object) {
    const Ref<Control> control = ControlOf(object);
    Select(control);
    track.upTarget = TargetFor<IPointerUpHandler>(object);
    if (!track.event.catches && (!control || control->IsUsable())) {
        track.clickTarget = TargetFor<IPointerClickHandler>(object);
        track.control = control;
    }
    if (track.control)
        control->ShowStates();
    Tell(TargetFor<IPointerDownHandler>(object), &IPointerDownHandler::OnPointerDown, track.event);
}

void EventSystem::Move(PointerTrack& track, Vector2 position) {
    PointerEvent& event = track.event;
    if (position == event.position)
        return;
    Vector2 from = std::exchange(event.position, position);
    if (track.dragTarget && !track.dragging && glm::distance(position, event.pressPosition) > track.dragThreshold) {
        BeginDrag(track);
        // What is dragged follows from the threshold on, without a jump.
        from = event.pressPosition + glm::normalize(position - event.pressPosition) * track.dragThreshold;
    }
    event.delta = position - from;
    if (track.dragging)
        Tell(track.dragTarget, &IDragHandler::OnDrag, event);

    if (const Ref<Control> control = track.control; control && !control->HoldsPointer()) {
        const bool over = ControlOf(HitAt(position)) == control;
        if (std::exchange(track.overControl, over) != over)
            control->ShowStates();
    }
}

void EventSystem::BeginDrag(PointerTrack& track) {
    track.dragging = true;
    track.clickTarget = nullptr;
    track.event.delta = track.event.position - track.event.pressPosition;
    if (track.upTarget != track.dragTarget)
        EndPress(track);
    Tell(track.dragTarget, &IBeginDragHandler::OnBeginDrag, track.event);
}

void EventSystem::Lift(PointerTrack& track, Vector2 position) {
    Move(track, position);
    track.trail.Note(Time::UnscaledNow(), position);
    track.event.velocity = track.trail.Velocity();
    Release(track);
    if (track.clickTarget && track.clickTarget == TargetFor<IPointerClickHandler>(HitAt(position)))
        Tell(track.clickTarget, &IPointerClickHandler::OnPointerClick, track.event);
}

void EventSystem::Release(PointerTrack& track) {
    track.event.delta = {};
    EndPress(track);
    if (track.dragging)
        Tell(track.dragTarget, &IEndDragHandler::OnEndDrag, track.event);
}

void EventSystem::EndPress(PointerTrack& track) {
    if (const Ref<Control> control = std::exchange(track.control, nullptr))
        control->ShowStates();
    Tell(std::exchange(track.upTarget, nullptr), &IPointerUpHandler::OnPointerUp, track.event);
}

void EventSystem::Handle(const WheelInput& input) {
    Tell(TargetFor<IWheelHandler>(HitAt(input.position)), &IWheelHandler::OnWheel, input);
}

void EventSystem::Handle(const KeyInput& input) {
    if (!input.down) {
        heldKeys.erase(input.key);
        return;
    }
    const bool repeat = !heldKeys.insert(input.key).second;
    const KeyEvent event{input.key, repeat, heldKeys.contains(Key::LeftShift) || heldKeys.contains(Key::RightShift),
                         heldKeys.contains(Key::LeftControl) || heldKeys.contains(Key::RightControl)};
    if (event.key == Key::Tab)
        return SelectNext(event.shift);

    DeselectIfCovered();
    const auto isTakenBy = [&event](SceneObject& object) {
        bool taken = false;
        ForEachRunning<IKeyHandler>(object, [&](IKeyHandler& handler) { taken = taken || handler.OnKey(event); });
        return taken;
    };
    const auto isTakenFrom = [&](Ref<SceneObject> object) {
        while (object && !isTakenBy(*object))
            object = object->Parent();
        return bool(object);
    };
    const Ref<SceneObject> middle = HitAt(Screen::Size() / 2.0f);
    const auto way = directions.find(event.key);
    const auto isTakenInTheMiddle = [&] {
        const bool taken = isTakenFrom(middle);
        scrolledByArrow = scrolledByArrow || (taken && way != directions.end());
        return taken;
    };
    if (selected && isTakenBy(selected->Object()))
        return;
    // After one arrow has scrolled a text, the other scrolls back. A held arrow stops at the end.
    if ((!selected || scrolledByArrow) && HoldsOnlyText(middle)
        && (isTakenInTheMiddle() || (scrolledByArrow && event.repeat)))
        return;
    if (way != directions.end() && SelectTowards(way->second))
        return;
    if (!selected || !isTakenFrom(selected->Object().Parent()))
        isTakenInTheMiddle();
}

void EventSystem::Handle(const TextInput& input) {
    DeselectIfCovered();
    if (selected)
        Tell(&selected->Object(), &ITextHandler::OnText, input.text);
}

void EventSystem::DeselectIfCovered() {
    if (selected && !IsWithinReach(*selected))
        Select(nullptr);
}

Ref<Control> EventSystem::LastWithinReach() const {
    const auto last = std::ranges::find_if(visited.rbegin(), visited.rend(), [](const Ref<Control>& control) {
        return control && IsWithinReach(*control);
    });
    return last == visited.rend() ? nullptr : *last;
}

void EventSystem::SelectNext(bool backwards) {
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
    SelectByKey(next == controls.end() ? nullptr : *next);
    selectedByTab = selectedByKey;
}

bool EventSystem::SelectTowards(Vector2 direction) {
    const Ref<Control> last = LastWithinReach();
    const Rect from = last ? PlaceOf(*last) : Rect();
    Ref<ScrollView> list = last ? last->Object().GetComponentInParents<ScrollView>() : nullptr;
    if (list && !list->HasStep(direction))
        list = nullptr; // the way leads out of it
    Ref<Control> nearest;
    float least = std::numeric_limits<float>::max();
    for (const Ref<Control>& control : Scene::FindComponents<Control>()) {
        // A player whose fingers still steer a game must not choose anything in what has just appeared.
        if (control == last || control->tabStop == TabStop::None || !control->IsUsable()
            || (!last && Time::UnscaledNow() - control->enabledAt < settlingSeconds)
            || (list && !control->Object().IsInside(list->Object())))
            continue;
        const float distance =
            last ? DistanceTowards(direction, from, PlaceOf(*control)) : float(control->tabStop != TabStop::First);
        if (distance < least && IsWithinReach(*control)) {
            nearest = control;
            least = distance;
        }
    }
    if (nearest)
        SelectByKey(nearest);
    return bool(nearest);
}

void EventSystem::SelectByKey(const Ref<Control>& control) {
    Select(control);
    if (!selected)
        return;
    selectedByKey = true;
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
