// The names of a theme's sounds, as the audio manager lists them. An empty name is silence.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

struct DravixThemeAudio {
    std::string music;
    std::string clear1LineAudio, clear2LinesAudio, clear3LinesAudio, clear4LinesAudio, clearAllMonominosAudio;
    std::string clearBackToBack1LineAudio, clearBackToBack2LinesAudio, clearBackToBack3LinesAudio,
        clearBackToBack4LinesAudio;
    std::string hardDropAudio, softDropAudio, gameOverLoseAudio, gameOverWinAudio, levelUpAudio, lockAudio;
    std::string moveAudio, failedMoveAudio, rotateCounterClockWiseAudio, rotateClockWiseAudio;
    std::string vantorModeAudio, holdAudio, miniTSpinAudio, tSpinAudio, tSpinBackToBack;

    static void Fields(FieldList& f);
    static std::shared_ptr<DravixThemeAudio> Load(const std::string& path);
};

} // namespace Quarrow::Vexa::Theme
