// The view over the board during a tournament: the gate and its time, the score, the players who are left, and over all
// of them the breaks between the gates and the player's end.
#pragma once

#include "ui/playing/UIMatchGameView.h"

namespace VEXA::Config {
struct ZentideGameSettings;
}
namespace Quarrow::Runtime {
class Animator;
class Image;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {

class PrizeToasts;
class ZentideBlockOutWidget;
class ZentideTransitionController;
namespace Engine {
struct DravixData;
}
namespace Theme {
class DravixThemeBehaviour;
}

class UIZentideView : public UIMatchGameView {
public:
    /// Frenzy time is the part of a gate after its goal is passed.
    Event<> OnStartFrenzyTime, OnFinishFrenzyTime;
    Event<> OnClickBlockOutContinue;

    static void Fields(FieldList& f);

    void Setup(Ref<Theme::DravixThemeBehaviour> theme, const Config::ZentideGameSettings& settings,
               std::shared_ptr<const Engine::DravixData> rules);
    void Dispose() override;

    void ShowUI();
    void HideUI();
    /// Fades everything out, for a round break or for the end of the game.
    void StartRoundBreak(float duration, Action onFinish);
    /// Fades everything in, and then lets the timer run up to the length of the next gate.
    void EndRoundBreak(float duration);
    void SetupUpcomingTrial(int gateNumber, int totalGates, float totalTime);

    /// A flashy timer warns of the gate's last seconds.
    void SetTimer(int min, int sec, bool isFrenzyTime, bool isFlashy);
    void SetTrialsLeft(int trial, int totalTrials);
    void SetPlayersLeft(int global, int local);
    void SetScore(int score) override;
    void SetLevel(int, float) override {}
    void StartFrenzyTime();
    void FinishFrenzyTime();

    // These leave the other parts as they are.
    void TogglePlayersLeft(bool isOn);
    void ToggleRound(bool isOn);
    void ToggleScore(bool isOn);
    void ToggleTimer(bool isOn);

    const Ref<ZentideTransitionController>& TransitionController() const { return transitionController; }
    const Ref<Vexa::ZentideBlockOutWidget>& ZentideBlockOutWidget() const { return blockOutWidget; }
    const Ref<Vexa::PrizeToasts>& PrizeToasts() const { return prizeToasts; }

private:
    void Initialize() override;

    void RoundBreakUIFade(float alpha);
    void ToggleHUD(bool isOn);
    void AnimateTimer();
    void ShowTime(int min, int sec);
    void StopWarning();

    Ref<SceneObject> panelDangerPulse;
    Ref<CanvasGroup> timerGroup, playersRemainingGroup, scoreGroup;
    Ref<Image> timerContainer, globalPlayersRemainingIcon, localPlayersRemainingIcon;
    Ref<Image> scoreIcon; // may be null
    Ref<Text> timerLabel, globalPlayersRemainingLabel, localPlayersRemainingLabel, scoreLabel, trialsLeftLabel;
    Ref<Button> blockoutContinueButton; // may be null
    Ref<ZentideTransitionController> transitionController;
    Ref<Vexa::ZentideBlockOutWidget> blockOutWidget;
    Ref<Vexa::PrizeToasts> prizeToasts;
    std::string timerFormat = "{0}:{1}", globalPlayersRemainingFormat = "{0}", localPlayersRemainingFormat = "{0}",
                scoreFormatLabel = "{0}", trialsLeftFormat = "TRIALS {0} OF {1}";

    Ref<Theme::DravixThemeBehaviour> themeBehaviour;
    int clockWarningTime = 0; // seconds
    Ref<Animator> timerAnimator;
    Ref<Image> pauseImage; // null without a pause button
    float upcomingRoundDuration = 0, timerScrollDuration = 0;
    bool timerIsScrolling = false;
    int previousSec = 0;
    Tween fade, timerScroll;
};

} // namespace Quarrow::Vexa
