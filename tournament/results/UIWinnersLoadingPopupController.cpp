#include "tournament/results/UIWinnersLoadingPopupController.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "runtime/scene/FieldList.h"
#include "tournament/results/UIZentideEndGameVideoPopupController.h"

namespace Quarrow::Vexa {

const Registered<UIWinnersLoadingPopupView> registeredUIWinnersLoadingPopupView;

void UIWinnersLoadingPopupView::Fields(FieldList& f) {
    f("continueButton", &UIWinnersLoadingPopupView::continueButton);
}

void UIWinnersLoadingPopupController::OnShowEnd() {
    Listen(View()->OnClickContinue, [this] {
        Close();
        App().UIManager()->ShowPopup<UIZentideEndGameVideoPopupController>(ViewModelID::UIZentideEndGameVideoPopupView,
                                                                           UIZentideEndModel::VideoType::WinVideo);
    });
    OnTransitionInFinished();
}

} // namespace Quarrow::Vexa
