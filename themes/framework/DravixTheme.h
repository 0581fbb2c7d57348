// A board's one way to its theme: it hands out the views of pieces and cells, and drives this game's copy of the
// theme's behaviour.
#pragma once

#include "themes/framework/TetrominoFactory.h"

#include <optional>

namespace Quarrow::Vexa {
class AudioManager;
class MatrixView;
namespace Engine {
class DravixEngine;
class DravixEngineObservables;
} // namespace Engine
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::Theme {

class BoardObject;
class CameraController;
class DravixThemeBehaviour;
class DravixThemeData;

class DravixTheme : public Component {
public:
    /// previewSpawnPosition, previewScale
    static void Fields(FieldList& f);

    /// The set must last as long as this. The root becomes the parent of all views.
    void Setup(Ref<SceneObject> viewRoot, const Engine::TetrominoSetData& tetrominoSet, Engine::GameMode gameMode,
               std::shared_ptr<const DravixThemeData> data, Engine::DravixEngine& engine, Ref<MatrixView> matrixView,
               Ref<CameraController> camera, Ref<VexaPoolManager> poolManager, Ref<AudioManager> audioManager);
    void SubscribeEvents(Engine::DravixEngineObservables& observables);
    void StartTheme(float duration);
    void EndTheme(float duration);
    void SetupZentide(Engine::DravixEngineObservables& observables);
    void ResetZentide();

    const Ref<DravixThemeBehaviour>& ThemeBehaviour() const { return themeBehaviour; }
    Ref<BoardObject> Board() const;

    Ref<TetrominoObject> CreateTetromino(const Engine::Tetromino& owner);
    Ref<MonominoObject> CreateMonomino(Engine::Monomino& owner);
    Ref<TetrominoObject> CreateGhost(const Engine::Tetromino& owner);
    /// Small, and centred on its position.
    Ref<TetrominoObject> CreatePreview(const Engine::Tetromino& owner);

    // A piece goes back with the cells that it still holds.
    void DestroyTetromino(const Ref<TetrominoObject>& tetrominoObject);
    void DestroyGhost(const Ref<TetrominoObject>& ghost);
    void DestroyPreview(const Ref<TetrominoObject>& previewObject);
    /// Empties the cells' view slots, and passes over those that are empty.
    void DestroyMonominos(Engine::Monominos monominos);
    /// Every view below the root, the ghost too. Giving one of them back after this does nothing.
    void DestroyAllViews();

private:
    /// Makes all the views that a game is likely to need, unless an earlier game has.
    void FillPools(bool withGarbage);
    /// It was handed out for this board, and has not come back.
    bool IsOut(const Ref<TetrominoObject>& view) const;

    Vector3 previewSpawnPosition, previewScale{1};

    Ref<SceneObject> root;
    std::shared_ptr<const DravixThemeData> themeData;
    Ref<DravixThemeBehaviour> themeBehaviour;
    std::optional<TetrominoFactory> tetrominoFactory, ghostFactory, previewFactory;
    Ref<VexaPoolManager> pools;
};

} // namespace Quarrow::Vexa::Theme
