// The view over the board during a game: the score, the pause button, the countdown and the alerts. It serves solo
// games, and is the base of the views for other modes.
#pragma once

#include "app/views/UIView.h"
#include "engine/Enumerations.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Runtime {
class AnimationPlayer;
class Button;
class CanvasGroup;
class Text;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {

class AudioManager;
class GameTimersWidget;
namespace VisualEffects {
class GameplayUIEffects;
}

class UIGameplayView : public UIView {
public:
    /// Raised by the pause button and the back key.
    Event<> OnClickSettings;
    Event<int> OnChangeLevel;
    /// Tells the bonus.
    Event<int> OnBacktoBack;
    /// Tells the kind of T-spin and the number of cleared rows. It is also raised whenever a piece locks without
    /// clearing rows, mostly with NoTSpin.
    Event<Engine::TSpinType, int> OnTSpin;
    Event<> OnAllClear;

    static void Fields(FieldList& f);

    void Setup();
    /// Cancels a running countdown, whose callback then never runs.
    virtual void Dispose();

    virtual void SetScore(int score);
    virtual void SetLevel(int level, float /*fallSpeed*/) { OnChangeLevel(level); }
    virtual void ShowBackToBack(int backToBackScore) { OnBacktoBack(backToBackScore); }
    virtual void ShowTSpin(Engine::TSpinType spinType, int count) { OnTSpin(spinType, count); }
    virtual void ShowAllClear() { OnAllClear(); }
    virtual void HandleSettingsClick() { OnClickSettings(); }
    /// Called for the back key, unless something covers the view.
    virtual void HandleBackKey() { HandleSettingsClick(); }

    virtual void ShowCountDown(Action onFinish);
    /// Tells how to steer, until shortly after the countdown.
    void ShowControls();
    /// They leave earlier, if they are still there.
    void HideControls();
    void PauseCountdown() { SetCountdownPaused(true); }
    void UnPauseCountdown() { SetCountdownPaused(false); }

    /// Whether the interface is visible.
    bool UIEnabled() const;
    void SetUIEnabled(bool value);
    const Ref<Vexa::VisualEffects::GameplayUIEffects>& VisualEffects() const { return visualEffects; }
    const Ref<GameTimersWidget>& GameTimers() const { return gameTimersWidget; }

protected:
    void Initialize() override;
    void Update() override;
    void OnFocus(bool) override { RunOrHoldCountdown(); }

    /// Whether the countdown stops while the player is elsewhere, so that no game starts unseen.
    bool waitsForFocus = true;
    Tween animationTween;
    Ref<AudioManager> audioManager;
    Ref<CanvasGroup> toggleUIContainer;
    Ref<SceneObject> minigamePanel;
    Ref<GameTimersWidget> gameTimersWidget;
    Ref<Button> settingsButton;
    std::string scoreFormat = "{0}";
    Ref<Text> singlePlayerscoreLabel; // may be null
    Ref<AnimationPlayer> countDownAnimation, controls;
    Ref<Vexa::VisualEffects::GameplayUIEffects> visualEffects;

private:
    void SetCountdownPaused(bool paused);
    void RunOrHoldCountdown();

    bool isCountdownPaused = false;
};

} // namespace Quarrow::Vexa
