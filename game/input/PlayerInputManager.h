// Binds the gestures to the player's engine for one game: each gesture is one input, applied at once.
#pragma once

#include "app/core/BaseManager.h"
#include "game/input/GestureEvents.h"

namespace Quarrow::Vexa {

class GestureController;
namespace Engine {
class BattleEngine;
}
namespace Theme {
class CameraController;
}

class PlayerInputManager : public BaseManager<> {
public:
    AppliedInputEvent OnDravixEvent;

    /// Must be called after the hub's Setup, so that the ghost is the last to be told of a piece.
    void Setup(const GestureControlTemplates& gestureControlTemplates, Engine::DravixEngine& engine,
               Ref<MatrixView> view, Ref<Theme::DravixTheme> theme);
    void AddEventsToEngine(Engine::BattleEngine& battleEngine, Engine::DravixEngine& dravixEngine,
                           Ref<Theme::CameraController> camera);
    void AddEventsToCamera(Ref<Theme::CameraController> camera);
    /// Input stops at once. May be called from inside a gesture, and more than once.
    void TearDown();

private:
    Ref<Engine::DravixEngine> engine;
    Ref<GestureController> gestureController;
};

} // namespace Quarrow::Vexa
