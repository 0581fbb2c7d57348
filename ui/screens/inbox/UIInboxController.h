// The screen with the messages that the player has received.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIInboxView : public UIView {
public:
    Event<> OnClickBack;

    static void Fields(FieldList& f);

private:
    void Initialize() override;

    Ref<Button> backButton;
};

class UIInboxController : public UIController<UIInboxView> {
    void OnShowEnd() override;
};

} // namespace Quarrow::Vexa
