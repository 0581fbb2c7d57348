/*
 * Shows a score and a rank through the template's formats, plays the victory music when the popup
 * starts to show, and passes the done button's click on to the model's callback once it has been
 * shown. The numbers come from whoever calls ShowScore and ShowRank; the controller handles the
 * music and the button.
 */
#include "ui/screens/battle/UIVantorVictoryPopupController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

const Registered<UIVantorVictoryPopupView> registeredUIVantorVictoryPopupView;

void UIVantorVictoryPopupView::Fields(FieldList& f) {
    using View = UIVantorVictoryPopupView;
    f("scoreLabel", &View::scoreLabel)("rankLabel", &View::rankLabel)("doneButton", &View::doneButton);
    f("scoreFormat", &View::scoreFormat)("rankFormat", &View::rankFormat);
}

void UIVantorVictoryPopupView::ShowScore(int score) {
    scoreLabel->SetContent(Format(scoreFormat, score));
}

void UIVantorVictoryPopupView::ShowRank(int rank) {
    rankLabel->SetContent(Format(rankFormat, rank));
}

void UIVantorVictoryPopupController::OnShowStart() {
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmVictory, true, 1, true);
}

void UIVantorVictoryPopupController::OnShowEnd() {
    Listen(View()->OnClickDone, [this] { RunAndClose(Model()->OnClickDone); });
}

} // namespace Quarrow::Vexa
