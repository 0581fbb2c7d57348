/*
 * Ties each id in the struct to the name under which the template gives it. Every name is spelled
 * like its member, so renaming a member here means renaming it in the template as well.
 */
#include "app/media/AudioManagerConstants.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

// A new id needs a line here besides its declaration, or no template value can reach it.
void AudioManagerConstants::Fields(FieldList& f) {
    using Ids = AudioManagerConstants;
    // The values aren't checked against the clips here. A wrong one shows up only when it is
    // played: PlaySound logs an error, while PlayMusic silently does nothing.
    f("sfxTest", &Ids::sfxTest);
    f("bgmHomeScreen", &Ids::bgmHomeScreen);
    f("bgmBlockout", &Ids::bgmBlockout);
    f("bgmVictory", &Ids::bgmVictory);
    f("bgmVantor", &Ids::bgmVantor);
    f("zentideMatchStart", &Ids::zentideMatchStart);
    f("zentideReducePenalty", &Ids::zentideReducePenalty);
    f("zentideTimerPulse", &Ids::zentideTimerPulse);
    f("zentideStartFrenzyTime", &Ids::zentideStartFrenzyTime);
    f("zentideRoundBreakHighlight", &Ids::zentideRoundBreakHighlight);
    f("zentideRoundBreakCountdownReady", &Ids::zentideRoundBreakCountdownReady);
    f("zentideRoundBreakCountdownSet", &Ids::zentideRoundBreakCountdownSet);
    f("zentideRoundBreakCountdownGo", &Ids::zentideRoundBreakCountdownGo);
    f("zentideTrialCompleteSuccess", &Ids::zentideTrialCompleteSuccess);
    f("zentideTrialCompleteFail", &Ids::zentideTrialCompleteFail);
    f("zentideTrialCompleteWin", &Ids::zentideTrialCompleteWin);
    f("zentideTrialCompleteBlockOut", &Ids::zentideTrialCompleteBlockOut);
    f("zentidePrizeDrawNotification", &Ids::zentidePrizeDrawNotification);
    f("zentidePrizeDrawSummary", &Ids::zentidePrizeDrawSummary);
    f("zentideSummaryItemShowed", &Ids::zentideSummaryItemShowed);
    f("leaderboardItemShowed", &Ids::leaderboardItemShowed);
    f("leaderboardZentideWinnersItemShowed", &Ids::leaderboardZentideWinnersItemShowed);
}

} // namespace Quarrow::Vexa
