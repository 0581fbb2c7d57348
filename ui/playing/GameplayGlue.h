// The part of a playing screen's controller that doesn't depend on the types of its view and model. It runs the
// countdown, connects the buttons to the model's actions, and tells the view what happens in the local player's engine.
#pragma once

#include "ui/playing/UIGameplayModel.h"
#include "ui/playing/UIGameplayView.h"

namespace Quarrow::Vexa {

namespace Engine {
class DravixEngineObservables;
struct ScoreEntry;
} // namespace Engine
class UIBaseController;

/// Controllers derive from UIGameplayController.
class GameplayGlue {
public:
    /// False while there is no view.
    bool IsUIEnabled() const;
    void SetIsUIEnabled(bool value) { GameplayView()->SetUIEnabled(value); }
    /// Tells the bot detection what is being played. The context lasts until its EndContext.
    static void OpenBotContext(std::string_view name, std::string_view correlationId);

protected:
    ~GameplayGlue() = default;

    /// Whether there is a game. The screen survives its game by a few frames, and may even appear after the game has
    /// been destroyed.
    static bool HasGame();

    void BeginShow();
    void BeginHide();

    /// From now on, the view shows what happens in the game.
    virtual void SubscribeToView();
    /// The subscriptions to the engine stay until it is destroyed.
    virtual void UnSubscribeToView();
    /// Pauses a game that the player has left for another window. A game that is minimised loses the focus, too.
    void FocusHandler(bool focused);
    virtual void ClickPauseHandler() {}
    virtual void ClickResumeHandler();
    virtual void ClickQuitHandler();
    virtual void StartCountDown();
    virtual void UpdatePlayerScore(const Engine::ScoreEntry& entry);
    virtual void ChangeLevelHandler(int level, int fallSpeed);

    /// For a match, which nothing pauses: it goes on behind the question, without the player's gestures.
    void AskToLeave(const std::string& popupId);
    void ClosePopup();

    Ref<UIBaseController> popup; // the last popup that was opened; it closes with the screen

private:
    virtual Ref<UIGameplayView> GameplayView() const = 0;
    virtual const UIGameplayModel& GameplayModel() const = 0;
    /// The owner of the subscriptions.
    virtual const Trackable* Controller() const = 0;

    void SetupGameTimers(Engine::DravixEngineObservables& bus);
    void FollowScoring(Engine::DravixEngineObservables& bus);
    void ShowLatestTSpin(int clearedLines);

    Engine::TSpinType latestTSpin = Engine::TSpinType::NoTSpin; // kept until the view has shown it
};

} // namespace Quarrow::Vexa
