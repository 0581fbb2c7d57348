// One theme: a record of the templates and sounds that make it up. Loading checks that it is complete:
//
//     <DravixThemeData behaviour="themes/base/behaviour" tetrominoPrefab="themes/shared/Piece"
//                      boardPrefab="themes/base/board" garbageMarkerPrefab="themes/shared/marker/Marker"
//                      audioData="themes/base/audio">
//       <tetrominos letter="I" monomino="themes/base/cells#BaseI" previewMonomino="themes/base/cells#BasePreviewI"/>
//       ... and so for O S Z L J T, and for G and U, which need no preview
//       <ghost ghost="themes/shared/Ghost" monomino="themes/base/cells#BaseGhost"/>
//     </DravixThemeData>
//
// The behaviour is a template with the theme's behaviour component. Pools know the templates of pieces and cells by the
// names of their objects, so these names must be unique among all themes.
#pragma once

#include "engine/Enumerations.h"
#include "game/board/TetrominoObject.h"
#include "themes/framework/DravixThemeAudio.h"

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
    void Finish() const;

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

private:
    std::string name;
    Ref<DravixThemeBehaviour> behaviour;
    Ref<TetrominoObject> tetrominoPrefab;
    std::vector<TetrominoThemeData> tetrominos;
    GhostThemeData ghost;
    Ref<BoardObject> boardPrefab;
    Ref<GarbageMarkerView> garbageMarkerPrefab;
    std::shared_ptr<const DravixThemeAudio> audioData;
};

} // namespace Quarrow::Vexa::Theme
