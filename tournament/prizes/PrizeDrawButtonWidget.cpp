/*
 * Shows a prize total on a button and passes its presses on as an event.
 */
#include "tournament/prizes/PrizeDrawButtonWidget.h"

#include "runtime/scene/FieldList.h"
#include "tournament/prizes/PrizeMoney.h"

namespace Quarrow::Vexa {

const Registered<PrizeDrawButtonWidget> registeredPrizeDrawButtonWidget;

void PrizeDrawButtonWidget::Fields(FieldList& f) {
    f("button", &PrizeDrawButtonWidget::button)("text", &PrizeDrawButtonWidget::text);
}

void PrizeDrawButtonWidget::Setup(const PrizeDrawBag& prizes) {
    // The wrapper is made once, while the label still has its authored text; afterwards the label
    // holds an amount.
    if (!formattedText.TMPText())
        formattedText = FormattedTMPText(text);
    ShowTotalPrizeMoney(prizes, formattedText);
}

void PrizeDrawButtonWidget::SubscribeEvents() {
    // Removing first keeps a repeated call from raising the event twice for each press.
    UnsubscribeEvents();
    button->OnClick.Add(this, &PrizeDrawButtonWidget::PressHandler);
}

void PrizeDrawButtonWidget::UnsubscribeEvents() {
    button->OnClick.Remove(this, &PrizeDrawButtonWidget::PressHandler);
}

} // namespace Quarrow::Vexa
