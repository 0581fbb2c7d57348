// A button that shows what a tournament's prizes are worth together, and leads to the list of them.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class PrizeDrawBag;

/// The authored text of the label has {0} for the amount.
class PrizeDrawButtonWidget : public Component {
public:
    Event<> OnPrizeDrawButtonPressed;

    static void Fields(FieldList& f);

    void Setup(const PrizeDrawBag& prizes);
    /// Presses are heard from now on.
    void SubscribeEvents();
    void UnsubscribeEvents();

private:
    void PressHandler() { OnPrizeDrawButtonPressed(); }

    Ref<Button> button;
    Ref<Text> text;
    FormattedTMPText formattedText; // made at first use
};

} // namespace Quarrow::Vexa
