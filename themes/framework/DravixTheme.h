// Connects a board with its theme: makes the views of pieces and cells, and drives its copy of the theme's behaviour.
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
    /// Template fields: previewSpawnPosition, previewScale
    static void Fields(FieldList& f);

    /// The set of pieces must outlive this component. `viewRoot` becomes the parent of all views.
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
    /// The view is scaled by previewScale, and centred on its position.
    Ref<TetrominoObject> CreatePreview(const Engine::Tetromino& owner);

    // These return views to their pools. A piece takes along the cells that it still holds.
    void DestroyTetromino(const Ref<TetrominoObject>& tetrominoObject);
    void DestroyGhost(const Ref<TetrominoObject>& ghost);
    void DestroyPreview(const Ref<TetrominoObject>& previewObject);
    /// Also empties the cells' view slots. Cells without a view are skipped.
    void DestroyMonominos(Engine::Monominos monominos);
    /// Returns every view below the root, including the ghost. Returning one of them again afterwards does nothing.
    void DestroyAllViews();

private:
    /// Creates all the views that a game is likely to need, unless an earlier game has.
    void FillPools(bool withGarbage);
    /// Whether the view was taken from its pool for this board, and hasn't been returned.
    bool IsOut(const Ref<TetrominoObject>& view) const;

    Vector3 previewSpawnPosition, previewScale{1};

    Ref<SceneObject> root;
    std::shared_ptr<const DravixThemeData> themeData;
    Ref<DravixThemeBehaviour> themeBehaviour;
    std::optional<TetrominoFactory> tetrominoFactory, ghostFactory, previewFactory;
    Ref<VexaPoolManager> pools;
};

} // namespace Quarrow::Vexa::Theme
