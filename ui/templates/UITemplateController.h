// A screen for templated views. Nothing in the game opens it yet. Whoever does puts the views on its object "Content".
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UITemplateView : public UIView {
public:
    Event<> OnClickBack;

    static void Fields(FieldList& f);

private:
    void Initialize() override { Relay(backButton, OnClickBack); }

    Ref<Button> backButton;
};

class UITemplateController : public UIController<UITemplateView>, public IScreenController {
    void OnShowEnd() override;
};

} // namespace Quarrow::Vexa
