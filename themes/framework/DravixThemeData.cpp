/*
 * Reads the record of a theme and refuses it unless the parts that a game needs are there. Finish
 * first turns the cells template into further entries for letters, then puts each part through a
 * ThemeCheck, which gathers the faults and throws once at the end. The order matters: checked
 * earlier, letters that only the cells supply would count as missing. Load keeps the path as the
 * name, by which the selector recognises a theme that it already has.
 */
#include "themes/framework/DravixThemeData.h"

#include "runtime/audio/AudioClip.h"
#include "runtime/scene/FieldList.h"
#include "themes/framework/BoardObject.h"
#include "themes/framework/DravixThemeBehaviour.h"
#include "themes/framework/GarbageMarkerView.h"

namespace Quarrow::Vexa::Theme {

namespace {

/// Collects what is wrong with a theme, so that its author hears of all of it at once.
class ThemeCheck {
public:
    void Require(bool isThere, const std::string& what) {
        if (!isThere)
            faults += "\n  " + what + " is missing";
    }

    void RequireLetter(const std::vector<TetrominoThemeData>& entries, Engine::TetrominoLetter letter) {
        // Looks only at the first entry of the letter. A theme's own entry without a
        // previewMonomino is therefore a fault, even if the cells have added a complete entry
        // behind it.
        const auto entry = std::ranges::find(entries, letter, &TetrominoThemeData::letter);
        if (entry == entries.end())
            return Require(false, "<tetrominos letter=\"" + NameOf(letter) + "\">");
        Require(bool(entry->monomino), "the monomino of " + NameOf(letter));
        // Letters that aren't tetrominos pass with a monomino alone.
        if (IsTetromino(letter))
            Require(bool(entry->previewMonomino), "the previewMonomino of " + NameOf(letter));
    }

    void RequireClips(const DravixThemeAudio& audio) {
        // Loads each clip to see whether it exists, so a wrong name comes out together with the
        // theme's other faults.
        for (const std::string& name : audio.Sounds())
            Require(bool(Resources::Load<AudioClip>(name)), "the sound \"" + name + "\"");
        // A theme may go without music: an empty name passes, and no clip is looked up for it.
        Require(audio.music.empty() || Resources::Load<AudioClip>(audio.music), "the music \"" + audio.music + "\"");
    }

    void Conclude() const {
        if (!faults.empty())
            throw Exception("This theme can't be played:" + faults);
    }

private:
    std::string faults;
};

} // namespace

void TetrominoThemeData::Fields(FieldList& f) {
    f("letter", &TetrominoThemeData::letter)("monomino", &TetrominoThemeData::monomino);
    f("previewMonomino", &TetrominoThemeData::previewMonomino);
}

void GhostThemeData::Fields(FieldList& f) {
    f("ghost", &GhostThemeData::ghost)("monomino", &GhostThemeData::monomino);
}

void DravixThemeData::Fields(FieldList& f) {
    f("behaviour", &DravixThemeData::behaviour)("tetrominoPrefab", &DravixThemeData::tetrominoPrefab);
    f("tetrominos", &DravixThemeData::tetrominos)("ghost", &DravixThemeData::ghost);
    f("boardPrefab", &DravixThemeData::boardPrefab)("audioData", &DravixThemeData::audioData);
    f("garbageMarkerPrefab", &DravixThemeData::garbageMarkerPrefab);
    f("cells", &DravixThemeData::cells)("look", &DravixThemeData::look);
}

std::shared_ptr<DravixThemeData> DravixThemeData::Load(const std::string& path) {
    std::shared_ptr<DravixThemeData> theme = LoadRecord<DravixThemeData>(path);
    // A null record is handed on as null, so there may be nothing to name.
    if (theme)
        theme->name = path;
    return theme;
}

/// Behind the theme's own entries, of which the first counts.
void DravixThemeData::AddCells() {
    // Turns each index into a letter, which needs an enumeration that counts up from zero without
    // gaps.
    for (std::size_t letter = 0; letter < NamesOf<Engine::TetrominoLetter>.size(); ++letter) {
        std::string name = NameOf(Engine::TetrominoLetter(letter));
        name[0] = char(std::tolower(name[0]));
        // A letter without an object, or with one that has no MonominoObject, adds nothing.
        // RequireLetter then reports it, unless the theme has an entry of its own. A cell that is
        // found serves as both the monomino and the preview.
        if (const Ref<SceneObject> object = cells->Find(name))
            if (const auto cell = object->GetComponent<MonominoObject>())
                tetrominos.push_back({Engine::TetrominoLetter(letter), cell, cell});
    }
}

void DravixThemeData::Finish() {
    if (cells)
        AddCells();
    ThemeCheck check;
    check.Require(bool(behaviour), "the behaviour");
    check.Require(bool(tetrominoPrefab), "the tetrominoPrefab");
    for (std::size_t letter = 0; letter < NamesOf<Engine::TetrominoLetter>.size(); ++letter)
        check.RequireLetter(tetrominos, Engine::TetrominoLetter(letter));
    check.Require(bool(ghost.ghost), "the ghost of <ghost>");
    check.Require(bool(ghost.monomino), "the monomino of <ghost>");
    check.Require(bool(boardPrefab), "the boardPrefab");
    check.Require(bool(garbageMarkerPrefab), "the garbageMarkerPrefab");
    check.Require(bool(audioData), "the audioData");
    // Without audioData there are no clips to check, and its absence is already noted.
    if (audioData)
        check.RequireClips(*audioData);
    check.Conclude();
}

} // namespace Quarrow::Vexa::Theme
