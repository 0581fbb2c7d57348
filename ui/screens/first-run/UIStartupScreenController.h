// A title screen with a single button, which opens the home screen. Its asset id is "UIStartupScreenView".
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIStartupScreenView : public UIView {
public:
    Event<> OnChangeScreenClicked;

    static void Fields(FieldList& f);

private:
    void Initialize() override;

    Ref<Button> changeScreenButton;
};

class UIStartupScreenController : public UIController<UIStartupScreenView> {
    void OnShowEnd() override;
};

} // namespace Quarrow::Vexa
