/*
 * Turns input reports into calls to handlers and pressed states of controls. A left press adds a
 * PointerTrack, which remembers what the press has hit until the pointer is lifted or its press
 * ends otherwise. In between, Move may turn the press into a drag, which rules out a click. Wheel
 * input goes straight to what lies under it, keys and text to the selection. After the reports,
 * Step notes the positions from which Lift gets its velocity.
 */
#include "runtime/controls/EventSystem.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/controls/Targets.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

/// How far a press moves before it is a drag, in canvas units.
constexpr float dragThreshold = 7;
/// How soon after a click, and how close to it in canvas units, the next press belongs to the same double click.
constexpr double doubleClickSeconds = 0.3;
constexpr float doubleClickReach = 20;

Ref<Control> ControlOf(const Ref<SceneObject>& object) {
    const Ref<SceneObject> target = TargetFor<Control>(object);
    return target ? FirstRunning<Control>(*target) : nullptr;
}

float PixelsPerUnit(const SceneObject& object) {
    const Ref<Canvas> canvas = Canvas::Of(object);
    return canvas ? canvas->ScaleFactor() : 1;
}

} // namespace

void EventSystem::Step() {
    for (const InputReport& report : Input::Current().Reports())
        Guarded("an interface event", [&] { std::visit([this](const auto& input) { Handle(input); }, report); });
    for (PointerTrack& track : tracks)
        track.trail.Note(Time::UnscaledNow(), track.event.position);
}

bool EventSystem::IsPressing(const Control& control) const {
    return std::ranges::any_of(
        tracks, [&](const PointerTrack& track) { return track.control.Get() == &control && track.overControl; });
}

void EventSystem::LetGoOf(Control& control) {
    // Only the pressed look and the click are given up. The drag and up targets stay, so a drag
    // goes on and still gets its end.
    for (PointerTrack& track : tracks)
        if (track.control.Get() == &control) {
            track.control = nullptr;
            track.clickTarget = nullptr;
        }
    selection.LetGoOf(control);
}

void EventSystem::Handle(const PointerInput& input) {
    if (input.button != MouseButton::Left)
        return;
    if (input.kind == PointerInput::Kind::Down)
        return Press(input);

    // A pointer has no track if its press was turned away in Press. Its moves and its release are
    // then ignored.
    const auto track = std::ranges::find(tracks, input.pointer, [](const PointerTrack& t) { return t.event.pointer; });
    if (track == tracks.end())
        return;
    if (input.kind == PointerInput::Kind::Move)
        return Move(*track, input.position);
    // The track leaves the list before any handler runs, so IsPressing no longer counts this press
    // when the control shows its states.
    PointerTrack ended = std::move(*track);
    tracks.erase(track);
    if (input.kind == PointerInput::Kind::Up)
        Lift(ended, input.position);
    else
        Release(ended);
}

void EventSystem::Press(const PointerInput& input) {
    const Ref<SceneObject> hit = HitAt(input.position);
    if (IsMeantForWhatIsGone(input.position))
        return Input::Current().Claim(input.pointer);
    Ref<SceneObject> dragTarget = TargetFor<IDragHandler>(hit);
    // An object is dragged by one pointer at a time. A second finger on it can still press and
    // click, but not drag.
    if (std::ranges::count(tracks, dragTarget, &PointerTrack::dragTarget) > 0)
        dragTarget = nullptr;
    if (ControlOf(hit) || TargetFor<ScrollView>(hit))
        Input::Current().Claim(input.pointer);

    PointerTrack& track = tracks.emplace_back();
    track.event.pointer = input.pointer;
    track.event.position = track.event.pressPosition = input.position;
    track.dragTarget = dragTarget;
    // This call must come first, since dragsAtOnce and catches are read from the event right after
    // it.
    Tell(dragTarget, &IPotentialDragHandler::OnPotentialDrag, track.event);
    if (dragTarget && !track.event.dragsAtOnce)
        track.dragThreshold = dragThreshold * PixelsPerUnit(*dragTarget);
    PressDown(track, track.event.catches ? dragTarget : hit);
}

bool EventSystem::IsMeantForWhatIsGone(Vector2 position) const {
    if (Time::UnscaledNow() - lastClick.time > doubleClickSeconds
        || glm::distance(position, lastClick.position) > lastClick.reach)
        return false;
    // The place of the first click is tested again, not that of the new press, because the
    // question is what stands there now.
    const Ref<SceneObject> target = TargetFor<IPointerClickHandler>(HitAt(lastClick.position));
    return !target || target->Name() != lastClick.target;
}

void EventSystem::PressDown(PointerTrack& track, const Ref<SceneObject>& object) {
    const Ref<Control> control = ControlOf(object);
    Select(control);
    track.upTarget = TargetFor<IPointerUpHandler>(object);
    // A press that is caught, or that hits an unusable control, can't become a click or show as
    // pressed. The up and down handlers still hear of it.
    if (!track.event.catches && (!control || control->IsUsable())) {
        track.clickTarget = TargetFor<IPointerClickHandler>(object);
        track.control = control;
    }
    // The track must already name the control here, because ShowStates asks IsPressing, which
    // searches the tracks.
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
        // Sliding off ends the pressed look and sliding back restores it. The click isn't lost, as
        // only the place of release decides.
        const bool over = ControlOf(HitAt(position)) == control;
        if (std::exchange(track.overControl, over) != over)
            control->ShowStates();
    }
}

void EventSystem::BeginDrag(PointerTrack& track) {
    track.dragging = true;
    track.clickTarget = nullptr;
    track.event.delta = track.event.position - track.event.pressPosition;
    // If one object takes both the drag and the release, it stays pressed until the pointer is
    // lifted. Otherwise the press ends now.
    if (track.upTarget != track.dragTarget)
        EndPress(track);
    Tell(track.dragTarget, &IBeginDragHandler::OnBeginDrag, track.event);
}

void EventSystem::Lift(PointerTrack& track, Vector2 position) {
    // The last stretch counts as a move, and may even begin a drag, which clears the click target.
    Move(track, position);
    track.trail.Note(Time::UnscaledNow(), position);
    track.event.velocity = track.trail.Velocity();
    Release(track);
    // A click needs the release to hit the same click handler as the press. It comes after the up
    // event and the end of a drag.
    if (!track.clickTarget || track.clickTarget != TargetFor<IPointerClickHandler>(HitAt(position)))
        return;
    // This is noted before the handler runs, because the click may remove the target whose name
    // and canvas are read here. At a scale factor of 2, the reach is 40 pixels.
    lastClick = {track.clickTarget->Name(), position, doubleClickReach * PixelsPerUnit(*track.clickTarget),
                 Time::UnscaledNow()};
    Tell(track.clickTarget, &IPointerClickHandler::OnPointerClick, track.event);
}

void EventSystem::Release(PointerTrack& track) {
    track.event.delta = {};
    EndPress(track);
    if (track.dragging)
        Tell(track.dragTarget, &IEndDragHandler::OnEndDrag, track.event);
}

void EventSystem::EndPress(PointerTrack& track) {
    // Both targets are cleared as they are used, so when a drag has already ended the press,
    // Release doesn't tell them again.
    if (const Ref<Control> control = std::exchange(track.control, nullptr))
        control->ShowStates();
    Tell(std::exchange(track.upTarget, nullptr), &IPointerUpHandler::OnPointerUp, track.event);
}

void EventSystem::Handle(const WheelInput& input) {
    Tell(TargetFor<IWheelHandler>(HitAt(input.position)), &IWheelHandler::OnWheel, input);
}

} // namespace Quarrow::Runtime
