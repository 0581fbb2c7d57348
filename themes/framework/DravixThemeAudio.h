// The names of a theme's clips, as the audio manager plays them. For example, in audio.xml:
//
//     <DravixThemeAudio folder="base" holdAudio="base/tap"/>
//
// The build renders the clips of a folder from the theme's sounds.txt, and from the phrases that all themes
// share.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

struct DravixThemeAudio {
    /// The names that the file leaves out are those of this folder's clips.
    std::string folder;
    std::string music;
    std::string clear1LineAudio, clear2LinesAudio, clear3LinesAudio, clear4LinesAudio, clearAllMonominosAudio;
    std::string clearBackToBack1LineAudio, clearBackToBack2LinesAudio, clearBackToBack3LinesAudio,
        clearBackToBack4LinesAudio;
    std::string hardDropAudio, softDropAudio, gameOverLoseAudio, gameOverWinAudio, levelUpAudio, lockAudio;
    std::string moveAudio, failedMoveAudio, rotateCounterClockWiseAudio, rotateClockWiseAudio;
    std::string vantorModeAudio, holdAudio, miniTSpinAudio, tSpinAudio, tSpinBackToBack;

    static void Fields(FieldList& f);
    static std::shared_ptr<DravixThemeAudio> Load(const std::string& path);
    void Finish();

    /// All but the music, without doubles.
    std::vector<std::string> Sounds() const;
};

} // namespace Quarrow::Vexa::Theme
