// Keeps the selected control: Tab and the arrow keys lead on from it, and it is the first to get a key.
//
// Tab moves through the controls that a finger could reach. An arrow leads to the next control in its direction, unless
// the selected one uses the key itself; where there is none, it scrolls. Either shows the template "kit/FocusRing" on
// the control. Enter presses that control, and so does Space if it is a switch or Tab has led there: whoever plays with
// the arrows and Space may not have noticed yet that the game is over.
#pragma once

#include "runtime/controls/Control.h"

#include <set>

namespace Quarrow::Runtime {

/// Belongs to the EventSystem, through which everybody but the controls uses it.
class Selection {
public:
    const Ref<Control>& Selected() const { return selected; }
    void Select(Ref<Control> control);
    /// Whether the key presses the control as a click would.
    bool IsPressedBy(const KeyEvent& event, const Control& control) const;
    /// Called when the control can't be used any more.
    void LetGoOf(Control& control);

    void Handle(const KeyInput& input);
    void Handle(const TextInput& input);

private:
    /// How the control was selected: by Tab, by an arrow, or else by a finger or by code.
    enum class Way { Other, Arrow, Tab };

    void Offer(const KeyEvent& event);
    /// Whether Tab or an arrow selects something. A held key may have been meant for what was here before: it begins no
    /// selection, and leads on from none that began with it.
    bool LeadsOn(const KeyEvent& event) const { return !event.repeat || (selected && !pressHasBegun); }
    /// Called before keys and text are handled, so that they don't reach a control under a popup.
    void DeselectIfCovered();
    /// The control from which a key goes on, or null.
    Ref<Control> LastWithinReach() const;
    void SelectNext(bool backwards);
    /// Returns whether there was a control in this direction.
    bool SelectTowards(Vector2 direction);
    void SelectByKey(const Ref<Control>& control, Way way);

    Ref<Control> selected;
    /// The controls that were selected and haven't been hidden since, the last one at the end. Keys go on from the last
    /// that is within reach, and so return to its place when a popup has closed.
    std::vector<Ref<Control>> visited;
    Ref<SceneObject> focusRing;
    std::set<Key> heldKeys; // as of the report in progress, not of the whole frame
    Way selectedBy = Way::Other;
    bool scrolledByArrow = false; // since the last selection
    bool pressHasBegun = false;   // whether nothing was selected before the last press of a key
};

} // namespace Quarrow::Runtime
