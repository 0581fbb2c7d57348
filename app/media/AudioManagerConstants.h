// The ids of the music and the sounds that the screens play, as the audio manager's template gives them.
#pragma once

#include "app/Names.h"

#include <string>

namespace Quarrow::Runtime {
class FieldList;
}

namespace Quarrow::Vexa {

/// Ids that begin with "bgm" are for PlayMusic, all others for PlaySound.
struct AudioManagerConstants {
    std::string sfxTest;
    std::string bgmHomeScreen, bgmBlockout, bgmVictory, bgmVantor;
    std::string zentideMatchStart, zentideReducePenalty, zentideTimerPulse, zentideStartFrenzyTime;
    std::string zentideRoundBreakHighlight;
    std::string zentideRoundBreakCountdownReady, zentideRoundBreakCountdownSet, zentideRoundBreakCountdownGo;
    std::string zentideTrialCompleteSuccess, zentideTrialCompleteFail;
    std::string zentideTrialCompleteWin, zentideTrialCompleteBlockOut;
    std::string zentidePrizeDrawNotification, zentidePrizeDrawSummary, zentideSummaryItemShowed;
    std::string leaderboardItemShowed, leaderboardZentideWinnersItemShowed;

    static void Fields(FieldList& f);
};

} // namespace Quarrow::Vexa
