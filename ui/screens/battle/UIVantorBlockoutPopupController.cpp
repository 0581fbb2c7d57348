/*
 * Runs the popup that ends a battle, from the music to the player's results. When the show starts,
 * the controller picks the music by the session's verdict, resets the view and starts the loading
 * transition. The result is then taken from the session, or awaited through its event, and both
 * ways lead to the same ShowSessionResult. The view turns numbers into text with formats that
 * Initialize reads from the labels, so Initialize has to come before anything is shown.
 */
#include "ui/screens/battle/UIVantorBlockoutPopupController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/controls/Button.h"
#include "runtime/motion/Animator.h"
#include "ui/widgets/AvatarWidget.h"
#include "ui/widgets/CountUp.h"
#include "ui/widgets/LoadingWidgetController.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIVantorBlockoutPopupView> registeredUIVantorBlockoutPopupView;

constexpr std::string_view ExitTrigger = "Exit";

// A label that the template leaves out gives an empty FormattedTMPText, which ShowNumber
// recognises by its missing TMPText.
FormattedTMPText FormatOf(const Ref<Text>& label) {
    return label ? FormattedTMPText(label) : FormattedTMPText();
}

// The number is formatted on its own first, and the outcome then fills the label's own format. The
// callback holds a copy of the text, because a CountUp may call it after this function has
// returned.
void ShowNumber(const FormattedTMPText& text, std::int64_t number) {
    if (text.TMPText())
        CountUp::Show(text.TMPText(), number,
                      [text](std::int64_t value) { return text.GetText(Format("{0:N0}", value)); });
}

} // namespace

UIVantorBlockoutModel::UIVantorBlockoutModel(std::string id, Action onClickDone)
    : UIModel(std::move(id), false), OnClickDone(std::move(onClickDone)) {}

// The view

void UIVantorBlockoutPopupView::Fields(FieldList& f) {
    using View = UIVantorBlockoutPopupView;
    f("transitionAnimator", &View::transitionAnimator)("sessionPositionText", &View::sessionPositionText);
    f("outlastedText", &View::outlastedText);
    f("leaderboardPointsText", &View::leaderboardPointsText)("regionText", &View::regionText);
    f("textWithoutRegion", &View::textWithoutRegion)("leaderboardPositionText", &View::leaderboardPositionText);
    f("avatarWidget", &View::avatarWidget)("doneButton", &View::doneButton);
    f("loadingWidgetController", &View::loadingWidgetController);
}

void UIVantorBlockoutPopupView::Initialize() {
    Relay(doneButton, OnClickDone);
    // The labels still hold the template's text here. Read any later, after a number has been
    // shown, they would give that number instead of the format.
    sessionPositionFormmatedText = FormatOf(sessionPositionText);
    outlastedFormattedText = FormatOf(outlastedText);
    leaderboardPointsFormmatedText = FormatOf(leaderboardPointsText);
    leaderboardRegionFormattedText = FormatOf(regionText);
    leaderboardPositionFormmatedText = FormatOf(leaderboardPositionText);
}

// The zeros are placeholders until a result comes. ShowOutlasted(0, 0) empties its label, and
// ShowLeaderboardPosition already names the region, which comes from the profile and needs no
// result.
void UIVantorBlockoutPopupView::ClearSessionResult() {
    ShowSessionPosition(0);
    ShowOutlasted(0, 0);
    ShowLeaderboardPoints(0);
    ShowLeaderboardPosition(0);
}

void UIVantorBlockoutPopupView::PlayLoadingResultsTransitionIn() {
    avatarWidget->ShowPlayerAvatar(*ProfileManager::Player(), true);
    // The same configured delay applies whether the battle was won or lost.
    loadingWidgetController->ShowWidget(float(ConfigManager::Active().settings->zentideWinnerLoadingDelay));
}

void UIVantorBlockoutPopupView::PlayLoadingResultsTransitionOut() {
    loadingWidgetController->HideWidget(0);
    transitionAnimator->SetTrigger(ExitTrigger);
}

// The number of outlasted players isn't part of this; the controller passes it to ShowOutlasted
// separately.
void UIVantorBlockoutPopupView::ShowSessionResult(std::int64_t sessionPosition, std::int64_t leaderboardPoints,
                                                  std::int64_t leaderboardPosition) {
    PlayLoadingResultsTransitionOut();
    ShowSessionPosition(sessionPosition);
    ShowLeaderboardPoints(leaderboardPoints);
    ShowLeaderboardPosition(leaderboardPosition);
}

void UIVantorBlockoutPopupView::ShowSessionPosition(std::int64_t sessionPosition) {
    ShowNumber(sessionPositionFormmatedText, sessionPosition);
}

void UIVantorBlockoutPopupView::ShowOutlasted(std::int64_t outlasted, std::int64_t others) {
    if (outlastedText)
        outlastedText->SetContent(outlasted > 0 ? outlastedFormattedText.GetText(outlasted, others) : "");
}

void UIVantorBlockoutPopupView::ShowLeaderboardPoints(std::int64_t leaderboardPoints) {
    ShowNumber(leaderboardPointsFormmatedText, leaderboardPoints);
}

void UIVantorBlockoutPopupView::ShowLeaderboardPosition(std::int64_t leaderboardPosition) {
    if (regionText)
        ShowRegion();
    ShowNumber(leaderboardPositionFormmatedText, leaderboardPosition);
}

// The region's name goes through the label's format, whereas textWithoutRegion replaces the whole
// text. A profile without info and one with an empty region name are treated alike. The caller
// must have checked regionText, which the second branch uses directly.
void UIVantorBlockoutPopupView::ShowRegion() const {
    const std::optional<Profile::ZentideInfo>& info = ProfileManager::Player()->zentideInfo;
    if (info && !info->regionLabel.empty())
        leaderboardRegionFormattedText.SetText(info->regionLabel);
    else
        regionText->SetContent(textWithoutRegion);
}

// The controller

void UIVantorBlockoutPopupController::OnShowStart() {
    // The cast gives null both without a session and for a session of another kind. Such a match
    // counts as not won and gets the blockout music.
    session = std::dynamic_pointer_cast<VantorSession>(App().MultiplayerManager()->MultiplayerSession());
    const bool isWon = session && session->Verdict() == VantorStatus::VantorYouWin;
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(isWon ? audio.Constants().bgmVictory : audio.Constants().bgmBlockout, true, 1, true);
    // Comes before the result is looked up, since a result that is already there is shown within
    // this same call and would otherwise be overwritten with zeros.
    View()->ClearSessionResult();
    View()->PlayLoadingResultsTransitionIn();
    if (!session)
        return;
    // The result may have arrived before the popup opened, so the stored one is tried first and
    // the event is listened to just when there is none.
    if (const std::optional<VantorSession::Result>& result = session->VantorSessionResult())
        ShowSessionResult(*result);
    else
        Listen(session->OnVantorSessionResultReceived, &UIVantorBlockoutPopupController::ShowSessionResult);
}

// The done button is connected apart from the result, so it works while the result is still
// awaited.
void UIVantorBlockoutPopupController::OnShowEnd() {
    Listen(View()->OnClickDone, [this] { RunAndClose(Model()->OnClickDone); });
}

/// The server counts places from 0.
void UIVantorBlockoutPopupController::ShowSessionResult(const VantorSession::Result& result) {
    // The places are widened to 64 bits before 1 is added, so the sum can't overflow a narrower
    // type.
    View()->ShowSessionResult(std::int64_t(result.sessionRank) + 1, result.leaderboardPoints,
                              std::int64_t(result.leaderboardPosition) + 1);
    // The player is not one of the others. With 20 players at the start and a sessionRank of 3,
    // the place shown is 4 and the player has outlasted 16 of 19. The last place, rank 19, gives
    // 0, which leaves the label empty. The session can't be null here, as OnShowStart returns
    // early without one.
    const std::int64_t others = session->PlayersAtStart() - 1;
    View()->ShowOutlasted(others - result.sessionRank, others);
}

} // namespace Quarrow::Vexa
