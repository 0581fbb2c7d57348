// A control that is on or not, as its Looks show, and groups of which at most one is on:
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
    /// By the player or by code. In a group, the one that goes off tells so first.
    Event<bool> OnValueChanged;

    static void Fields(FieldList& f);

    bool IsOn() const { return on; }
    void SetOn(bool value) { Set(value, true); }
    /// No toggle of its group raises an event either.
    void SetOnSilently(bool value) { Set(value, false); }

    Ref<ToggleGroup> Group() const { return group; }
    /// One that is on switches the group's other one off.
    void SetGroup(Ref<ToggleGroup> value);

protected:
    void Use() override;
    bool IsIn(ControlState state) const override;
    void OnEnable() override;

private:
    void Set(bool value, bool notify);
    void TakeOverGroup(bool notify);
    void LeaveGroupDark();

    Ref<ToggleGroup> group;
    Call onValueChanged;
    bool on = false;
};

/// Pressing the lit toggle does nothing. Code may switch it off, and then none is on.
class ToggleGroup final : public Component {
public:
    /// Slides under the lit toggle, as in a row of tabs.
    Ref<SlidingPlate> plate;

    static void Fields(FieldList& f);

    Ref<Toggle> Lit() const { return lit; }

private:
    friend class Toggle;
    void Light(Ref<Toggle> toggle);

    Ref<Toggle> lit;
};

} // namespace Quarrow::Runtime
