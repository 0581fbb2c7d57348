// Shows one engine's board for one game: keeps the views of pieces and cells in step with the engine's events, and
// starts and ends the theme. Its origin is the centre of the lower left cell, and a cell is one unit.
#pragma once

#include "app/Names.h"
#include "app/util/HubComponents.h"
#include "engine/BattleEngine.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class WorldText;
}

namespace Quarrow::Vexa {

class AudioManager;
class HolderView;
class MatrixView;
class NextQueueView;
class VexaPoolManager;
namespace Theme {
class BoardObject;
class CameraController;
class DravixTheme;
class DravixThemeData;
} // namespace Theme

class DravixHub : public Component {
public:
    /// Template fields: idLabel, theme, matrixView, nextQueue, holder
    static void Fields(FieldList& f);

    /// Keeps the player's engine alive from here on, and fills the pools of pieces and cells. If the camera is null,
    /// there are no haptics. The seed isn't used.
    void Setup(int hubId, HubComponents parts, const Engine::DravixPlayer& owner, int seed,
               std::shared_ptr<const Engine::DravixData> rules,
               std::shared_ptr<const Vexa::Theme::DravixThemeData> look, Ref<Vexa::Theme::CameraController> camera,
               Ref<VexaPoolManager> pools, Ref<AudioManager> audioManager);
    void SetupZentide();
    void ResetZentide();
    /// Ends the theme at once and returns all views to their pools. The caller then destroys the object.
    void Dispose();

    Ref<Vexa::Theme::BoardObject> Board() const;
    const Ref<Vexa::Theme::DravixTheme>& Theme() const { return theme; }
    const std::shared_ptr<const Vexa::Theme::DravixThemeData>& ThemeData() const { return themeData; }
    const Ref<Vexa::MatrixView>& MatrixView() const { return matrixView; }
    /// Throws before Setup.
    const Engine::DravixPlayer& Player() const { return player.value(); }
    int Id() const { return id; }
    HubComponents Components() const { return components; }

private:
    Engine::DravixEngineObservables& Bus() const { return Player().Engine().Observables(); }
    void SetupNextQueue();
    void SetupHolder();
    void SetupVibration();

    void SpawnTetrominoHandler(Engine::Tetromino& tetromino);
    void DestroyTetrominoHandler(Engine::Tetromino& tetromino);
    void CreateMonominosHandler(float duration, Engine::CreateMonominoReason reason, Engine::Monominos monominos);
    void QueueHandler(Engine::Tetromino& tetromino);
    void DequeueHandler(Engine::Tetromino& tetromino);
    void UpdateQueueHandler(Engine::Tetrominos queue);
    void HoldHandler(float duration, Engine::Tetromino& tetromino);
    void ReturnHeldHandler(float duration, Engine::Tetromino& tetromino);
    void UpdateTetrominoHandler(Engine::Tetromino& tetromino);
    void LockTetrominoHandler(float duration, Engine::Tetromino& tetromino, Engine::Monominos monominos,
                              bool createsFullLines);
    void VibrateMove(Engine::Tetromino& tetromino);
    void VibrateHardDrop(float duration, Engine::Tetromino& tetromino, Engine::Point2Int startPoint,
                         Engine::Point2Int dropPoint, bool createsFullLines);

    Ref<WorldText> idLabel;
    Ref<Vexa::Theme::DravixTheme> theme;
    Ref<Vexa::MatrixView> matrixView;
    Ref<NextQueueView> nextQueue;
    Ref<HolderView> holder;

    std::optional<Engine::DravixPlayer> player;
    int id = 0;
    HubComponents components = HubComponents::None;
    std::shared_ptr<const Engine::DravixData> data;
    std::shared_ptr<const Vexa::Theme::DravixThemeData> themeData;
};

} // namespace Quarrow::Vexa
