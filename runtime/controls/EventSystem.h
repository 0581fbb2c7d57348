// Turns the frame's input into the events of Handlers.h, before any update, and keeps the selected element.
//
// A press on a Control or a ScrollView belongs to it alone: Input never shows it to the game, even if the control is
// gone before the press ends. Tab moves the selection through the controls that a finger could reach, and shows the
// template "kit/FocusRing" on the selected one. The arrow keys lead to the next control in their direction, unless the
// selected one uses them itself; where there is none, they scroll. Enter presses the control, and so does Space if Tab
// has led there: whoever plays with the arrows and Space may not have noticed yet that the game is over.
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/controls/PointerTrack.h"
#include "runtime/core/Service.h"

#include <set>

namespace Quarrow::Runtime {

class EventSystem : public Service<EventSystem> {
public:
    /// Raised with the name of the sound when the player has used a control that has one. The game plays it. It comes
    /// after what the control does, which may stop all sounds.
    Event<const std::string&> OnSound;

    /// The control that was last pressed, until anything else is, or until it is hidden, destroyed or no longer usable.
    static Ref<Control> Selected() { return Current().selected; }
    /// If the control isn't usable, nothing is selected.
    static void Select(Ref<Control> control);

    void Step();

private:
    friend class Control;

    bool IsPressing(const Control& control) const;
    /// Ends the presses on the control, and deselects it.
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
    /// Called before keys and text are handled, so that they don't reach a control under a popup.
    void DeselectIfCovered();
    /// The control from which a key goes on, or null.
    Ref<Control> LastWithinReach() const;
    void SelectNext(bool backwards);
    /// Returns whether there was a control in this direction.
    bool SelectTowards(Vector2 direction);
    void SelectByKey(const Ref<Control>& control);

    std::vector<PointerTrack> tracks; // only input changes this list, never a handler
    Ref<Control> selected;
    /// The controls that were selected and haven't been hidden since, the last one at the end. Keys go on from the last
    /// that is within reach, and so return to its place when a popup has closed.
    std::vector<Ref<Control>> visited;
    Ref<SceneObject> focusRing;
    std::set<Key> heldKeys; // as of the report in progress, not of the whole frame
    bool selectedByKey = false, selectedByTab = false, scrolledByArrow = false;
};

} // namespace Quarrow::Runtime
