// A view with a single label, which tells what the player is waiting for, or for how long.
#pragma once

#include "app/views/UIView.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UICountdownView : public UIView {
public:
    static void Fields(FieldList& f);

    void SetMainLabel(std::string_view text) { waitingLabel->SetContent(text); }
    void SetCooldownLabel(int seconds);

private:
    void Initialize() override {}

    Ref<Text> waitingLabel;
    std::string cooldownLabelFormat = "{0}";
};

} // namespace Quarrow::Vexa
