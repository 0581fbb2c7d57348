/*
 * Runs the gesture control during a game and passes its events on through events of its own. Setup
 * selects the control and links the events, Update polls the gestures and then the keys, and
 * TearDown drops the subscribers and the selection. While no control is selected, the frame
 * methods do nothing.
 */
#include "game/input/GestureController.h"

#include "engine/DravixEngine.h"
#include "game/input/BaseGestureControl.h"
#include "protocol/config.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {
namespace {

const Registered<GestureController> registeredGestureController;

} // namespace

void GestureController::Fields(FieldList& f) {
    f("swipe", &GestureController::swipe);
}

void GestureController::Setup(const GestureControlTemplates& gestureControlTemplates, Engine::DravixEngine& newEngine,
                              Ref<MatrixView> view, Ref<Theme::DravixTheme> theme) {
    if (selectedControl)
        TearDown(); // a game whose start failed has had none
    isEnabled = true;
    selectedControl = swipe;
    engine = newEngine;
    // Presses still waiting from the former game must not act on the new one.
    keyboard = {};
    PassOnEventsOf(*selectedControl);

    std::span<const Config::GestureControlTemplate> variants;
    if (const auto* configured = gestureControlTemplates.Find(selectedControl->ControlName()))
        variants = *configured;
    selectedControl->Setup(variants, newEngine, std::move(view), std::move(theme));
}

void GestureController::PassOnEventsOf(BaseGestureControl& control) {
    using Events = GestureEvents;
    // std::cref links to the event itself, not to a copy, so subscribers that join after Setup are
    // reached too.
    for (const auto event : {&Events::OnRotateLeft, &Events::OnRotateRight, &Events::OnHardDrop, &Events::OnMoveLeft,
                             &Events::OnMoveRight, &Events::OnSoftDropStart, &Events::OnSoftDropEnd, &Events::OnHold,
                             &Events::OnMultiBoardView, &Events::OnSingleBoardView})
        (control.*event).Add(this, std::cref(this->*event));
    control.OnDravixEvent.Add(this, std::cref(OnDravixEvent));
}

void GestureController::TearDown() {
    DropSubscribers();
    // The selection is cleared before the calls, so a nested TearDown finds nothing left to do,
    // and Update sees that the game has ended.
    if (const Ref<BaseGestureControl> control = std::exchange(selectedControl, nullptr)) {
        control->TearDown();
        control->Disable();
    }
}

void GestureController::Update() {
    if (selectedControl && isEnabled)
        selectedControl->UpdateControl();
    if (selectedControl && isEnabled) // a gesture may have ended the game
        keyboard.Update(*selectedControl, engine);
}

void GestureController::LateUpdate() {
    if (selectedControl)
        selectedControl->UpdateGUI();
}

} // namespace Quarrow::Vexa
