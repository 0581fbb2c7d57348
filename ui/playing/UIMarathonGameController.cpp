/*
 * Runs the screen of a solo marathon game, adding a pause popup, a blockout popup and a wait for
 * error popups to the shared controller. Pausing runs the model's action, opens the quit popup and
 * holds the countdown; resuming reverses this. The bot detection context opens when the screen
 * starts to show and ends when it starts to hide.
 */
#include "ui/playing/UIMarathonGameController.h"

#include "app/core/AppManager.h"
#include "app/device/AnticheatManager.h"
#include "app/errors/ErrorManager.h"
#include "app/views/UIManager.h"
#include "engine/DravixEngine.h"
#include "game/session/MinigameManager.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/device/Codes.h"
#include "ui/screens/solo/UIMarathonBlockoutPopupController.h"
#include "ui/screens/solo/UIQuitGamePopupController.h"

namespace Quarrow::Vexa {

void UIMarathonGameController::OnShowStart() {
    UIGameplayController::OnShowStart();
    ErrorManager& errors = *App().ErrorManager();
    Listen(errors.OnBeforeErrorPopup, &UIMarathonGameController::WaitForErrors);
    Listen(errors.OnErrorPopupsClosed, &UIMarathonGameController::GoOnAfterErrors);
    // The event for a popup that is already open has passed, and the base has just started the
    // countdown, so the wait is begun by hand.
    if (errors.IsErrorPopupOpen())
        WaitForErrors();
    OpenBotContext(AnticheatManager::CONTEXT_SOLO, NewGuid());
}

void UIMarathonGameController::OnHideStart() {
    UIGameplayController::OnHideStart();
    App().AnticheatManager()->EndContext();
}

void UIMarathonGameController::WaitForErrors() {
    // A running game gets the full pause with its popup, while before the game it is enough to
    // hold the countdown.
    if (App().MinigameManager()->IsPlayerPlaying())
        ClickPauseHandler();
    else
        View()->PauseCountdown();
}

void UIMarathonGameController::GoOnAfterErrors() {
    // A paused game still has its own popup to answer, and ClickResumeHandler releases the
    // countdown then.
    if (!App().MinigameManager()->IsPaused())
        View()->UnPauseCountdown();
}

void UIMarathonGameController::ClickPauseHandler() {
    const MinigameManager& session = *App().MinigameManager();
    // Focus loss, errors and the settings button can all lead here, so a paused game must not get
    // a second popup. HasGame is tested first because the last test needs the engine.
    if (!HasGame() || session.IsPaused() || session.MainPlayerEngine().IsGameOver())
        return;
    UIGameplayController::ClickPauseHandler();
    Run(Model()->OnClickPauseButton);
    const auto resume = [self = Ref(this)] { self->ClickResumeHandler(); };
    const auto quit = [self = Ref(this)] { self->ClickQuitHandler(); };
    popup = App().UIManager()->ShowPopup<UIQuitGamePopupController>(ViewModelID::UIQuitGamePopupView, resume, quit);
    View()->PauseCountdown();
}

void UIMarathonGameController::ClickResumeHandler() {
    UIGameplayController::ClickResumeHandler();
    View()->UnPauseCountdown();
    EventSystem::Select(nullptr); // gestures rest while a control is selected
}

void UIMarathonGameController::ClickQuitHandler() {
    // The analytics need the game, so they are sent before the quit action runs, and not at all if
    // the game is already gone.
    if (HasGame())
        App().MinigameManager()->SendSoloQuitAnalytics();
    UIGameplayController::ClickQuitHandler();
}

void UIMarathonGameController::ShowMarathonBlockout(int score) {
    const auto done = [self = Ref(this)](Ref<UIBaseController> blockoutPopup) { self->OnQuitClicked(blockoutPopup); };
    popup = App().UIManager()->ShowPopup<UIMarathonBlockoutPopupController>(ViewModelID::UIMarathonBlockoutPopupView,
                                                                            score, done);
}

void UIMarathonGameController::OnQuitClicked(Ref<UIBaseController> blockoutPopup) {
    App().UIManager()->ClosePopup(blockoutPopup);
    // The action is run directly and not through ClickQuitHandler, so a game that ended in a
    // blockout sends no quit analytics.
    Run(Model()->OnClickQuitButton);
}

} // namespace Quarrow::Vexa
