// A control that is clicked:  <Button onClick="#Slider.AddValue(1)"/>
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

class Button : public Control {
public:
    /// Raised after the onClick call of the template. Clearing the event doesn't remove that call.
    Event<> OnClick;

    static void Fields(FieldList& f);

    /// A button that waits for an answer takes no clicks.
    bool Waiting() const { return waiting; }
    void SetWaiting(bool value);

protected:
    void Use() override;
    bool IsIn(ControlState state) const override;

private:
    Call onClick;
    bool waiting = false;
};

} // namespace Quarrow::Runtime
