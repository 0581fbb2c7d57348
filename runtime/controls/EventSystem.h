// Turns the frame's input into the events of Handlers.h, before any update. The keys and text go through the Selection.
//
// A press on a Control or a ScrollView belongs to it alone: Input never shows it to the game, even if the control is
// gone before the press ends. The second press of a double click also belongs to what the first one has clicked: if
// that is gone, nothing in its place hears of it but an object of the same name, such as the next screen's Back button.
#pragma once

#include "runtime/controls/PointerTrack.h"
#include "runtime/controls/Selection.h"
#include "runtime/core/Service.h"

namespace Quarrow::Runtime {

class EventSystem : public Service<EventSystem> {
public:
    /// Raised with the name of the sound when the player has used a control that has one. The game plays it. It comes
    /// after what the control does, which may stop all sounds.
    Event<const std::string&> OnSound;

    /// The control that was last pressed, until anything else is, or until it is hidden, destroyed or no longer usable.
    static Ref<Control> Selected() { return Current().selection.Selected(); }
    /// If the control isn't usable, nothing is selected.
    static void Select(Ref<Control> control) { Current().selection.Select(std::move(control)); }

    void Step();

private:
    friend class Control;

    /// What a finger or the mouse has clicked last.
    struct Click {
        std::string target;
        Vector2 position;
        float reach = 0; // in pixels
        double time = 0;
    };

    bool IsPressing(const Control& control) const;
    /// Ends the presses on the control, and deselects it.
    void LetGoOf(Control& control);

    void Handle(const PointerInput& input);
    void Handle(const WheelInput& input);
    void Handle(const KeyInput& input) { selection.Handle(input); }
    void Handle(const TextInput& input) { selection.Handle(input); }
    void Press(const PointerInput& input);
    /// Whether a press there is the second of a double click, and something else has taken the place of what the first
    /// one has clicked.
    bool IsMeantForWhatIsGone(Vector2 position) const;
    void PressDown(PointerTrack& track, const Ref<SceneObject>& object);
    void Move(PointerTrack& track, Vector2 position);
    void BeginDrag(PointerTrack& track);
    void Lift(PointerTrack& track, Vector2 position);
    void Release(PointerTrack& track);
    void EndPress(PointerTrack& track);

    std::vector<PointerTrack> tracks; // only input changes this list, never a handler
    Click lastClick;
    Selection selection;
};

} // namespace Quarrow::Runtime
