/*
 * Ties each clip name of a theme to its key in the file and to a default clip, all in one table.
 * Fields, Finish and Sounds loop over that table, so a new clip needs a member in the struct and a
 * row here, and no other code. Finish depends on the folder, and so has to follow the reading of
 * the fields.
 */
#include "themes/framework/DravixThemeAudio.h"

#include "runtime/scene/FieldList.h"

#include <set>

namespace Quarrow::Vexa::Theme {

namespace {

using Audio = DravixThemeAudio;

struct Entry {
    const char* name;
    // A pointer to the member, so that one constant table serves every DravixThemeAudio object.
    std::string Audio::* field;
    const char* clip; // in the theme's folder
};

// Several rows share a default clip, such as "wipe" for clearing the board and for losing.
constexpr Entry entries[] = {
    {"music", &Audio::music, "tune"},
    {"clear1LineAudio", &Audio::clear1LineAudio, "clear1"},
    {"clear2LinesAudio", &Audio::clear2LinesAudio, "clear2"},
    {"clear3LinesAudio", &Audio::clear3LinesAudio, "clear3"},
    {"clear4LinesAudio", &Audio::clear4LinesAudio, "clear4"},
    {"clearAllMonominosAudio", &Audio::clearAllMonominosAudio, "wipe"},
    {"clearBackToBack1LineAudio", &Audio::clearBackToBack1LineAudio, "clear1"},
    {"clearBackToBack2LinesAudio", &Audio::clearBackToBack2LinesAudio, "clear2"},
    {"clearBackToBack3LinesAudio", &Audio::clearBackToBack3LinesAudio, "clear3"},
    {"clearBackToBack4LinesAudio", &Audio::clearBackToBack4LinesAudio, "clear4"},
    {"hardDropAudio", &Audio::hardDropAudio, "drop"},
    {"softDropAudio", &Audio::softDropAudio, "move"},
    {"gameOverLoseAudio", &Audio::gameOverLoseAudio, "wipe"},
    {"gameOverWinAudio", &Audio::gameOverWinAudio, "clear4"},
    {"levelUpAudio", &Audio::levelUpAudio, "level-up"},
    {"lockAudio", &Audio::lockAudio, "lock"},
    {"moveAudio", &Audio::moveAudio, "move"},
    {"failedMoveAudio", &Audio::failedMoveAudio, "blocked"},
    {"rotateCounterClockWiseAudio", &Audio::rotateCounterClockWiseAudio, "rotate-back"},
    {"rotateClockWiseAudio", &Audio::rotateClockWiseAudio, "rotate"},
    {"vantorModeAudio", &Audio::vantorModeAudio, "level-up"},
    {"holdAudio", &Audio::holdAudio, "hold"},
    {"miniTSpinAudio", &Audio::miniTSpinAudio, "spin-mini"},
    {"tSpinAudio", &Audio::tSpinAudio, "spin"},
    {"tSpinBackToBack", &Audio::tSpinBackToBack, "spin"},
};

} // namespace

void DravixThemeAudio::Fields(FieldList& f) {
    f("folder", &Audio::folder);
    for (const Entry& entry : entries)
        f(entry.name, entry.field);
}

std::shared_ptr<DravixThemeAudio> DravixThemeAudio::Load(const std::string& path) {
    return LoadRecord<DravixThemeAudio>(path);
}

// Names that the file gives are kept. With the folder "base", an empty holdAudio becomes
// "base/hold", while "base/tap" stays as it is. Without a folder, empty names stay empty.
void DravixThemeAudio::Finish() {
    for (const Entry& entry : entries)
        if (std::string& name = this->*entry.field; name.empty() && !folder.empty())
            name = folder + "/" + entry.clip;
}

// The set drops doubles and sorts the names. With defaults alone, the 24 sounds come down to 15
// clips.
std::vector<std::string> DravixThemeAudio::Sounds() const {
    std::set<std::string> names;
    // Compares the member, not its text, so a sound that names the same clip as the music is still
    // listed.
    for (const Entry& entry : entries)
        if (entry.field != &Audio::music)
            names.insert(this->*entry.field);
    names.erase("");
    return {names.begin(), names.end()};
}

} // namespace Quarrow::Vexa::Theme
