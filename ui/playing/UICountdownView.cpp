/*
 * Puts a number of seconds into the label's format and shows it; with the default format, 5 reads
 * "5".
 */
#include "ui/playing/UICountdownView.h"

#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

const Registered<UICountdownView> registeredUICountdownView;

void UICountdownView::Fields(FieldList& f) {
    f("waitingLabel", &UICountdownView::waitingLabel)("cooldownLabelFormat", &UICountdownView::cooldownLabelFormat);
}

void UICountdownView::SetCooldownLabel(int seconds) {
    SetMainLabel(Format(cooldownLabelFormat, seconds));
}

} // namespace Quarrow::Vexa
