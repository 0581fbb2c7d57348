// Turns the frame's input into the events of Handlers.h, before any update, and keeps the selected element.
//
// A press on a Control or a ScrollView is theirs alone, whatever becomes of them: Input doesn't show it to anybody.
// Tab leads through the controls that a finger could reach, and puts the template "kit/FocusRing" on the one it is at.
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/controls/PointerTrack.h"
#include "runtime/core/Service.h"

#include <set>

namespace Quarrow::Runtime {

class EventSystem : public Service<EventSystem> {
public:
    /// The player is using a control that has a sound. It is for the game to play it.
    Event<const std::string&> OnSound;

    /// The control that was last pressed, until anything else is, or until it is hidden, destroyed or no longer usable.
    static Ref<Control> Selected() { return Current().selected; }
    /// One that isn't usable counts as none.
    static void Select(Ref<Control> control);

    void Step();

private:
    friend class Control;

    bool IsPressing(const Control& control) const;
    /// Ends its presses and its time as the selected element.
    void LetGoOf(Control& control);

    void Handle(const PointerInput& input);
    void Handle(const WheelInput& input);
    void Handle(const KeyInput& input);
    void Handle(const TextInput& input);
    void Press(const PointerInput& input);
    void PressDown(PointerTrack& track, const Ref<SceneObject>& object);
    void Move(PointerTrack& track, Vector2 position);
    void BeginDrag(PointerTrack& track);
    void Lift(PointerTrack& track, Vector2 position);
    void Release(PointerTrack& track);
    void EndPress(PointerTrack& track);
    /// Keys don't reach what lies under a popup.
    void DeselectIfCovered();
    void SelectNext(bool backwards);
    void ShowKeyboardPlace(Control& control);

    std::vector<PointerTrack> tracks; // only input changes this list, never a handler
    Ref<Control> selected;
    Ref<Control> lastSelected; // from where Tab goes on
    Ref<SceneObject> focusRing;
    std::set<Key> heldKeys; // as of the report at hand, not of the whole frame
    bool selectedByKey = false;
};

} // namespace Quarrow::Runtime
