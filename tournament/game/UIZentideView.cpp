/*
 * Shows the values that callers push in, and fades the HUD out and in around breaks. Setup must
 * come first, as it hands over the theme and the rules. SetupUpcomingTrial must have stored the
 * next gate's length by the time EndRoundBreak's fade is over, since the timer then counts up to
 * it. Alpha and active state are separate: RoundBreakUIFade sets the one and ToggleHUD the other,
 * and a part needs both to be seen. SetTimer derives the pulse sound and the warning from the time
 * that is left.
 */
#include "tournament/game/UIZentideView.h"

#include "app/media/AudioManager.h"
#include "engine/DravixData.h"
#include "protocol/config.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "runtime/format/Format.h"
#include "runtime/motion/Animator.h"
#include "runtime/text/Text.h"
#include "themes/framework/DravixThemeBehaviour.h"
#include "tournament/game/PrizeToasts.h"
#include "tournament/game/ZentideBlockOutWidget.h"
#include "tournament/game/ZentideTransitionController.h"
#include "ui/playing/GameplayUIEffects.h"

namespace Quarrow::Vexa {

namespace {
const Registered<UIZentideView> registeredUIZentideView;

constexpr std::string_view blink = "blink";
// The pulse sounds from 0:10 downwards, whatever clockWarningTime is; that setting governs the
// blinking.
constexpr int pulseSeconds = 10;

void SetOpaque(const std::initializer_list<Ref<Graphic>>& graphics, bool isOpaque) {
    for (const Ref<Graphic>& graphic : graphics)
        if (graphic)
            graphic->SetAlpha(isOpaque ? 1 : 0);
}
} // namespace

void UIZentideView::Fields(FieldList& f) {
    using Self = UIZentideView;
    UIMatchGameView::Fields(f);
    f("panelDangerPulse", &Self::panelDangerPulse)("timerGroup", &Self::timerGroup);
    f("timerContainer", &Self::timerContainer)("timerLabel", &Self::timerLabel)("timerFormat", &Self::timerFormat);
    f("playersRemainingGroup", &Self::playersRemainingGroup);
    f("globalPlayersRemainingIcon", &Self::globalPlayersRemainingIcon);
    f("globalPlayersRemainingLabel", &Self::globalPlayersRemainingLabel);
    f("globalPlayersRemainingFormat", &Self::globalPlayersRemainingFormat);
    f("localPlayersRemainingIcon", &Self::localPlayersRemainingIcon);
    f("localPlayersRemainingLabel", &Self::localPlayersRemainingLabel);
    f("localPlayersRemainingFormat", &Self::localPlayersRemainingFormat);
    f("scoreGroup", &Self::scoreGroup)("scoreIcon", &Self::scoreIcon)("scoreLabel", &Self::scoreLabel);
    f("scoreFormatLabel", &Self::scoreFormatLabel)("trialsLeftLabel", &Self::trialsLeftLabel);
    f("trialsLeftFormat", &Self::trialsLeftFormat)("blockoutContinueButton", &Self::blockoutContinueButton);
    f("transitionController", &Self::transitionController)("blockOutWidget", &Self::blockOutWidget);
    f("prizeToasts", &Self::prizeToasts);
}

void UIZentideView::Initialize() {
    UIMatchGameView::Initialize();
    // The label's object must carry an Animator, since StopWarning uses it whenever the UI is
    // hidden or a break starts.
    timerAnimator = timerLabel->Object().GetComponent<Animator>();
    if (pauseButton)
        pauseImage = pauseButton->Object().GetComponent<Image>();
    Relay(blockoutContinueButton, OnClickBlockOutContinue);
}

// The showing

void UIZentideView::Setup(Ref<Theme::DravixThemeBehaviour> theme, const Config::ZentideGameSettings& settings,
                          std::shared_ptr<const Engine::DravixData> rules) {
    themeBehaviour = theme;
    clockWarningTime = settings.clockWarningTime;
    // Read before rules is moved away below; the list of gates must not be empty.
    const int firstLevel = rules->trials->trialGateDatas.front().level;
    transitionController->Initialize(theme, Ref(*this), std::move(rules));
    timerScrollDuration = transitionController->UITimerScrollDuration();
    blockOutWidget->Initialize(theme);
    theme->ChangeLevelLabel(firstLevel);
    VisualEffects()->ToggleAlerts(true); // the game before may have ended without them
    SetScore(0);
    timerLabel->color = Color::White();
    // The pulse needs a second that is lower than the previous one, so a 0 here keeps the first
    // tick of a game silent.
    previousSec = 0;
    // A game that ended in StartRoundBreak has left the alpha at 0 and the groups off: ShowUI
    // restores the alpha, ToggleHUD the groups.
    ShowUI();
    ToggleHUD(true);
}

void UIZentideView::Dispose() {
    fade.Cancel();
    timerScroll.Cancel();
    timerIsScrolling = false;
    UIMatchGameView::Dispose();
}

void UIZentideView::ShowUI() {
    timerGroup->Object().SetActive(true);
    trialsLeftLabel->Object().SetActive(true);
    RoundBreakUIFade(1);
}

void UIZentideView::HideUI() {
    StopWarning();
    timerGroup->Object().SetActive(false);
    trialsLeftLabel->Object().SetActive(false);
}

void UIZentideView::RoundBreakUIFade(float alpha) {
    for (const Ref<CanvasGroup>& group : {timerGroup, playersRemainingGroup, scoreGroup})
        group->alpha = alpha;
    trialsLeftLabel->SetAlpha(alpha);
    if (pauseImage)
        pauseImage->SetAlpha(alpha);
}

void UIZentideView::ToggleHUD(bool isOn) {
    for (const Ref<CanvasGroup>& group : {timerGroup, playersRemainingGroup, scoreGroup})
        group->Object().SetActive(isOn);
    trialsLeftLabel->Object().SetActive(isOn);
    TogglePauseButton(isOn);
}

// Round breaks

void UIZentideView::StartRoundBreak(float duration, Action onFinish) {
    StopWarning();
    // An older fade must not write the same alphas, and a timer that still counts up must not
    // change the label while it fades out.
    fade.Cancel();
    timerScroll.Cancel();
    const auto finish = [this, onFinish = std::move(onFinish)] {
        ToggleHUD(false);
        if (onFinish)
            onFinish();
    };
    // The easing drops fast at first: with a duration of 0.5, the alpha after 0.25 is 1 minus the
    // sine of 45 degrees, about 0.29.
    fade = Tween::Value(1.0f, 0.0f, duration, [this](float alpha) { RoundBreakUIFade(alpha); })
               .Eased(Ease::SineOut)
               .OwnedBy(*this)
               .Then(finish);
}

void UIZentideView::EndRoundBreak(float duration) {
    fade.Cancel();
    // Switched on before the fade, since StartRoundBreak ends with the objects off, and alpha
    // alone would then show nothing.
    ToggleHUD(true);
    const auto finish = [this] {
        AnimateTimer();
        VisualEffects()->ToggleAlerts(true);
    };
    fade = Tween::Value(0.0f, 1.0f, duration, [this](float alpha) { RoundBreakUIFade(alpha); })
               .Eased(Ease::SineOut)
               .OwnedBy(*this)
               .Then(finish);
}

void UIZentideView::AnimateTimer() {
    timerIsScrolling = true;
    // Goes to ShowTime and not to SetTimer, so that counting up sets off no sound, blinking or
    // change of colour. On the way to 90 seconds, a value of 75.6 is shown as 1 minute and 15
    // seconds.
    const auto show = [this](float seconds) { ShowTime(int(seconds) / 60, int(seconds) % 60); };
    timerScroll = Tween::Value(0.0f, upcomingRoundDuration, timerScrollDuration, show)
                      .Eased(Ease::SineOut)
                      .OwnedBy(*this)
                      .Then([this] { timerIsScrolling = false; });
}

void UIZentideView::SetupUpcomingTrial(int gateNumber, int totalGates, float totalTime) {
    SetTrialsLeft(gateNumber, totalGates);
    upcomingRoundDuration = totalTime;
    // A time of zero clears the last gate's warning and colour, and is the value from which
    // AnimateTimer counts up.
    SetTimer(0, 0, false, false);
}

// The gate's time

void UIZentideView::ShowTime(int min, int sec) {
    timerLabel->SetContent(Format(timerFormat, Format("{0:00}", min), Format("{0:00}", sec)));
}

void UIZentideView::SetTimer(int min, int sec, bool isFrenzyTime, bool isFlashy) {
    ShowTime(min, sec);
    // Calls may come several times within a second, so the pulse needs a drop: from 11 to 10 it
    // sounds, and a second call with 10 is silent.
    if (min == 0 && sec <= pulseSeconds && sec < previousSec && !timerIsScrolling)
        audioManager->PlaySound(audioManager->Constants().zentideTimerPulse, 1);
    if (min == 0 && sec == 0) {
        StopWarning();
        timerLabel->color = Color::White();
    } else if (min == 0 && isFlashy && sec <= clockWarningTime && !timerAnimator->GetBool(blink)) {
        // The blink flag lets this branch run once until StopWarning clears it. In frenzy time the
        // label blinks but keeps its frenzy colour, and the panel stays off.
        timerAnimator->SetBool(blink, true);
        if (!isFrenzyTime) {
            panelDangerPulse->SetActive(true);
            timerLabel->color = themeBehaviour->TimerDangerColor();
        }
    }
    previousSec = sec;
}

void UIZentideView::StopWarning() {
    panelDangerPulse->SetActive(false);
    timerAnimator->SetBool(blink, false);
}

void UIZentideView::StartFrenzyTime() {
    OnStartFrenzyTime();
    timerLabel->color = themeBehaviour->TimerFrenzyColor();
    panelDangerPulse->SetActive(false);
}

void UIZentideView::FinishFrenzyTime() {
    OnFinishFrenzyTime();
    timerLabel->color = Color::White();
}

// The other parts

void UIZentideView::SetTrialsLeft(int trial, int totalTrials) {
    trialsLeftLabel->SetContent(Format(trialsLeftFormat, trial, totalTrials));
}

void UIZentideView::SetPlayersLeft(int global, int local) {
    globalPlayersRemainingLabel->SetContent(Format(globalPlayersRemainingFormat, global));
    localPlayersRemainingLabel->SetContent(Format(localPlayersRemainingFormat, local));
}

void UIZentideView::SetScore(int score) {
    scoreLabel->SetContent(Format(scoreFormatLabel, score));
}

void UIZentideView::TogglePlayersLeft(bool isOn) {
    SetOpaque({globalPlayersRemainingIcon, globalPlayersRemainingLabel, localPlayersRemainingIcon,
               localPlayersRemainingLabel},
              isOn);
}

void UIZentideView::ToggleRound(bool isOn) {
    SetOpaque({trialsLeftLabel}, isOn);
    // ToggleHUD may have switched the label's object off, so an alpha of 1 would not be enough to
    // show it.
    trialsLeftLabel->Object().SetActive(isOn);
}

void UIZentideView::ToggleScore(bool isOn) {
    SetOpaque({scoreIcon, scoreLabel}, isOn);
}

void UIZentideView::ToggleTimer(bool isOn) {
    // Acts on the container's and the label's own alpha; timerGroup keeps its alpha and active
    // state.
    SetOpaque({timerContainer, timerLabel}, isOn);
    timerLabel->Object().SetActive(isOn);
}

} // namespace Quarrow::Vexa
