// A control that is on or off, and groups of which at most one toggle is on:
//
//     <Toggle on="true" group="#Tabs" onValueChanged="#View.SetMusic"/>
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/controls/SlidingPlate.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

class ToggleGroup;

class Toggle : public Control {
public:
    /// Raised when the player or code switches the toggle. In a group, the toggle that goes off raises it first.
    Event<bool> OnValueChanged;

    static void Fields(FieldList& f);

    bool IsOn() const { return on; }
    void SetOn(bool value) { Set(value, true); }
    /// No toggle of its group raises an event either.
    void SetOnSilently(bool value) { Set(value, false); }

    Ref<ToggleGroup> Group() const { return group; }
    /// A toggle that is on switches off the one that was on in the new group.
    void SetGroup(Ref<ToggleGroup> value);

protected:
    void Use() override;
    bool IsIn(ControlState state) const override;
    bool TakesSpace() const override { return true; }
    void OnEnable() override;

private:
    void Set(bool value, bool notify);
    void TakeOverGroup(bool notify);
    void LeaveGroupDark();

    Ref<ToggleGroup> group;
    Call onValueChanged;
    bool on = false;
};

/// Pressing the toggle that is on does nothing. Code may switch it off, and then none is on.
class ToggleGroup final : public Component {
public:
    /// Slides under the toggle that is on, as in a row of tabs.
    Ref<SlidingPlate> plate;

    static void Fields(FieldList& f);

    /// The toggle that is on, or null.
    Ref<Toggle> Lit() const { return lit; }

private:
    friend class Toggle;
    void Light(Ref<Toggle> toggle);

    Ref<Toggle> lit;
};

} // namespace Quarrow::Runtime
