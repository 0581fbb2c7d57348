/*
 * Fills the title and the message through bounded labels, so an empty text without a fallback
 * hides its label.
 */
#include "app/views/popups/MessagePopup.h"

namespace Quarrow::Vexa {

void MessagePopupView::Fields(FieldList& f) {
    f("titleLabel", &MessagePopupView::titleLabel)("messageLabel", &MessagePopupView::messageLabel);
    f("button", &MessagePopupView::button);
}

void MessagePopupView::Setup(std::string_view title, std::string_view message) {
    titleLabel->Show(title);
    messageLabel->Show(message);
}

} // namespace Quarrow::Vexa
