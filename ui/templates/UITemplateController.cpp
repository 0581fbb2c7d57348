/*
 * Leads the back button of the templated screen to the home screen, by way of the view's
 * OnClickBack event.
 */
#include "ui/templates/UITemplateController.h"

#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UITemplateView> registeredUITemplateView;

void UITemplateView::Fields(FieldList& f) {
    f("backButton", &UITemplateView::backButton);
}

void UITemplateController::OnShowEnd() {
    Listen(View()->OnClickBack, ShowHomeScreen);
}

} // namespace Quarrow::Vexa
