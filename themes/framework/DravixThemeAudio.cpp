#include "themes/framework/DravixThemeAudio.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

void DravixThemeAudio::Fields(FieldList& f) {
    using Audio = DravixThemeAudio;
    f("music", &Audio::music);
    f("clear1LineAudio", &Audio::clear1LineAudio);
    f("clear2LinesAudio", &Audio::clear2LinesAudio);
    f("clear3LinesAudio", &Audio::clear3LinesAudio);
    f("clear4LinesAudio", &Audio::clear4LinesAudio);
    f("clearAllMonominosAudio", &Audio::clearAllMonominosAudio);
    f("clearBackToBack1LineAudio", &Audio::clearBackToBack1LineAudio);
    f("clearBackToBack2LinesAudio", &Audio::clearBackToBack2LinesAudio);
    f("clearBackToBack3LinesAudio", &Audio::clearBackToBack3LinesAudio);
    f("clearBackToBack4LinesAudio", &Audio::clearBackToBack4LinesAudio);
    f("hardDropAudio", &Audio::hardDropAudio);
    f("softDropAudio", &Audio::softDropAudio);
    f("gameOverLoseAudio", &Audio::gameOverLoseAudio);
    f("gameOverWinAudio", &Audio::gameOverWinAudio);
    f("levelUpAudio", &Audio::levelUpAudio);
    f("lockAudio", &Audio::lockAudio);
    f("moveAudio", &Audio::moveAudio);
    f("failedMoveAudio", &Audio::failedMoveAudio);
    f("rotateCounterClockWiseAudio", &Audio::rotateCounterClockWiseAudio);
    f("rotateClockWiseAudio", &Audio::rotateClockWiseAudio);
    f("vantorModeAudio", &Audio::vantorModeAudio);
    f("holdAudio", &Audio::holdAudio);
    f("miniTSpinAudio", &Audio::miniTSpinAudio);
    f("tSpinAudio", &Audio::tSpinAudio);
    f("tSpinBackToBack", &Audio::tSpinBackToBack);
}

std::shared_ptr<DravixThemeAudio> DravixThemeAudio::Load(const std::string& path) {
    return LoadRecord<DravixThemeAudio>(path);
}

} // namespace Quarrow::Vexa::Theme
