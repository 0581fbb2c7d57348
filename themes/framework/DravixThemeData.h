// One theme: a record of the templates and sounds that make it up. Loading checks that it is complete:
//
//     <DravixThemeData behaviour="themes/base/behaviour" tetrominoPrefab="themes/shared/Piece"
//                      boardPrefab="themes/base/board" garbageMarkerPrefab="themes/shared/marker/Marker"
//                      audioData="themes/base/audio" cells="themes/base/cells">
//       <tetrominos letter="I" monomino="themes/base/Special" previewMonomino="themes/base/SmallSpecial"/>
//       <ghost ghost="themes/shared/Ghost" monomino="themes/shared/GhostCell"/>
//       <look part="title" color="#23262E"/>
//     </DravixThemeData>
//
// The behaviour is a template with the theme's behaviour component. The cells are a template with an object for each
// letter, from i to u, which the build makes from cell.xml; only a letter that needs more has a <tetrominos>.
#pragma once

#include "engine/Enumerations.h"
#include "game/board/TetrominoObject.h"
#include "themes/framework/DravixThemeAudio.h"
#include "themes/framework/ThemeLook.h"

namespace Quarrow::Vexa::Theme {

class BoardObject;
class DravixThemeBehaviour;
class GarbageMarkerView;

struct TetrominoThemeData {
    Engine::TetrominoLetter letter{};
    Ref<MonominoObject> monomino, previewMonomino;

    static void Fields(FieldList& f);
};

struct GhostThemeData {
    Ref<TetrominoObject> ghost;
    Ref<MonominoObject> monomino;

    static void Fields(FieldList& f);
};

class DravixThemeData {
public:
    static void Fields(FieldList& f);
    static std::shared_ptr<DravixThemeData> Load(const std::string& path);
    /// Throws if anything is missing, and names all of it.
    void Finish();

    /// The path that the theme was loaded from.
    const std::string& Name() const { return name; }
    const Ref<DravixThemeBehaviour>& Behaviour() const { return behaviour; }
    /// The template of falling pieces and of previews.
    const Ref<TetrominoObject>& TetrominoPrefab() const { return tetrominoPrefab; }
    /// If a letter has several entries, the first counts.
    const std::vector<TetrominoThemeData>& Tetrominos() const { return tetrominos; }
    const GhostThemeData& Ghost() const { return ghost; }
    const Ref<BoardObject>& BoardPrefab() const { return boardPrefab; }
    const Ref<GarbageMarkerView>& GarbageMarkerPrefab() const { return garbageMarkerPrefab; }
    const std::shared_ptr<const DravixThemeAudio>& AudioData() const { return audioData; }
    const std::vector<ThemeLook>& Look() const { return look; }

private:
    void AddCells();

    std::string name;
    Ref<SceneObject> cells;
    Ref<DravixThemeBehaviour> behaviour;
    Ref<TetrominoObject> tetrominoPrefab;
    std::vector<TetrominoThemeData> tetrominos;
    GhostThemeData ghost;
    Ref<BoardObject> boardPrefab;
    Ref<GarbageMarkerView> garbageMarkerPrefab;
    std::shared_ptr<const DravixThemeAudio> audioData;
    std::vector<ThemeLook> look;
};

} // namespace Quarrow::Vexa::Theme
