// What the controller of a playing screen does, whatever the types of its view and model: it runs the countdown, leads
// the buttons to the model's actions, and tells the view what happens in the local player's engine.
#pragma once

#include "ui/playing/UIGameplayModel.h"
#include "ui/playing/UIGameplayView.h"

namespace Quarrow::Vexa {

namespace Engine {
class DravixEngineObservables;
struct ScoreEntry;
} // namespace Engine

/// Controllers derive from UIGameplayController.
class GameplayGlue {
public:
    /// False while there is no view.
    bool IsUIEnabled() const;
    void SetIsUIEnabled(bool value) { GameplayView()->SetUIEnabled(value); }

protected:
    ~GameplayGlue() = default;

    /// The screen outlasts its game by a few frames, and may be shown only after the game was torn down.
    static bool HasGame();

    void BeginShow();
    void BeginHide();

    virtual void SubscribeToView();
    /// What is subscribed to the engine stays: it ends with the engine.
    virtual void UnSubscribeToView();
    virtual void ClickPauseHandler() {}
    virtual void ClickResumeHandler();
    virtual void ClickQuitHandler();
    virtual void StartCountDown();
    virtual void UpdatePlayerScore(const Engine::ScoreEntry& entry);
    virtual void ChangeLevelHandler(int level, int fallSpeed);

private:
    virtual Ref<UIGameplayView> GameplayView() const = 0;
    virtual const UIGameplayModel& GameplayModel() const = 0;
    /// The owner of the subscriptions.
    virtual const Trackable* Controller() const = 0;

    void SetupGameTimers(Engine::DravixEngineObservables& bus);
    void FollowScoring(Engine::DravixEngineObservables& bus);
    void ShowLatestTSpin(int clearedLines);
    void PauseApplicationHandler();

    Engine::TSpinType latestTSpin = Engine::TSpinType::NoTSpin; // until the lock or the clear that shows it
    Subscription applicationPause = Subscription::None, settingsClick = Subscription::None;
};

} // namespace Quarrow::Vexa
