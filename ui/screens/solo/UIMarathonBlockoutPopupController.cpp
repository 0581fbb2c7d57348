/*
 * Shows the score at the end of a solo game and passes the player's click on to a callback. The
 * model carries the score and the callback, the controller copies the score to the view when the
 * popup starts to show, and the view leaves out labels that its template doesn't have. The
 * controller doesn't close the popup itself.
 */
#include "ui/screens/solo/UIMarathonBlockoutPopupController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/format/Format.h"
#include "ui/widgets/CountUp.h"

namespace Quarrow::Vexa {

const Registered<UIMarathonBlockoutPopupView> registeredUIMarathonBlockoutPopupView;

UIMarathonBlockoutModel::UIMarathonBlockoutModel(std::string id, int score, Callback onClickDone)
    : UIModel(std::move(id), false), OnClickDone(std::move(onClickDone)), Score(score) {}

void UIMarathonBlockoutPopupView::Fields(FieldList& f) {
    using View = UIMarathonBlockoutPopupView;
    f("scoreText", &View::scoreText)("rankText", &View::rankText)("doneButton", &View::doneButton);
    f("playAgainButton", &View::playAgainButton);
    f("scoreFormat", &View::scoreFormat)("rankFormat", &View::rankFormat);
}

void UIMarathonBlockoutPopupView::Initialize() {
    Relay(playAgainButton, OnClickPlayAgain);
    Relay(doneButton, OnClickDone);
}

void UIMarathonBlockoutPopupView::ShowScore(int score) {
    // The lambda has its own copy of the format, so counting doesn't depend on the view's field.
    if (scoreText)
        CountUp::Show(scoreText, score, [format = scoreFormat](std::int64_t number) { return Format(format, number); });
}

void UIMarathonBlockoutPopupView::ShowRank(int rank) {
    if (!rankText)
        return;
    // The text is set before the label appears, so that an earlier rank is never seen.
    rankText->SetContent(Format(rankFormat, rank));
    rankText->Object().SetActive(true);
}

void UIMarathonBlockoutPopupView::HideRank() {
    if (rankText)
        rankText->Object().SetActive(false);
}

void UIMarathonBlockoutPopupController::OnShowStart() {
    ShowInfo();
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmBlockout, true, 1, true);
}

void UIMarathonBlockoutPopupController::OnShowEnd() {
    // Listening starts when the popup is fully shown, so a press during its entrance doesn't run
    // the callback.
    Listen(View()->OnClickDone, &UIMarathonBlockoutPopupController::OnClickDone);
}

void UIMarathonBlockoutPopupController::ShowInfo() {
    View()->ShowScore(Model()->Score);
    View()->HideRank();
}

void UIMarathonBlockoutPopupController::OnClickDone() {
    // Calling an empty std::function would throw, so a model without a callback makes the button
    // do nothing.
    if (Model()->OnClickDone)
        Model()->OnClickDone(this);
}

} // namespace Quarrow::Vexa
