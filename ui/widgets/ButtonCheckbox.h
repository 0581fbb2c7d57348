// A box with a tick. A button turns it by the operation Toggle:
//
//     <Object name="Box"> <Button onClick="#.Toggle"/> <ButtonCheckbox tickIcon="#Tick"/> <Object name="Tick"/> ...
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class ButtonCheckbox : public Component {
public:
    /// The tick follows a change of this only at RefreshCheckTick.
    bool isChecked = false;

    /// Template fields: tickIcon, isChecked. Operations: Toggle, SetCheckbox(bool)
    static void Fields(FieldList& f);

    void Setup(bool boxIsChecked) { SetCheckbox(boxIsChecked); }
    void SetCheckbox(bool enableTick);
    /// Returns the new value.
    bool Toggle();
    void RefreshCheckTick() { tickIcon->SetActive(isChecked); }

private:
    Ref<SceneObject> tickIcon;
};

} // namespace Quarrow::Vexa
