/*
 * Connects the gesture controller with an engine and a camera for one game. Setup prepares the
 * controller and forwards its OnDravixEvent; AddEventsToEngine and AddEventsToCamera then
 * subscribe to its gestures, so they need Setup to have run. From then on a gesture becomes an
 * engine input or a camera call, until TearDown drops the subscriptions.
 */
#include "game/input/PlayerInputManager.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "engine/DravixEngine.h"
#include "game/input/GestureController.h"
#include "themes/camera/CameraController.h"

namespace Quarrow::Vexa {
namespace {

const Registered<PlayerInputManager> registeredPlayerInputManager;

// Pairs a gesture event with the engine input that it stands for; AddEventsToCamera binds the view
// events.
constexpr std::pair<Event<> GestureEvents::*, Engine::DravixEventType> inputsOfGestures[] = {
    {&GestureEvents::OnRotateLeft, Engine::DravixEventType::RotateCounterClockwise},
    {&GestureEvents::OnRotateRight, Engine::DravixEventType::RotateClockwise},
    {&GestureEvents::OnHardDrop, Engine::DravixEventType::HardDrop},
    {&GestureEvents::OnMoveLeft, Engine::DravixEventType::MoveLeft},
    {&GestureEvents::OnMoveRight, Engine::DravixEventType::MoveRight},
    {&GestureEvents::OnSoftDropStart, Engine::DravixEventType::SoftDropStart},
    {&GestureEvents::OnSoftDropEnd, Engine::DravixEventType::SoftDropEnd},
    {&GestureEvents::OnHold, Engine::DravixEventType::Hold}};

} // namespace

void PlayerInputManager::Setup(const GestureControlTemplates& gestureControlTemplates, Engine::DravixEngine& newEngine,
                               Ref<MatrixView> view, Ref<Theme::DravixTheme> theme) {
    engine = newEngine;
    L::Class("Setup: called.");
    gestureController = App().GestureController();
    gestureController->Setup(gestureControlTemplates, *engine, std::move(view), std::move(theme));
    // This must follow the controller's Setup, which drops all subscribers if a control is still
    // selected from before.
    gestureController->OnDravixEvent.Add(this, std::cref(OnDravixEvent));
}

void PlayerInputManager::AddEventsToEngine(Engine::BattleEngine&, Engine::DravixEngine& dravixEngine,
                                           Ref<Theme::CameraController>) {
    for (const auto& [gesture, input] : inputsOfGestures)
        (*gestureController.*gesture).Add(&dravixEngine, [&dravixEngine, input = input] {
            // A gesture that still arrives after the game's end is ignored.
            if (!dravixEngine.IsGameOver())
                dravixEngine.ApplyEvent(input);
        });
}

void PlayerInputManager::AddEventsToCamera(Ref<Theme::CameraController> camera) {
    constexpr float shortestDrag = 0.5f;
    gestureController->OnMultiBoardView.Add(&*camera, &Theme::CameraController::ShowMultiBoard);
    gestureController->OnSingleBoardView.Add(&*camera, &Theme::CameraController::ShowSingleBoard);
    gestureController->OnMultiBoardDrag.Add(&*camera, [camera](Vector3 delta) {
        // A delta of exactly 0.5, such as (0, 0.5, 0), is ignored. Each delta is judged alone, so
        // small ones don't add up.
        if (glm::length(delta) > shortestDrag)
            camera->Drag(delta);
    });
}

void PlayerInputManager::TearDown() {
    L::Class("Tear Down MAIN");
    // Null before the first Setup. The reference is kept afterwards, and a second call finds no
    // control to tear down.
    if (gestureController)
        gestureController->TearDown();
    engine = nullptr;
    OnDravixEvent.Clear();
}

} // namespace Quarrow::Vexa
